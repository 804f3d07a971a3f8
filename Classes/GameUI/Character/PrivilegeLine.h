#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Placeholders.h"

#include <algorithm>

// Writes a privilege of a VIP level or a membership into its line, as wide as the holder. Returns the line's height.
inline float showPrivilege(ZQCCBNode& line, const std::string& holder, const std::string& markup)
{
    constexpr float kLeastHeight = 32;
    auto* text =
        fillPlaceholder(line, holder, ZQText::Create(markup, int(line.getChildContentSize(holder).width), 24, -1));
    return std::max(kLeastHeight, text->getContentSize().height);
}
