#pragma once

#include "engine/text/font.h"
#include "engine/text/label.h"

// The server's texts have any length, and a label leaves out the lines that its dimensions have no room for: makes the
// letters smaller until all have, as long as they can be read.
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
