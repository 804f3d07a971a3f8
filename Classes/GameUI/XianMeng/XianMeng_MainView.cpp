/*
 * Builds the league's grounds from the list of buildings and leads from each house to its feature.
 * init() calls addBuilding() for the listed buildings and keeps the placed houses in m_houses,
 * through which refresh() later updates their levels. A tap goes to enterBuilding(), which changes
 * the view, opens a popup or sends a request. The league's values are requested when the screen is
 * entered and when a popup above it closes, and the reply runs refresh(). Badges are registered in
 * init(), updated in onEnter() and cleared in onExit().
 */
#include "GameUI/XianMeng/XianMeng_MainView.h"

#include "Base/SafeFileName.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Marks.h"
#include "GameUI/XianMeng/LeagueBadges.h"
#include "GameUI/XianMeng/LeagueHooks.h"
#include "Model/league.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/NoticeManager.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;
using namespace engine;

namespace {

void goToPray(int godType)
{
    // The view's id doesn't say which god is meant, so the god must be passed on before the view
    // changes.
    leagueHooks().chooseGod(godType);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kLeaguePrayerView);
}

void goToStore()
{
    // The selection view is shared by several lists. Its content and first tab are set before it
    // opens, because ShowPopup() only receives the view's id.
    ListManager::Instance()->setListContent(kListLeagueShop, kListLeagueShopSecond, kListNothing);
    ListManager::Instance()->setCurTagIdx(0);
    CGame::Instance()->ShowPopup(kSelectionView);
}

void enterBuilding(int id)
{
    // The gods' numbers don't follow the order of these cases: Nvwa is 0, Shennong 1 and Fuxi 2.
    // An id without a case does nothing.
    switch (id) {
    case eStatueNvwa: return goToPray(0);
    case eStatueFuxi: return goToPray(2);
    case eStatueShennong: return goToPray(1);
    case eMagicTree: return CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kLeagueTreeView);
    case eLeagueStore: return goToStore();
    case eMonsterHall: return XianMengDPManager::Instance()->requestMosterInfo();
    case eLeagueTrial: return leagueHooks().askForTrial();
    }
}

// Shrines and trees are recognized by their type, but the trial by its id. A building of type 1
// therefore gets a badge only if it is the trial, and otherwise the result is empty.
std::optional<LeagueBadge> badgeOfBuilding(const league::buildingInfo& building)
{
    constexpr int kShrines = 0, kTrees = 2;
    if (building.building_type() == kShrines)
        return kShrineBadge;
    if (building.building_type() == kTrees)
        return kTreeBadge;
    if (building.id() == eLeagueTrial)
        return kTrialBadge;
    return {};
}

// Returns whether one of the league's own lists covers the whole screen. Other popups, such as the one for a new level,
// leave the houses visible.
bool areGroundsCovered()
{
    constexpr ViewId kCovers[] = { kLeagueMembersView, kLeagueManageView, kLeagueRankingView, kLeagueEventsView,
        kLeagueBeastsView };
    const auto list = ListManager::Instance()->getCurrentType();
    // An open selection view isn't enough, because it can show other lists too. It counts only
    // while its current list is one of the league shop's two.
    return std::ranges::any_of(kCovers, [](ViewId view) { return openView(view) != nullptr; })
        || (openView(kSelectionView) && (list == kListLeagueShop || list == kListLeagueShopSecond));
}

void askForLeagueValues()
{
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_ATTR_SYNC(XianMengDPManager::Instance()->getXianmengGuid());
}

}

bool XianMeng_MainView::init()
{
    if (!loadScene("publish/xianmeng/xm_view.ccbi"))
        return false;
    m_music = "xianmeng";
    // The inner function copies the view's id, because it runs long after init() has returned.
    auto opens = [](unsigned view) { return [view] { CGame::Instance()->ShowPopup(view); }; };
    auto& members = place("userNode", "publish/xianmeng/icon_chengyuan.ccbi", { { "btn", opens(kLeagueMembersView) } });
    place("managerNode", "publish/xianmeng/icon_guanli.ccbi", { { "btn", opens(kLeagueManageView) } });
    place("rankNode", "publish/xianmeng/icon_paihang.ccbi", { { "btn", opens(kLeagueRankingView) } });
    place("eventNode", "publish/xianmeng/icon_dongtai.ccbi", { { "btn", opens(kLeagueEventsView) } });
    bind("XMNoticeButton", opens(kLeagueNoticeView));
    NoticeManager::Instance()->setXianmengNotice(&members, kMembersBadge);
    for (auto& building : XianMengDPManager::Instance()->getLeagueInfo().buildings)
        addBuilding(building.id);
    listen({ ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP, ZQCMD_CSC_LEAGUE_NOTICE_CHANGE, ZQCMD_CSC_LEAGUE_ATTR_SYNC },
        &Screen::refresh);
    return true;
}

// Some buildings, such as the beasts, have no house on this screen.
void XianMeng_MainView::addBuilding(int id)
{
    const auto holder = format("XMBuildNode_%d", id);
    auto* building = XianMengDPManager::Instance()->getBuildingInfoById(id);
    // Skips an id without data, without a place in the scene, or with a house already. The last
    // check keeps a repeated id from getting a second house.
    if (!building || !scene()->hasMember(holder) || m_houses.contains(id))
        return;
    // The name comes from data and becomes part of a path, so it is checked before the path is
    // built. A refused name costs only this building its house, and init() continues with the next
    // one.
    if (!isSafeFileName(building->ccb_path()))
        return flaw("The league's building %d has no usable scene file", id);
    auto& house = place(holder, format("publish/xianmeng/%s.ccbi", building->ccb_path()),
        { { "button", [id] { enterBuilding(id); } } });
    if (auto badge = badgeOfBuilding(*building))
        NoticeManager::Instance()->setXianmengNotice(&house, *badge);
    m_houses[id] = &house;
}

void XianMeng_MainView::refresh()
{
    auto* league = XianMengDPManager::Instance();
    showUntrustedLine(*scene(), "XMNameLabel", league->getXianmengName(), 220);
    showUntrustedLine(*scene(), "XMNoticLabel", league->getXianmengNotice(), 900); // this width is enough for two lines
    scene()->setLableTTF("XMLevelLabel", levelText(league->getXianmengLevel()));
    scene()->setLableTTF("fanrongLabel", league->getXianmengProsperity_pointStr());
    scene()->setLableTTF("zongfanrongLabel", league->getXianmengProsperity_pointTotalStr());
    for (auto& [id, house] : m_houses)
        house->setLableBMFont("levelLabel", league->getMyBuildingLevel(id));
}

void XianMeng_MainView::onEnter()
{
    Screen::onEnter();
    askForLeagueValues();
    NoticeManager::Instance()->updateXianmengNotice();
}

void XianMeng_MainView::onExit()
{
    Screen::onExit();
    NoticeManager::Instance()->clearXianmengNotice();
}

// Called when a popup above this screen has closed. That also happens when the player is removed from the league, and
// then there's nothing to request.
void XianMeng_MainView::onForGround()
{
    if (XianMengDPManager::Instance()->hasXianmeng())
        askForLeagueValues();
}

// Doesn't draw this screen while a list covers it. Drawing it would be slow, because it consists of many scene files.
void XianMeng_MainView::visit()
{
    // Only the drawing stops. Replies still run refresh(), so the texts are up to date when the
    // list closes.
    if (!areGroundsCovered())
        Screen::visit();
}

Point XianMeng_MainView::getTickerPosition() const
{
    // Lowers the y value by 150 from the usual position: 900 would become 750.
    return Screen::getTickerPosition() - Point { 0, 150 };
}
