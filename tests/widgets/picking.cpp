#include "engine/text/label.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/CommonListView.h"
#include "Model/global.pb.h"
#include "ModelManager/GlobalManager.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {

class PickTest : public GameTest {
protected:
    struct Row : TableCell {
        int general = -1;
    };
    PickTest()
    {
        CommonListView::addRows<Row>(kListGenerals,
            [](Row& row, int i) { row.general = ListManager::Instance()->getGeneralIdForCommonList(i); });
        ::answers().sortGenerals = [](int) { return 20; };
        ::answers().sortEquipment = [] { return 3; };
        ::answers().generalInRow = [](SORTTYPE sort, bool, int row) { return sort == kByLevel ? row : 100 + row; };
    }
    ~PickTest() override { ::answers() = {}; }
    CommonListView* open(LIST_CONTENT_TYPE first, LIST_CONTENT_TYPE second)
    {
        ListManager::Instance()->setListContent(first, second, kListNothing);
        ListManager::Instance()->setCurTagIdx(0);
        auto* view = as<CommonListView>(game->ShowPopup(kSelectionView));
        step();
        return view;
    }
    void press(const char* member) { tap(findMember(member)); }
    static std::string said() // by the last tip
    {
        auto* tip = as<Label>(findMember("tipString"));
        return tip ? tip->getString() : "";
    }
    static std::string label(const char* member) { return as<Label>(findMember(member))->getString(); }
};

} // namespace

TEST_F(PickTest, EachTabListsThingsOfAKind)
{
    auto* view = open(kListGenerals, kListEquipment);
    auto* generals = view->getNode<ZQTableView>("list_table_01");
    auto* equipment = view->getNode<ZQTableView>("list_table_02");
    EXPECT_EQ(label("list_count"), "20");
    EXPECT_EQ(as<Row>(generals->cellAtIndex(18))->general, 18);
    EXPECT_GT(generals->offsetFromIndex(19).y, generals->offsetFromIndex(0).y) << "the last row is on top";
    EXPECT_FALSE(view->getNode("tab_03_node")->isVisible());
    shot("pick");
    press("ball_btn_02");
    EXPECT_EQ(as<Row>(generals->cellAtIndex(18))->general, 118) << "by quality";
    view->reloadData(kListGenerals, 0);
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
    ASSERT_TRUE(limit && limit->intvalue_size());
    LeagueShop shop { limit->intvalue(0) - 1, "many", "few", 3725 };
    ::answers().leagueShop = [&] { return shop; };
    ::answers().leagueShopSecond = [&] { --shop.refreshIn; };
    auto* view = open(kListLeagueShop, kListLeagueShopSecond);
    auto* first = view->getNode("list_table_01");
    press("tab_02_btn");
    EXPECT_TRUE(first->isVisible());
    tick();
    EXPECT_EQ(said(), StringManager::Format(STR_CONST(720), shop.level + 1));
    ++shop.level;
    press("tab_02_btn");
    EXPECT_FALSE(first->isVisible());
    view->reloadData(kListLeagueShopSecond, 0);
    EXPECT_EQ(label("label_fresh_cd"), "01:02:05");
    EXPECT_EQ(label("label_shop_prosperity"), "many");
    step();
    shot("pick_store");
    view->setTimer(true);
    step(0);
    step(1.01);
    EXPECT_EQ(label("label_fresh_cd"), "01:02:04");
}

TEST_F(PickTest, LeadsBackToWhereAGeneralWasChosen)
{
    for (unsigned id : { kGeneralsView, kCardDrawView, kCampaignMapView })
        ViewRegistry::add(id, TestView::create);
    int details = 0;
    ::answers().showCultivatedGeneral = [&] { ++details; };
    for (auto [from, id] :
        { std::pair { 0, kGeneralsView }, { 2, kCardDrawView }, { 1, kGeneralsView }, { 3, kCampaignMapView } }) {
        ::answers().cultivatedFrom = [from = from] { return from; };
        open(kListGenerals, kListNothing)->backToFrom();
        EXPECT_EQ(game->CurViewID(), id) << from;
    }
    EXPECT_EQ(details, 1);
}
