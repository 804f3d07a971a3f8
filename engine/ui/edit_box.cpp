#include "engine/ui/edit_box.h"

#include "engine/base/clock.h"
#include "engine/draw/shapes.h"
#include "engine/text/font.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr float kMargin = 14; // points between the border and the text

// The text cursor. Each change restarts its blinking, so it stays visible while the player types.
class Caret : public Node {
public:
    void setVisible(bool visible) override
    {
        Node::setVisible(visible);
        m_since = Clock::steady();
    }
    void draw() override
    {
        if (std::fmod(Clock::steady() - m_since, 1) < 0.5)
            drawLine({ 0, 0 }, { 0, getContentSize().height }, 2, getDisplayedColor(), getDisplayedOpacity());
    }

private:
    double m_since = 0;
};

// Cuts a text to the width. Keeps its end if `end` is true, otherwise its beginning.
std::string cut(const std::string& text, const Label& look, float width, bool end)
{
    auto letters = utf8::decode(text);
    if (end)
        std::reverse(letters.begin(), letters.end());
    size_t fitting = 0;
    for (; fitting < letters.size(); ++fitting) {
        width -= Fonts::width(utf8::encode({ &letters[fitting], 1 }), look.getFontName(), look.getFontSize());
        if (width < 0)
            break;
    }
    letters.resize(fitting);
    if (end)
        std::reverse(letters.begin(), letters.end());
    return utf8::encode(letters);
}
}

EditBox* EditBox::create(Size size, NineSlice* background)
{
    return make<EditBox>(size, background);
}

bool EditBox::init()
{
    if (!Button::init())
        return false;
    m_line = Label::create();
    m_line->setAnchorPoint({ 0, 0.5f });
    m_parts->addChild(m_line, 1);
    m_caret = make<Caret>();
    m_caret->setAnchorPoint({ 0, 0.5f });
    m_caret->setVisible(false);
    m_parts->addChild(m_caret, 1);
    addTarget(Callback(this, &EditBox::onTouched), kTouchUpInside);
    return true;
}

bool EditBox::init(Size size, NineSlice* background)
{
    if (!m_line && !init())
        return false;
    setTitle("");
    setBackground(background);
    setPreferredSize(size);
    return true;
}

void EditBox::setText(const std::string& text)
{
    m_text = text;
    refresh();
}

void EditBox::setFont(const std::string& font, float size)
{
    m_line->setFont(font, size);
    refresh();
}

void EditBox::setFontColor(Color color)
{
    m_fontColor = color;
    refresh();
}

void EditBox::setPlaceholder(const std::string& text)
{
    m_placeholder = text;
    refresh();
}

void EditBox::setPlaceholderColor(Color color)
{
    m_placeholderColor = color;
    refresh();
}

void EditBox::layout()
{
    Button::layout();
    refresh();
}

void EditBox::refresh()
{
    if (!m_line)
        return;
    auto size = getContentSize();
    bool empty = m_text.empty();
    m_line->setFillColor(empty ? m_placeholderColor : m_fontColor);
    m_line->setString(cut(empty ? m_placeholder : m_text, *m_line, size.width - 2 * kMargin, m_editing && !empty));
    m_line->setPosition(kMargin, size.height / 2);
    m_caret->setVisible(m_editing);
    m_caret->setColor(m_fontColor);
    m_caret->setContentSize({ 2, m_line->getFontSize() * 1.2f });
    m_caret->setPosition(kMargin + 1 + (empty ? 0 : m_line->getContentSize().width), size.height / 2);
}

void EditBox::open()
{
    Ref<EditBox> keep(this);
    TextReceiver::use(this); // also ends the typing in the previous receiver, whose handler may open another box
    if (m_editing || TextReceiver::current() != this)
        return;
    m_editing = true;
    m_toldText = m_text;
    TouchDispatcher::get().watch(Callback(this, &EditBox::onTouchLanded));
    refresh();
    if (m_delegate)
        m_delegate->editBoxEditingDidBegin(this);
}

void EditBox::close()
{
    if (TextReceiver::current() == this)
        TextReceiver::use(nullptr);
}

void EditBox::onReplaced()
{
    if (!m_editing)
        return;
    Ref<EditBox> keep(this);
    m_editing = false;
    TouchDispatcher::get().unwatch(Callback(this, &EditBox::onTouchLanded));
    refresh();
    tellChange();
    if (m_delegate)
        m_delegate->editBoxReturn(this);
    if (m_delegate)
        m_delegate->editBoxEditingDidEnd(this);
}

void EditBox::onExit()
{
    Button::onExit();
    close();
}

void EditBox::onTouched(Object*, int)
{
    open();
}

void EditBox::onTouchLanded(Touch* touch)
{
    if (!isTouchInside(touch) && !isCovered())
        close();
}

void EditBox::onText(std::string_view text)
{
    Ref<EditBox> keep(this);
    auto letters = utf8::decode(text);
    auto end = std::find(letters.begin(), letters.end(), '\n');
    bool returned = end != letters.end();
    letters.erase(end, letters.end());
    if (m_maxLength > 0)
        letters.resize(std::min(letters.size(), size_t(std::max(0, m_maxLength - utf8::count(m_text)))));
    if (!letters.empty())
        typed(m_text + utf8::encode(letters));
    if (returned)
        close();
}

void EditBox::onDelete()
{
    Ref<EditBox> keep(this);
    auto letters = utf8::decode(m_text);
    if (letters.empty())
        return;
    letters.pop_back();
    typed(utf8::encode(letters));
}

void EditBox::typed(const std::string& text)
{
    setText(text);
    tellChange();
}

void EditBox::tellChange()
{
    if (m_text == m_toldText)
        return;
    m_toldText = m_text;
    if (m_delegate)
        m_delegate->editBoxTextChanged(this, std::string(m_text));
}

}
