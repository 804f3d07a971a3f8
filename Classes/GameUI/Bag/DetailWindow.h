#pragma once

#include "Extensions/ZQCCBNode.h"

// The window of a thing that offers no deeds ends below its text (the style "detail.window").
inline void closeUpForButtons(ZQCCBNode& file)
{
    constexpr float kButtons = 56, kTheirRoom = 72;
    auto* window = file.member("window");
    if (!window)
        return;
    for (engine::Node* part : window->getChildren())
        if (part->getPositionY() > kButtons)
            part->setPositionY(part->getPositionY() - kTheirRoom);
    const auto size = window->getContentSize();
    window->setContentSize({ size.width, size.height - kTheirRoom });
}
