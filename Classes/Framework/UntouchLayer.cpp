/*
 * Takes part in touch handling at `kUntouchPriority`, and pairs each `blockClose` on entering with
 * an `unblockClose` on leaving.
 */
#include "Framework/UntouchLayer.h"

#include "Framework/CGame.h"

void UntouchLayer::onEnter()
{
    setTouchEnabled(true);
    ColorLayer::onEnter();
    CGame::Instance()->blockClose();
}

void UntouchLayer::onExit()
{
    ColorLayer::onExit();
    CGame::Instance()->unblockClose();
}

void UntouchLayer::registerWithTouchDispatcher()
{
    engine::TouchDispatcher::get().add(this, kUntouchPriority, true);
}
