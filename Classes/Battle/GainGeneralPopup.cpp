/*
 * Shows one of four card scenes, chosen by the id that GeneralManager holds when the popup is
 * created. Touch and back key both end in `dismiss`, which does nothing until `update` has counted
 * the lock time down.
 */
#include "Battle/GainGeneralPopup.h"

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

bool GainGeneralPopup::init()
{
    constexpr const char* kCards[] = { "zhen", "liang", "pu", "jing" };
    m_value = unsigned(GeneralManager::Instance()->GainGeneralID());
    // A negative id becomes a large number in the unsigned `m_value`, so this comparison rejects
    // it too.
    if (m_value >= std::size(kCards)
        || !loadScene(format("publish/Common/UI/yingdao_pinzhi_card_%s.ccbi", kCards[m_value])))
        return false;
    scene()->setPosition(kGameMiddle - Point { 0, 50 });
    setTouchEnabled(true);
    scheduleUpdate();
    return true;
}

void GainGeneralPopup::onEnter()
{
    Screen::onEnter();
    AudioManager::Instance()->PlayEffect("haogandutisheng");
}

void GainGeneralPopup::update(float dt)
{
    m_lockTime -= dt;
}

bool GainGeneralPopup::ccTouchBegan(Touch*)
{
    dismiss();
    return true;
}

void GainGeneralPopup::keyBackClicked()
{
    if (isAllowTouch() && takeBackKey())
        dismiss();
}

void GainGeneralPopup::dismiss()
{
    if (m_lockTime > 0)
        return;
    // Closing may release the last other reference, but the members are still needed below.
    Ref keep(this);
    close();
    if (m_value == 0)
        GuideManager::Instance()->nextStep(false);
    if (m_observer)
        m_observer->OnCloseGainGeneralPopup(m_value);
}
