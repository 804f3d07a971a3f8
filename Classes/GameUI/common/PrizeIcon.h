#pragma once

#include "engine/text/label.h"
#include "GameUI/common/ZQIconNode.h"

// Shows the name on one line, or on two if the name is wider than `width`.
inline void showPrizeName(ZQIconNode& icon, const std::string& name, float width)
{
    icon.setNameString(name);
    icon.getCCBNode()->with<engine::Label>("nameLabel", [=](engine::Label& label) {
        constexpr float kTop = 12; // the upper edge of the text, so that a single line is centred on 0
        label.setAnchorPoint({ 0.5, 1 });
        label.setPosition(0, kTop);
        if (label.getContentSize().width > width)
            label.setDimensions({ width, 0 });
    });
}

// Creates the icon of an offer or a prize in a row of an activity's list. It shows the count but no shine. The player
// can also scroll the list by dragging the icon.
inline ZQIconNode* makePrizeIcon(Thing thing, int count, float nameWidth)
{
    auto* icon = ZQIconNode::create("publish/Phase2/iconView_02.ccbi");
    if (!icon)
        return nullptr;
    icon->setSwallowsTouches(false);
    icon->setContent(thing.kind, thing.id, count, true);
    icon->setBlingNodeVisible(false);
    showPrizeName(*icon, icon->getName(), nameWidth);
    return icon;
}
