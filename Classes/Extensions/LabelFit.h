#pragma once

#include "engine/text/font.h"
#include "engine/text/label.h"

// Reduces the font size until all lines fit the label, but not below a readable size. Without this, a long text from
// the server would lose lines, because a label leaves out lines that don't fit its dimensions.
inline void shrinkToFit(engine::Label& label)
{
    constexpr float kSmallest = 14;
    auto box = label.getDimensions();
    auto& font = label.getFontName();
    auto height = [&](float size) {
        auto lines = engine::Fonts::wrap(label.getString(), font, size, box.width);
        return float(lines.size()) * engine::Fonts::lineHeight(font, size);
    };
    float size = label.getFontSize();
    while (box.height > 0 && size > kSmallest && height(size) > box.height)
        --size;
    label.setFontSize(size);
}
