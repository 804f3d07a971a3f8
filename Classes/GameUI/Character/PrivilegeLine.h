#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Placeholders.h"

#include <algorithm>

// Shows one privilege of a VIP level or a membership in the member `holder`. The text wraps at the holder's width.
// Returns the height of the line.
inline float showPrivilege(ZQCCBNode& line, const std::string& holder, const std::string& markup)
{
    constexpr float kLeastHeight = 32;
    auto* text =
        fillPlaceholder(line, holder, ZQText::Create(markup, int(line.getChildContentSize(holder).width), 24, -1));
    return std::max(kLeastHeight, text->getContentSize().height);
}
