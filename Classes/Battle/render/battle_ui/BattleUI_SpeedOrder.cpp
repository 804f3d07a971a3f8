/*
 * Builds the sliding drawer with its handle and flash, and moves it when the handle is pressed.
 * Whether it is open is stored in BattleUIManager, not here, so that the manager knows whether
 * deaths are watched.
 */
#include "Battle/render/battle_ui/BattleUI_SpeedOrder.h"

#include "Battle/render/battle_ui/BattleUIManager.h"
#include "engine/action/actions.h"
#include "engine/draw/frame.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

bool BattleUI_SpeedOrder::init()
{
    m_drawer = Node::create();
    addChild(m_drawer);

    auto* picture = FrameCache::frame("zd_jiantou.png");
    auto size = picture ? picture->getOriginalSize() : Size {};
    m_buttonWidth = int(size.width) / 2;
    auto* handle = Button::create();
    handle->setName("speedOrderBtn");
    handle->setBackgroundFrame(picture, kNormal);
    handle->setBackgroundFrame(FrameCache::frame("zd_jiantou_dj.png"), kHighlighted);
    handle->setPreferredSize(size);
    handle->addTarget(Handler::OnPress(&BattleUI_SpeedOrder::onShowSpeedList).on(this), kTouchUpInside);
    m_drawer->addChild(handle);

    if ((m_flash = ZQCCBNode::create("publish/Game/UI/zd_shu_flash.ccbi"))) {
        m_flash->setVisible(false);
        m_drawer->addChild(m_flash);
    }
    return true;
}

void BattleUI_SpeedOrder::onShowSpeedList()
{
    auto& state = *BattleUIManager::Instance();
    bool open = !state.isSpeedListShown();
    // Stored before the slide ends, so a second press during the slide reverses it.
    state.setIsSpeedListShown(open);
    int head = state.getHeadW();
    // An open drawer moves by about one and a quarter portraits: for a width of 46, 92 - 34 = 58.
    Point place { float(open ? 2 * head - 3 * head / 4 : 0), 0 };
    // Also discards the interrupted slide's callback, which would set the flash for the wrong
    // state.
    m_drawer->stopAllActions();
    m_drawer->runAction(Sequence::create(MoveTo::create(0.2f, place), Call::create([this, open] {
        if (m_flash)
            m_flash->setVisible(!open);
    })));
}
