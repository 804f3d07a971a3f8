/*
 * Shows the reward list for the login series in a popup window. refresh names the series directly
 * instead of reading the selected menu from GiftManager.
 */
#include "GameUI/gift/LoginGiftScene.h"

#include "Framework/CGame.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/RewardMessages.h"

bool LoginGiftScene::init()
{
    if (!loadRewardScene("publish/Common/UI/gift_main_lx.ccbi", { 101, 198 }))
        return false;
    bind("closebtn", [] { CGame::Instance()->ClosePopups(); });
    return true;
}

void LoginGiftScene::refresh()
{
    constexpr auto kSeries = GiftManager::Type::loginSeries;
    scene()->setLableBMFont("titlename", GiftManager::Instance()->getTexts(kSeries).title);
    showRewards(kSeries);
}

void LoginGiftScene::onExit()
{
    RewardListScreen::onExit();
    // Rewards may have been claimed here, so the notices on the home screen are brought up to
    // date.
    NoticeManager::Instance()->updateHomeNotice();
}
