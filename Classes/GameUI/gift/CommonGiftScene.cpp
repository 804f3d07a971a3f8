/*
 * Keeps a row of menus and the reward list below it in step with the menu type stored in
 * GiftManager. Tapping a menu, opening a tab or receiving ZQCMD_REWARD_SYNC leads to refresh,
 * which rebuilds both from that type. The selection therefore lives outside the screen, and code
 * that changes it must call refresh afterwards.
 */
#include "GameUI/gift/CommonGiftScene.h"

#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/RewardMessages.h"
#include "network/protocol/ServerCommand.h"

namespace {

void fillRewardMenu(SceneCell& cell, int index)
{
    auto* gifts = GiftManager::Instance();
    const auto type = gifts->getCommonGiftMenuTypeByIndex(index);
    auto& icon = *cell.scene();
    icon.setSpriteFrame("gift_menuicon", "publish/Common/UI/rewards.plist#" + gifts->getGiftMenuIconFullPath(type));
    // A menu without a title gives an empty text here.
    showOrHide(icon, "gift_menuname", gifts->getGiftMenuTitle(type).value_or(""));
    icon.setChildVisible("item_select", type == gifts->getCurrentMenuType());
    NoticeManager::Instance()->setGiftNotice(&cell, int(type));
    NoticeManager::Instance()->updateGiftNotice();
}

}

bool CommonGiftScene::init(GiftManager::Type menu)
{
    if (!loadRewardScene("publish/Common/UI/gift_main.ccbi", { 80, 208 }))
        return false;
    auto* gifts = GiftManager::Instance();
    // If the wanted menu isn't offered, none is stored as a request to refresh to pick the first
    // menu.
    gifts->setCurrentMenuType(gifts->isCommonGiftSubMenuShown(menu) ? menu : GiftManager::Type::none);
    showList<SceneCell>("gift_view_list",
        { .file = "publish/Common/UI/gift_chose_icon.ccbi",
            .cellSize = { 150, 128 },
            .count = [gifts] { return gifts->getCommonGiftTypeCount(); },
            .fill = fillRewardMenu,
            .touched = [this](SceneCell&, int index) { onMenu(index); } });
    listen({ ZQCMD_REWARD_SYNC }, &Screen::refresh);
    return true;
}

void CommonGiftScene::onEnter()
{
    RewardListScreen::onEnter();
    tellGuideOfRewards();
}

void CommonGiftScene::onExit()
{
    RewardListScreen::onExit();
    NoticeManager::Instance()->clearGiftNotice();
}

void CommonGiftScene::refresh()
{
    auto* gifts = GiftManager::Instance();
    // With no menus at all, the type stays none. A menu that was already chosen is kept when the
    // server sends new rewards.
    if (gifts->getCurrentMenuType() == GiftManager::Type::none && gifts->getCommonGiftTypeCount() > 0)
        gifts->setCurrentMenuType(gifts->getCommonGiftMenuTypeByIndex(0));
    // Must come before the list is reloaded, because fillRewardMenu registers the cells with the
    // same manager again.
    NoticeManager::Instance()->clearGiftNotice();
    reloadList("gift_view_list");

    const auto menu = gifts->getCurrentMenuType();
    showRewards(menu);
    scene()->setChildVisible("desnode1", menu != GiftManager::Type::levelUp);
}

void CommonGiftScene::openTab(int menu)
{
    auto* gifts = GiftManager::Instance();
    const auto type = GiftManager::Type(menu);
    // Leaving early for the current menu avoids a needless reload of both lists.
    if (type == gifts->getCurrentMenuType() || !gifts->isCommonGiftSubMenuShown(type))
        return;
    gifts->setCurrentMenuType(type);
    refresh();
}

void CommonGiftScene::onMenu(int index)
{
    tellRunningGuide();
    auto* gifts = GiftManager::Instance();
    // Needs no check like the one in openTab, because the index comes from a cell of the list,
    // which is filled from the same menus.
    gifts->setCurrentMenuType(gifts->getCommonGiftMenuTypeByIndex(index));
    refresh();
}

void CommonGiftScene::onEventBtn(GiftManager::Type type, int index)
{
    // The guide is told first, and then the base class handles the button as usual.
    tellRunningGuide();
    RewardListScreen::onEventBtn(type, index);
}

void CommonGiftScene::tellGuideOfRewards()
{
    GuideManager::Instance()->onViewChange(0, kRewardsView);
    holdForGuide({ "gift_view_list", "thetable" });
}

// Two guides lead the player to the gifts for reaching levels. If one of these guides is running, a tap on this screen
// starts the guide's next step.
void CommonGiftScene::tellRunningGuide()
{
    // The guide is asked anew at each tap, because it may have changed or ended since the screen
    // was entered.
    if (const int guide = GuideManager::Instance()->showId(); guide == kAssistantsGuide || guide == kLevelGiftsGuide)
        tellGuideOfRewards();
}
