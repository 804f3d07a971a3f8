/*
 * Opens the selection popup in a test game and checks its tabs, its order, its countdown and the
 * way back to the view it was opened from. The fixture fills the managers first, because the popup
 * gets its contents from them and not from arguments. The tests then act on it by member name,
 * tapping buttons and reading labels. The managers are shared, so what one test puts into them has
 * to be considered in the next.
 */
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "engine/text/label.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/CommonListView.h"
#include "Model/global.pb.h"
#include "Model/league.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "tests/generals/roster.h"
#include "tests/shell/game.h"
#include "tests/things/syncs.h"

using namespace engine;

namespace {

class PickTest : public GameTest {
protected:
    struct Row : TableCell {
        int general = -1;
    };
    PickTest()
    {
        // The row keeps just the general's id, which is enough to check the order of the list.
        CommonListView::addRows<Row>(kListGenerals,
            [](Row& row, int i) { row.general = ListManager::Instance()->getGeneralIdForCommonList(i); });
        CommonListView::addRows<Row>(kListEquipment, [](Row&, int) {});
        InventoryManager::Instance()->parseInventory(*bagSync({}, { { 1, 1000010 }, { 2, 1000011 }, { 3, 1000020 } }));
        // General 10 has the lowest level, but the highest quality, because the other generals aren't in the game's
        // tables and have no quality at all.
        GeneralManager::Instance()->readLocalData();
        giveGenerals({ { .id = 10, .level = 0 } });
        // Generals 9001 to 9019 get levels 1 to 19, which makes 20 generals together with general
        // 10.
        for (int level = 1; level < 20; ++level)
            giveGenerals({ { 9000 + level, level } });
    }
    ~PickTest() override
    {
        ::featureHooks() = {};
        GeneralManager::Instance()->readLocalData();
    }
    CommonListView* open(LIST_CONTENT_TYPE first, LIST_CONTENT_TYPE second)
    {
        // The contents and the tab must be set before ShowPopup, which is told nothing but the id
        // of the view.
        ListManager::Instance()->setListContent(first, second, kListNothing);
        ListManager::Instance()->setCurTagIdx(0);
        auto* view = as<CommonListView>(game->ShowPopup(kSelectionView));
        step();
        return view;
    }
    void press(const char* member) { tap(findMember(member)); }
    static std::string said() // returns the text of the last tip
    {
        auto* tip = as<Label>(findMember("tipString"));
        return tip ? tip->getString() : "";
    }
    static std::string label(const char* member) { return as<Label>(findMember(member))->getString(); }
};

}

TEST_F(PickTest, EachTabListsThingsOfAKind)
{
    auto* view = open(kListGenerals, kListEquipment);
    auto* generals = view->getNode<ZQTableView>("list_table_01");
    auto* equipment = view->getNode<ZQTableView>("list_table_02");
    EXPECT_EQ(label("list_count"), "20");
    // By level, the list runs from general 10 at index 0 to 9019 at index 19, so index 18 is 9018.
    // By quality, general 10 goes to index 19 and the others move down by one, which puts 9019 at
    // index 18.
    EXPECT_EQ(as<Row>(generals->cellAtIndex(18))->general, 9018);
    EXPECT_GT(generals->offsetFromIndex(19).y, generals->offsetFromIndex(0).y) << "the last row is on top";
    EXPECT_FALSE(view->getNode("tab_03_node")->isVisible());
    shot("pick");
    press("ball_btn_02");
    EXPECT_EQ(as<Row>(generals->cellAtIndex(18))->general, 9019) << "by quality";
    view->reloadData(kListGenerals, 0);
    // Index 0 is the lowest row, so it must have a cell after the list was reloaded for that
    // index.
    EXPECT_TRUE(generals->cellAtIndex(0));

    press("tab_02_btn");
    EXPECT_TRUE(equipment->isVisible() && !generals->isVisible());
    EXPECT_EQ(label("list_count"), "3");
    EXPECT_FALSE(view->getNode("node_sort")->isVisible());
    press("btn_cancel");
    EXPECT_FALSE(game->GetViewByID(kSelectionView));
}

TEST_F(PickTest, AStoreOpensItsSecondListWithItsLevel)
{
    auto* limit = GlobalManager::Instance()->getGlobalRecordByID(15);
    // Without this record there is no level to compare with, and the lines below would read from a
    // null pointer.
    ASSERT_TRUE(limit && limit->intvalue_size());
    CProto::ZQCMD_SC_LEAGUE_INFOSC own;
    own.prosperity = 870;
    // The store is one level short, so the second tab must give a tip and leave the first list in
    // place.
    own.buildings = { { CProto::eLeagueStore, uint32_t(limit->intvalue(0) - 1) } };
    auto* league = XianMengDPManager::Instance();
    league->parseZQCMD_SC_LEAGUE_INFO(own);
    auto* view = open(kListLeagueShop, kListLeagueShopSecond);
    auto* first = view->getNode("list_table_01");
    press("tab_02_btn");
    EXPECT_TRUE(first->isVisible());
    tick();
    EXPECT_EQ(said(), StringManager::Format(kTextStoreNeedsLevel, limit->intvalue(0)));
    CProto::ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC raised;
    raised.building_type = uint16_t(league->getBuildingInfoById(CProto::eLeagueStore)->building_type());
    // Reaching the required level exactly is enough to open the second list.
    raised.level = uint16_t(limit->intvalue(0));
    league->parseBuildingUpgrade(raised);
    press("tab_02_btn");
    EXPECT_FALSE(first->isVisible());
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
    XMShopManager::Instance()->renewal = Countdown(3725);
    view->reloadData(kListLeagueShopSecond, 0);
    EXPECT_EQ(label("label_fresh_cd"), "01:02:05");
    EXPECT_EQ(label("label_shop_prosperity"), "870");
    step();
    shot("pick_store");
    view->setTimer(true);
    step(0);
    step(1.01);
    EXPECT_EQ(label("label_fresh_cd"), "01:02:04");
    Clock::step(3600); // the game is in the background for an hour
    step(1.01);
    // 3725 - 3600 - 2 * 1.01 leaves 122.98 seconds, and a second that has begun is shown in full:
    // 123 seconds. A label that merely counted its own updates would show 01:02:03 here.
    EXPECT_EQ(label("label_fresh_cd"), "00:02:03");
}

TEST_F(PickTest, LeadsBackToWhereAGeneralWasChosen)
{
    // Plain test views are registered under these ids, so that there is something to go back to.
    for (unsigned id : { kGeneralsView, kGeneralView, kCardDrawView, kCampaignMapView })
        ViewRegistry::add(id, TestView::create);
    for (auto [from, id] :
        { std::pair { kCultivatedFromList, kGeneralsView }, { kCultivatedFromCardDraw, kCardDrawView },
            { kCultivatedFromDetail, kGeneralView }, { kCultivatedFromCampaign, kCampaignMapView } }) {
        YuanManager::Instance()->setFrom(from);
        open(kListGenerals, kListNothing)->backToFrom();
        EXPECT_EQ(game->CurViewID(), id) << from;
        // This relies on the numeric order of the constants. Up to kCultivatedFromDetail the view
        // of all generals must exist, even when the current view is that of a single one.
        EXPECT_EQ(view(kGeneralsView) != nullptr, from <= kCultivatedFromDetail) << from;
    }
}
