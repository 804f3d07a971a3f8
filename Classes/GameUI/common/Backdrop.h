#pragma once

#include "Base/GameSize.h"
#include "engine/ui/button.h"
#include "Framework/Screen.h"

// Closes a small popup when the player touches the screen outside it. This adds an invisible button of the screen's
// size behind the popup.
inline void closeOnTouchBeside(Screen& popup, int event)
{
    auto* backdrop = engine::Button::create();
    backdrop->setAnchorPoint({});
    backdrop->setPreferredSize(kGameSize);
    backdrop->addTarget(Handler::OnPress(&Screen::close).on(&popup), event);
    popup.addChild(backdrop);
    popup.scene()->setZOrder(backdrop->getZOrder() + 1);
}
