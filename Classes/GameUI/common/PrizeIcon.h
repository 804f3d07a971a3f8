#pragma once

#include "engine/text/label.h"
#include "GameUI/common/ZQIconNode.h"

// A name that is too wide goes on in a second line.
inline void showPrizeName(ZQIconNode& icon, const std::string& name, float width)
{
    icon.setNameString(name);
    icon.getCCBNode()->with<engine::Label>("nameLabel", [=](engine::Label& label) {
        constexpr float kTop = 12; // over the middle of a single line
        label.setAnchorPoint({ 0.5, 1 });
        label.setPosition(0, kTop);
        if (label.getContentSize().width > width)
            label.setDimensions({ width, 0 });
    });
}

// An offer or a prize in a row of an activity's list: with its count and without its shine. A drag that begins on it
// moves the list.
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
