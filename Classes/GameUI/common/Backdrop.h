#pragma once

#include "Base/GameSize.h"
#include "engine/ui/button.h"
#include "Framework/Screen.h"

// For a small popup without a close button: adds an invisible button behind it, as large as the screen.
inline void closeOnTouchBeside(Screen& popup, int event)
{
    auto* backdrop = engine::Button::create();
    backdrop->setAnchorPoint({});
    backdrop->setPreferredSize(kGameSize);
    backdrop->addTarget(Handler::OnPress(&Screen::close).on(&popup), event);
    popup.addChild(backdrop);
    popup.scene()->setZOrder(backdrop->getZOrder() + 1);
}
