#include "engine/ui/button.h"

#include <algorithm>

namespace engine {

Button* Button::create(NineSlice* background)
{
    auto* button = create();
    button->setBackground(background);
    return button;
}

Button* Button::create(const std::string& title, const std::string& font, float fontSize)
{
    auto* button = create();
    button->setTitleFont(font, fontSize);
    button->setTitle(title);
    return button;
}

bool Button::init()
{
    m_parts = Node::create();
    m_parts->setCascadeColorEnabled(true);
    m_parts->setCascadeOpacityEnabled(true);
    addChild(m_parts);
    return Control::init();
}

void Button::setBackground(NineSlice* background, int state)
{
    auto& known = m_looks[state].background;
    if (known)
        known->removeFromParent();
    known = background;
    if (background) {
        background->setAnchorPoint({ 0.5f, 0.5f });
        m_parts->addChild(background, -1);
    }
    stateChanged();
    layout();
}

void Button::setBackgroundFrame(SpriteFrame* frame, int state)
{
    if (frame)
        setBackground(NineSlice::createWithFrame(frame), state);
}

NineSlice* Button::getBackground(int state) const
{
    auto look = m_looks.find(state);
    if (look != m_looks.end() && look->second.background)
        return look->second.background;
    return state == kNormal ? nullptr : getBackground();
}

template <class Value>
Value Button::valueOf(std::optional<Value> Look::*member, int state) const
{
    for (int candidate : { state, int(kNormal) })
        if (auto look = m_looks.find(candidate); look != m_looks.end() && look->second.*member)
            return *(look->second.*member);
    return {};
}

void Button::setTitle(const std::string& title, int state)
{
    m_looks[state].title = title;
    m_shown.title.reset(); // forces an update, since code may have changed the label directly
    showTitle();
}

std::string Button::getTitle(int state) const
{
    return valueOf(&Look::title, state);
}

void Button::setTitleColor(Color color, int state)
{
    m_looks[state].color = color;
    showTitle();
}

Color Button::getTitleColor(int state) const
{
    return valueOf(&Look::color, state);
}

void Button::setTitleFont(const std::string& font, float size, int state)
{
    m_looks[state].font = Font { font, size };
    showTitle();
}

void Button::setTitleFontName(const std::string& font, int state)
{
    setTitleFont(font, valueOf(&Look::font, state).size, state);
}

void Button::setTitleFontSize(float size, int state)
{
    setTitleFont(valueOf(&Look::font, state).name, size, state);
}

void Button::setTitleOutline(float size)
{
    m_outline = size;
    showTitle();
}

void Button::setTitleOutlineColor(Color color)
{
    m_outlineColor = color;
    showTitle();
}

Label* Button::getTitleLabel(int) const
{
    return m_label;
}

void Button::setLabelAnchorPoint(Point anchor)
{
    m_labelAnchor = anchor;
    layout();
}

// Sets only what has changed since the last call, so that properties which code has set directly on the label are kept.
void Button::showTitle()
{
    const auto title = getTitle(getState());
    if (!m_label) {
        if (title.empty())
            return;
        m_label = Label::create();
        m_parts->addChild(m_label);
    }
    if (m_outline > 0)
        m_label->setStroke(m_outline, m_outlineColor);
    if (auto color = getTitleColor(getState()); color != m_shown.color.value_or(Color())) {
        m_label->setFillColor(color);
        m_shown.color = color;
    }
    const auto font = valueOf(&Look::font, getState());
    if (title == m_shown.title && font == m_shown.font.value_or(Font()))
        return;
    if (font != m_shown.font.value_or(Font()))
        m_label->setFont(font.name, font.size);
    if (title != m_shown.title)
        m_label->setString(title);
    m_shown.font = font;
    m_shown.title = title;
    layout();
}

void Button::stateChanged()
{
    auto* shown = getBackground(getState());
    for (auto& [state, look] : m_looks)
        if (look.background)
            look.background->setVisible(look.background == shown);
    showTitle();
}

void Button::setPreferredSize(Size size)
{
    m_preferredSize = size;
    layout();
}

void Button::setContentSize(Size size)
{
    setPreferredSize(size);
}

void Button::layout()
{
    auto size = m_preferredSize;
    if (size == Size()) {
        if (auto* background = getBackground(); background && background->getFrame())
            size = background->getFrame()->getOriginalSize();
        if (m_label) {
            auto text = m_label->getContentSize();
            size = { std::max(size.width, text.width), std::max(size.height, text.height) };
        }
    }
    Control::setContentSize(size);
    const Point middle { size.width / 2, size.height / 2 };
    for (auto& [state, look] : m_looks)
        if (look.background) {
            look.background->setContentSize(size);
            look.background->setPosition(middle);
        }
    if (m_label) {
        m_label->setAnchorPoint(m_labelAnchor);
        m_label->setPosition(middle);
    }
}

void Button::updateDisplayedColor(Color parent)
{
    Control::updateDisplayedColor(parent);
    m_parts->updateDisplayedColor(getDisplayedColor());
}

void Button::updateDisplayedOpacity(int parent)
{
    Control::updateDisplayedOpacity(parent);
    m_parts->updateDisplayedOpacity(getDisplayedOpacity());
}

}
