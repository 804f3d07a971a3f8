#include "Extensions/ZQCursorTextField.h"

#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/node/layer.h"
#include "engine/text/font.h"

using namespace engine;

static constexpr int kTouchPriority = -128; // gets every touch before other nodes do, but doesn't swallow it

ZQCursorTextField* ZQCursorTextField::textFieldWithPlaceHolder(
    const std::string& placeholder, const std::string& font, float fontSize, Size dimensions)
{
    return make<ZQCursorTextField>(placeholder, font, fontSize, dimensions);
}

bool ZQCursorTextField::init(const std::string& placeholder, const std::string& font, float fontSize, Size dimensions)
{
    setHorizontalAlignment(kAlignLeft);
    setDimensions(dimensions);
    m_cursor = ColorLayer::create(255, 255, 255, 255, { 2, fontSize });
    m_cursor->setVisible(false);
    m_cursor->runAction(RepeatForever::create(Sequence::create({ FadeOut::create(0.25f), FadeIn::create(0.25f) })));
    addChild(m_cursor);
    setDelegate(this);
    return TextField::init(placeholder, font, fontSize);
}

void ZQCursorTextField::setString(const std::string& text)
{
    TextField::setString(text);
    placeCursor();
}

// Moves the cursor behind the last character, or to the start of an empty text.
void ZQCursorTextField::placeCursor()
{
    auto lines = Fonts::wrap(getText(), getFontName(), getFontSize(), getContentSize().width);
    float lineHeight = Fonts::lineHeight(getFontName(), getFontSize());
    float top = getContentSize().height - lineHeight * float(lines.empty() ? 0 : lines.size() - 1);
    m_cursor->setPosition(lines.empty() ? 0 : Fonts::width(lines.back(), getFontName(), getFontSize()),
        top - (lineHeight + m_cursor->getContentSize().height) / 2);
    m_cursor->setColor(getFillColor());
}

void ZQCursorTextField::insertText(const char* bytes, int count)
{
    std::string_view typed(bytes, size_t(count));
    if (typed == "\n")
        return closeIME();
    auto text = ZQStringTool::clearEmoji(typed);
    int length = ZQStringTool::GetStrLen(text);
    if (length == 0 || getInputLen() + length > m_most)
        return;
    for (int i = 0; i < length && insertOneChar(ZQStringTool::GetCharAt(text, i)); ++i) { }
    changed();
}

// Returns false if the field is full.
bool ZQCursorTextField::insertOneChar(const std::string& character)
{
    auto text = getText();
    size_t line = text.rfind('\n') + 1;
    float width = getContentSize().width;
    if (character != "\n" && character != " "
        && Fonts::width(text.substr(line) + character, getFontName(), getFontSize()) >= width) {
        const auto letters = utf8::decode(text.substr(line) + character);
        size_t word = letters.size() - 1;
        while (word > 0 && !mayBreakBetween(letters[word - 1], letters[word]))
            --word;
        // Moves the whole word to the next line, unless it's longer than a line.
        text.insert(word > 0 ? line + utf8::encode({ letters.data(), word }).size() : text.size(), "\n");
    }
    text += character;
    float height = Fonts::lineHeight(getFontName(), getFontSize());
    size_t lines = Fonts::wrap(text, getFontName(), getFontSize(), width).size();
    if (lines > 1 && height * float(lines) > getContentSize().height)
        return false;
    setString(text);
    return true;
}

void ZQCursorTextField::deleteBackward()
{
    if (getText().empty())
        return;
    TextField::deleteBackward();
    changed();
}

void ZQCursorTextField::changed()
{
    if (m_listener)
        m_listener->onInputText();
}

bool ZQCursorTextField::onAttach(TextField*)
{
    placeCursor();
    m_cursor->setVisible(true);
    if (m_listener)
        m_listener->onInputStart();
    return false;
}

bool ZQCursorTextField::onDetach(TextField*)
{
    m_cursor->setVisible(false);
    tellEnd();
    return false;
}

void ZQCursorTextField::closeIME()
{
    if (m_cursor->isVisible())
        detach();
    else
        tellEnd();
}

void ZQCursorTextField::tellEnd()
{
    Ref<Node> keep(this);
    if (!m_listener || std::exchange(m_ending, true))
        return;
    m_listener->onInputOver();
    m_ending = false;
}

void ZQCursorTextField::setTouchEnable(bool enable)
{
    if (enable)
        TouchDispatcher::get().add(this, kTouchPriority, false);
    else
        TouchDispatcher::get().remove(this);
}

void ZQCursorTextField::ccTouchEnded(Touch* touch)
{
    if (!hasAllowTouchParents())
        return;
    if (isOn(this, getContentSize(), touch->getLocation()))
        openIME();
    else
        closeIME();
}

void ZQCursorTextField::onEnter()
{
    TextField::onEnter();
    setTouchEnable(true);
}

void ZQCursorTextField::onExit()
{
    setTouchEnable(false);
    TextField::onExit();
}
