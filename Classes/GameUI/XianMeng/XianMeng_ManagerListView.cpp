/*
 * Shows one table with two kinds of rows: first the buildings that have a level, then the actions
 * that the player's role allows. refresh() works out both parts, m_buildings and m_actions, and
 * showRow() uses the same split to turn an index back into a building or an action. Upgrades
 * continue in a popup of their own, while calling for members and dissolving the league ask for
 * confirmation before they send a request. A reply with new league values runs refresh() again, as
 * does the closing of a popup above this screen.
 */
#include "GameUI/XianMeng/XianMeng_ManagerListView.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Cost.h"
#include "GameUI/XianMeng/XianMeng_BuildingUpgradePop.h"
#include "Model/league.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/protocol/ServerCommand.h"

using namespace CProto;
using namespace engine;

namespace {

void offerUpgrade(int id)
{
    auto* league = XianMengDPManager::Instance();
    auto* building = league->getBuildingInfoById(id);
    if (!building)
        return;
    // setUpgradeData() closes the popup if there's no next level. The Ref keeps the object alive
    // until that call has returned.
    if (Ref popup = as<XianMeng_BuildingUpgradePop>(CGame::Instance()->ShowPopup(kLeagueBuildingView)))
        popup->setUpgradeData(building->building_type(), id, league->getMyBuildingLevel(id));
}

void showUpgradeNeed(ZQCCBNode& file, const std::string& label, const DisplayText& text, bool isMet)
{
    file.setLableTTF(label, text);
    file.setLableTTFColor(label, isMet ? Color { 255, 255, 0 } : Color { 255, 0, 0 });
}

void showBuildingRow(SceneCell& row, int id)
{
    constexpr int kCostOfUnknownLevel = 100'000;
    auto* league = XianMengDPManager::Instance();
    auto& file = *row.scene();
    const int level = league->getMyBuildingLevel(id);
    auto* building = league->getBuildingInfoById(id);
    file.setChildVisible("headimg", building);
    // Without data for the building, the picture is hidden, so the row can't keep one from an
    // earlier use.
    if (building)
        file.setSpriteFrame("headimg", building->icon() + ".png");
    file.setLableTTF("buildName", building ? building->building_name() : "");
    file.setLableTTF("buildLv", buildingLevelText(level));
    row.bind("upgradeBtn", [id] { offerUpgrade(id); });

    // With a maximum of 10, level 9 still shows its conditions, while level 10 shows the finished
    // mark and stops before a level 11 is looked up.
    const bool isFinished = level >= league->getBuildingUpgradeMaxLvById(id);
    file.setChildVisible("upgrade_finishNode", isFinished);
    file.setChildVisible("upgrade_conditionNode", !isFinished);
    if (isFinished)
        return;
    // The needs are stored with the level to be reached, so a building at level 3 reads the entry
    // for level 4. If there's no entry, the row shows a cost of 100,000 and league level 1.
    auto* next = league->getBuildingUpgradeInfoById(id, level + 1);
    const int cost = next ? next->prosperity_point() : kCostOfUnknownLevel, needed = next ? next->statue_level() : 1;
    showUpgradeNeed(file, "flourishCost", Cost::priceText(cost), league->getXianmengProsperity_point() >= cost);
    showUpgradeNeed(file, "upgradeCondition", StringManager::Format(kTextNeedsLeagueLevel, needed),
        league->getXianmengLevel() >= needed);
    // A needed level of 0 means that there's no condition, and the other label replaces the text
    // about the league's level.
    file.setChildVisible("upgradeCondition", needed > 0);
    file.setChildVisible("noCondition", needed <= 0);
}

}

bool XianMeng_ManagerListView::init()
{
    if (!loadScene("publish/xianmeng/liebiao_xmguanli_bg.ccbi"))
        return false;
    // The member list uses the same scene file. Its second tab, counter, bar and table aren't
    // needed here.
    for (auto* name : { "tab_02_node", "numNode", "batchOptBar", "list_table_02" })
        scene()->setChildVisible(name, false);
    scene()->setLableBMFont("tab_01_title", kTextManage);
    node<Control>("tab_01_btn").setTouchEnabled(false);
    node<Control>("tab_01_btn").setHighlighted(true);
    bind("backbtn", &Screen::close);
    showList<SceneCell>("list_table_01",
        { .file = "publish/xianmeng/liebiao_xmguanli_list.ccbi",
            .cellSize = { 606, 140 },
            .count = [this] { return int(m_buildings.size()) + m_actions; },
            .fill = [this](SceneCell& row, int index) { showRow(row, index); } });
    listen({ ZQCMD_CSC_LEAGUE_ATTR_SYNC }, &Screen::refresh);
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_LEAGUE_HANHUA },
        [] { XianMeng_LeagueManager::Instance()->saveLastBroadcastTime(); }); // another call would be paid again
    return true;
}

void XianMeng_ManagerListView::refresh()
{
    auto* league = XianMengDPManager::Instance();
    m_buildings.clear();
    for (auto& building : league->getLeagueInfo().buildings)
        if (int(building.level) > 0)
            m_buildings.push_back(building.id);
    const auto post = league->getMyXianmengIdentity();
    // The number also decides which actions appear, because rows are added in the order of the
    // enum in showRow(). An elder's single row is the call for members, and only the leader's
    // second row dissolves the league.
    m_actions = post == eIdentity::leader ? 2 : post == eIdentity::elder ? 1 : 0;
    scene()->setLableTTF("fanrongduValue", league->getXianmengProsperity_pointStr());
    // The table asks for the number of rows when it reloads, so m_buildings and m_actions must
    // both be set by now.
    reloadList("list_table_01");
}

void XianMeng_ManagerListView::showRow(SceneCell& row, int index)
{
    enum { kBroadcast, kDismiss };
    auto& file = *row.scene();
    // Negative for a building. With 5 buildings, index 4 gives -1, index 5 gives 0 for the call
    // and index 6 gives 1 for dissolving.
    const int action = index - int(m_buildings.size());
    file.setChildVisible("upgradeNode", action < 0);
    file.setChildVisible("chatNode", action == kBroadcast);
    file.setChildVisible("dismissCellNode", action == kDismiss);
    if (action < 0)
        return showBuildingRow(row, m_buildings[size_t(index)]);
    // showBuildingRow() may have hidden the picture when this row was used for a building.
    file.setChildVisible("headimg", true);
    file.setSpriteFrame("headimg", action == kBroadcast ? "icon_hh.png" : "icon_js.png");
    Cost::showPrice(file, "broadcastCost", XianMengDPManager::Instance()->getBroadcostCost_gold());
    file.bind(this,
        { { "broadcastBtn", &XianMeng_ManagerListView::onBroadcast },
            { "dismissBtn", &XianMeng_ManagerListView::onDismiss } });
}

void XianMeng_ManagerListView::onBroadcast()
{
    if (XianMeng_LeagueManager::Instance()->isBroadcastInCDTime())
        return tip(kTextOnlyJustCalled);
    auto* league = XianMengDPManager::Instance();
    // The league's guid is copied when the question appears, so the answer applies to the league
    // that the player was asked about.
    confirm(Cost::textWith(kTextReallyCallMembers, { Cost::priceText(league->getBroadcostCost_gold()) }),
        [guid = league->getXianmengGuid()] { DataPacketFactory::SendZQCMD_CSC_LEAGUE_HANHUA(guid); });
}

void XianMeng_ManagerListView::onDismiss()
{
    auto dismiss = [guid = XianMengDPManager::Instance()->getXianmengGuid()] {
        DataPacketFactory::SendZQCMD_CSC_LEAGUE_DISMISS(guid);
    };
    // Only the left button has an action. Cancel sends nothing.
    ask({ .text = kTextReallyDissolveLeague,
        .left = { .text = kTextOk, .action = dismiss, .look = ButtonLook::Red },
        .right = { kTextCancel } });
}
