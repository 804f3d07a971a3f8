#pragma once

#include "GameUI/common/ZQIconNode.h"

// An offer or a prize in a row of an activity's list: with its count and without its shine. Its name is drawn smaller
// until it fits. A drag that begins on it moves the list.
inline ZQIconNode* makePrizeIcon(Thing thing, int count, float nameWidth)
{
    auto* icon = ZQIconNode::create("publish/Phase2/iconView_02.ccbi");
    if (!icon)
        return nullptr;
    icon->setSwallowsTouches(false);
    icon->setContent(thing.kind, thing.id, count, true);
    icon->setBlingNodeVisible(false);
    icon->getCCBNode()->fitChildWidth("nameLabel", nameWidth);
    return icon;
}
