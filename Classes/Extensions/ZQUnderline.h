/*
 * Adds an underline to a text class by deriving from it and extending its draw method. The same
 * template serves plain labels and tappable menu items, and a flag switches the line off without
 * affecting the text.
 */
#pragma once

#include "engine/draw/shapes.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"

// A text that is underlined in its own colour.
template <class Text>
class Underlined : public Text {
public:
    bool getShowLink() const { return m_showLink; }
    void setShowLink(bool show) { m_showLink = show; }

    void draw() override
    {
        Text::draw();
        // The line is 1 above the lower edge and spans the content width, so it follows changes of
        // the text, colour and opacity at the next drawing.
        if (m_showLink)
            engine::drawLine({ 0, 1 }, { this->getContentSize().width, 1 }, 1.5f, this->getDisplayedColor(),
                this->getDisplayedOpacity());
    }

private:
    bool m_showLink = true;
};

class ZQLabelTTFUnderLine : public Underlined<engine::Label> {
public:
    static ZQLabelTTFUnderLine* create() { return engine::make<ZQLabelTTFUnderLine>(); }
};

// An underlined text that can be tapped.
class ZQMenuItemFontLink : public Underlined<engine::TextMenuItem> {
public:
    static ZQMenuItemFontLink* create(const std::string& text, const std::string& font, float size,
        const engine::Callback<void(engine::Object*)>& handler)
    {
        return engine::make<ZQMenuItemFontLink>(text, font, size, handler);
    }
};
