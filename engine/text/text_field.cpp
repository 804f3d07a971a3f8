#include "engine/text/text_field.h"

#include "engine/text/font.h"

#include <algorithm>

namespace engine {

TextField* TextField::create(const std::string& placeholder, const std::string& font, float size)
{
    return make<TextField>(placeholder, font, size);
}

bool TextField::init(const std::string& placeholder, const std::string& font, float size)
{
    setFont(font, size);
    setPlaceholder(placeholder);
    return Label::init();
}

bool TextField::attach()
{
    Ref<TextField> keep(this);
    if (!m_attached && m_delegate && m_delegate->onAttach(this))
        return false;
    m_attached = true;
    TextReceiver::use(this);
    return m_attached;
}

bool TextField::detach()
{
    Ref<TextField> keep(this);
    if (!m_attached)
        return true;
    if (m_delegate && m_delegate->onDetach(this))
        return false;
    m_attached = false;
    if (TextReceiver::current() == this)
        TextReceiver::use(nullptr);
    return true;
}

// The result of the delegate's `onDetach` is ignored: it can't prevent the end of typing, because another receiver
// already gets the typed text.
void TextField::onReplaced()
{
    if (!m_attached)
        return;
    Ref<TextField> keep(this);
    m_attached = false;
    if (m_delegate)
        m_delegate->onDetach(this);
}

void TextField::onExit()
{
    Label::onExit();
    if (TextReceiver::current() == this)
        TextReceiver::use(nullptr);
}

void TextField::setString(const std::string& text)
{
    m_input = text;
    refresh();
}

void TextField::setPlaceholder(const std::string& text)
{
    m_placeholder = text;
    refresh();
}

void TextField::setPlaceholderColor(Color color)
{
    m_placeholderColor = color;
    refresh();
}

void TextField::setTextColor(Color color)
{
    m_textColor = color;
    refresh();
}

void TextField::refresh()
{
    setFillColor(m_input.empty() ? m_placeholderColor : m_textColor);
    Label::setString(m_input.empty() ? m_placeholder : m_input);
}

int TextField::charCount() const
{
    return utf8::count(m_input);
}

void TextField::insertText(const char* text, int bytes)
{
    if (!text || bytes <= 0)
        return;
    Ref<TextField> keep(this);
    std::string typed(text, size_t(bytes));
    bool returned = typed.find('\n') != typed.npos;
    typed.resize(std::min(typed.find('\n'), typed.size()));
    if (!typed.empty() && !(m_delegate && m_delegate->onInsertText(this, typed.c_str(), int(typed.size()))))
        setString(m_input + typed);
    if (returned && !(m_delegate && m_delegate->onInsertText(this, "\n", 1)))
        detach();
}

void TextField::deleteBackward()
{
    auto letters = utf8::decode(m_input);
    if (letters.empty())
        return;
    Ref<TextField> keep(this);
    auto last = utf8::encode({ &letters.back(), 1 });
    letters.pop_back();
    // Computed before the delegate is called, because the delegate may change the field's text.
    auto rest = utf8::encode(letters);
    if (!(m_delegate && m_delegate->onDeleteBackward(this, last.c_str(), int(last.size()))))
        setString(rest);
}

void TextField::onText(std::string_view text)
{
    std::string terminated(text);
    insertText(terminated.c_str(), int(terminated.size()));
}

std::string TextField::heldText() const
{
    auto text = m_input;
    std::erase(text, '\n');
    return text;
}

void TextField::onDelete()
{
    deleteBackward();
}

}
