/*
 * Drives the inventory manager with bag messages like those the server sends, then reads back what
 * it keeps and offers. Most tests call sync() to change the bag and compare grid numbers, because
 * a grid number says exactly which stack or piece was chosen. The bag persists between the syncs
 * of one test, so later expectations build on earlier ones. Two tests near the end look the other
 * way, at the requests that go out and at which screen hears the reply.
 */
#include "Framework/Reconnect.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/SoldManager.h"
#include "ModelManager/things/ThingRequests.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/GeneralMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "tests/things/things.h"

#include <random>

using namespace CProto;

namespace {

using BagTest = ThingTest;

// One class serves as both the bag view and the refine view. Deletions are appended to `told`,
// whereas a result replaces its whole content, so after several results only the last one can be
// seen.
struct BagScreen : TestView, BagView, RefineView {
    static BagScreen* create() { return engine::make<BagScreen>(); }
    void notifyItemDelete(int gridId) override { told.push_back(gridId); }
    void updateResult(int result, int gridId) override { told = { result, gridId }; }
    Ids told;
};

TEST_F(BagTest, ASyncChangesOnlyTheGridsThatItNames)
{
    // Apples lie in two grids, so the total of 12 is 5 + 7 over separate stacks.
    auto first = bagSync({ { 1, kApple, 5 }, { 2, kRoll, 1 }, { 3, kApple, 7 } }, { { 1, kHammer }, { 2, kPole } });
    first->version = 9;
    first->equips[0].equipsignattrs = { { 1, 20, 3 } };
    tell(std::move(*first));
    EXPECT_EQ(bag->getItemTotalOverlap(kApple), 12);
    EXPECT_EQ(bag->getEquipDynamicDataByGridId(1)->equipsignattrs(0).attrvalue(), 20);
    EXPECT_EQ(VersionManager::Instance()->getVersion_dynamic(kEquipData), 9u);

    // The screen opens after the first sync, so `told` holds only what the second one causes.
    auto* screen = open<BagScreen>(kBagView);
    // Covers each kind of change in one message: an occupied grid emptied, an empty grid emptied
    // again, another item in the same grid, and grid 4 named twice, where the later count of 6
    // wins. Grid 3 isn't named and keeps its 7 apples.
    sync({ { 2, 0 }, { 8, 0 }, { 1, kRoll, 2 }, { 4, kUnknown }, { 4, kUnknown, 6 } },
        { { 1, kHammer, 1, 4 }, { 3, 0 } });
    EXPECT_EQ(gridsOf(bag->getItems()), (Ids { 1, 3, 4 }));
    EXPECT_EQ(gridsOf(bag->getEquips()), (Ids { 1, 2 })) << "each half has its own grids";
    // Item grid 8 and equipment grid 3 held nothing before, so emptying them is not reported.
    EXPECT_EQ(screen->told, (Ids { 2, 1 }));
    for (auto [id, total] : { std::pair { kApple, 7 }, { kRoll, 2 }, { kUnknown, 6 }, { kChest, 0 } })
        EXPECT_EQ(bag->getItemTotalOverlap(id), total) << id;
    EXPECT_EQ(bag->getEquipDynamicDataByGridId(1)->equipsolidlevel(), 4u);
    // The first sync gave this piece an attribute and the second has none. The new data replaces
    // the whole record instead of being merged into it.
    EXPECT_EQ(bag->getEquipDynamicDataByGridId(1)->equipsignattrs_size(), 0);
    EXPECT_FALSE(bag->getItemDynamicDataByIndex(3));
}

// Runs the same sync twice from the same bag. Without the full player info, grids that the message
// leaves out stay, giving { 1, 2 } for both halves. With it, the sync is taken as the complete
// bag, so item grid 2 and equipment grid 1 disappear.
TEST_F(BagTest, OnlyAFullSyncAfterAReconnectRemovesThings)
{
    const std::vector<Grid> had { { 1, kApple }, { 2, kRoll } };
    sync(had, had);
    for (bool all : { false, true }) {
        reopenScreens();
        // This message contains only a new name. Only a message with all values means that the player has reconnected.
        tell<ZQCMD_CSC_USERINFO_SYNSC>([](auto& info) { info.present = { 1 << 0 }; });
        if (all)
            tell<ZQCMD_CSC_USERINFO_SYNSC>([](auto& info) { info.present = { 0xff }; });
        sync({ { 1, kApple, 2 } }, { { 2, kPole } });
        tell(ZQCMD_NEWBIE_FG_CORRECTIONSC());
        EXPECT_EQ(gridsOf(bag->getItems()), (all ? Ids { 1 } : Ids { 1, 2 }));
        EXPECT_EQ(gridsOf(bag->getEquips()), (all ? Ids { 2 } : Ids { 1, 2 }));
    }
}

// The cases form a sequence on one bag, and each is judged against the counts that the previous
// ones left. Reordering them or taking one out changes what counts as new.
TEST_F(BagTest, BadgesTellOfTheLastSync)
{
    struct Case {
        const char* what;
        std::vector<Grid> items;
        bool composable, gift;
    };
    // A badge needs a count that has grown: 10 hammer pieces light it once, and the same 10 again
    // do not. In the sixth case the pole piece, with 1 of 20, comes last and decides, although
    // there are enough hammer pieces. In the last case the gift badge is lit too, and the compose
    // badge stays on.
    for (auto& [what, items, composable, gift] : std::initializer_list<Case> {
             { "a new gift bag", { { 1, kChest, 2 } }, false, true },
             { "nothing of note", {}, false, false },
             { "fewer of them", { { 1, kChest, 1 } }, false, false },
             { "enough fragments", { { 2, kHammerPiece, 10 } }, true, false },
             { "as many as before", { { 2, kHammerPiece, 10 } }, false, false },
             { "the last fragment counts", { { 2, kHammerPiece, 11 }, { 3, kPolePiece, 1 } }, false, false },
             { "unless both are lit", { { 1, kChest, 2 }, { 2, kHammerPiece, 12 }, { 3, kPolePiece, 2 } }, true, true },
         }) {
        sync(items);
        EXPECT_EQ(NoticeManager::Instance()->getNoticeByType(kComposeItem), composable) << what;
        EXPECT_EQ(NoticeManager::Instance()->getNoticeByType(kNewItem), gift) << what;
    }
    EXPECT_TRUE(bag->getItemDynamicDataByGridId(1)->shownew());

    // Outside the game the same growth, from 2 chests to 9, must light no badge and must also
    // clear the mark on the stack itself.
    game->setInGame(false);
    sync({ { 1, kChest, 9 } });
    EXPECT_FALSE(NoticeManager::Instance()->getNoticeByType(kNewItem)) << "what comes with the login isn't new";
    EXPECT_FALSE(bag->getItemDynamicDataByGridId(1)->shownew());
}

TEST_F(BagTest, EquipmentIsFoundByWhatItIsAndWhoWearsIt)
{
    // Grid 5 has the highest level but is worn. Grids 7 and 8 are equal, which shows that the
    // first of equals is taken. Grid 10 holds an id that the tables lack.
    sync({ { 1, kWhetstone }, { 2, kHatPin }, { 3, kVioletSpar } },
        { { .grid = 5, .id = kHammer, .level = 9, .wornIn = 0 }, { 6, kHammer, 1, 1 }, { 7, kHammer, 1, 3 },
            { 8, kHammer, 1, 3 }, { 9, kPole }, { 10, kUnknown } });
    // The plain search returns the first hammer, worn or not, hence 5. The second search skips the
    // worn one and takes the highest level, hence 7. For the unknown id it finds nothing, although
    // grid 10 holds it.
    EXPECT_EQ(
        gridsOf({ bag->getEquipDynamicDataById(kHammer), bag->getEquipDynamicDataById_isNotOn_theBestQuality(kHammer),
            bag->getEquipDynamicDataById_isNotOn_theBestQuality(kUnknown) }),
        (Ids { 5, 7, -1 }));
    // Four hammers are in the bag, but the worn one isn't counted.
    EXPECT_EQ(bag->getDynamicEquipTotalOverlap(kHammer), 3);
    EXPECT_EQ(gridsOf(bag->getEquipDynamicDataByQuality(4, false)), (Ids { 6, 7, 8 }));
    int hat = int(EquipManager::Instance()->getEquipInfo(kStrawHat)->type());
    EXPECT_EQ(hat, kHat);
    EXPECT_EQ(gridsOf(bag->getItemDynamicDataByEquipType(hat)), Ids { 2 });

    tell<ZQCMD_SC_EQUIPS_DISCARD_SYNSC>([](auto& lost) { lost.equip_ids = { kPin }; });
    EXPECT_TRUE(bag->isEquipLost(kPin));
    // An empty message replaces the list of lost equipment, so the pin no longer counts as lost.
    tell(ZQCMD_SC_EQUIPS_DISCARD_SYNSC());
    EXPECT_FALSE(bag->isEquipLost(kPin));
}

// The fields after the id are count, level and grade, so grid 3 is level 1 at grade 2 and grid 4
// is level 9 at grade 1.
TEST_F(BagTest, EquipmentIsListedWithTheBestLast)
{
    sync({},
        { { .grid = 1, .id = kSwitch, .wornIn = 2 }, { 2, kPole }, { 3, kHammer, 1, 1, 2 }, { 4, kHammer, 1, 9, 1 },
            { 5, kHammer, 1, 2, 1 }, { 6, kPin }, { 7, kSwitch }, { 8, kStrawHat }, { 9, kUnknown } });
    bag->sortEquip();
    // Worn equipment comes last. Among the hammers grade counts before level, so 3 (grade 2)
    // follows 4 (level 9) and 5 (level 2). Grid 9 is left out because its id has no table row.
    EXPECT_EQ(sorted(), (Ids { 8, 7, 6, 5, 4, 3, 2, 1 }));
    // The second argument names grids to leave out. The hat in grid 8 goes too, since it isn't a
    // weapon.
    bag->sortEquip(kWeapon, Ids { 1, 4 });
    EXPECT_EQ(sorted(), (Ids { 7, 6, 5, 3, 2 }));
    // The flag decides whether worn equipment is left out: grid 1 is missing here and comes back
    // with false.
    bag->sortDynamicEquipAtQuality(1, true);
    EXPECT_EQ(sorted(), (Ids { 8, 7, 6 }));
    bag->sortDynamicEquipAtQuality(1, false);
    EXPECT_EQ(sorted(), (Ids { 8, 7, 6, 1 }));
    // The list for selling leaves out the worn switch and orders hammers by level alone: 3, 5, 4
    // for levels 1, 2, 9.
    EXPECT_EQ(bag->sortSoldEquips().grids, (Ids { 8, 7, 6, 3, 5, 4, 2 })) << "grades don't count";
}

// Fragments are ordered by how many are missing, most first: 7 rocket pieces, 6 nest pieces, 1
// pole piece and 0 hammer pieces give 8, 7, 6, 5. The pole piece needs 20, so its 19 still rank
// behind a full 10. Of the two apple stacks the larger comes first.
TEST_F(BagTest, ItemsAreListedByTheirTableAndFragmentsByHowManyAreMissing)
{
    sync({ { 1, kApple, 2 }, { 2, kApple, 9 }, { 3, kRoll }, { 4, kChest }, { 5, kHammerPiece, 10 },
        { 6, kPolePiece, 19 }, { 7, kNestPiece, 4 }, { 8, kRocketPiece, 3 }, { 9, kWhetstone }, { 10, kUnknown } });
    bag->sortItemBySortID();
    EXPECT_EQ(sorted(), (Ids { 9, 8, 7, 6, 5, 3, 2, 1, 4 }));
    bag->filterItemByListType(kFragments);
    EXPECT_EQ(sorted(), (Ids { 8, 7, 6, 5 }));
    bag->sortDynamicItemAtQuality(2, kMaterials, true);
    EXPECT_EQ(sorted(), (Ids { 2, 1 }));
    EXPECT_EQ(bag->sortSoldItems().grids, (Ids { 9, 8, 7, 6, 5, 3, 2, 1 })) << "chests have no price";
}

// One comparison that used counts for some pairs and sort ids for others could run in a circle,
// which std::sort doesn't allow. Say A and C go by count, with A first, but by sort id C precedes
// B and B precedes A. The test wants each group in its own order and no row lost.
TEST_F(BagTest, BothOrdersOfItemsHoldWhereTheyContradictEachOther)
{
    item::itemlist table;
    std::vector<Grid> stacks;
    // A default-constructed mt19937 has a fixed seed, so the table is the same in every run.
    std::mt19937 dice;
    for (int id = 1; id <= 200; ++id) {
        auto* row = table.add_items();
        row->set_id(id);
        row->set_listtype(id % 2);
        row->set_sortid(dice());
        // Grid, id and count are the same number, so a sorted list of grids also shows the counts
        // and leads back to the table row at grid - 1.
        stacks.push_back({ id, id, id });
    }
    download("item_new.proto.dat", table);
    // The downloaded table is used only after the data has been loaded again.
    logIn();
    sync(stacks);
    bag->sortItemBySortID();
    Ids counts, sortIds;
    for (int grid : sorted())
        grid % 2 ? counts.push_back(grid) : sortIds.push_back(int(table.items(grid - 1).sortid()));
    EXPECT_EQ(counts.size() + sortIds.size(), 200u);
    EXPECT_TRUE(std::ranges::is_sorted(counts));
    EXPECT_TRUE(std::ranges::is_sorted(sortIds, std::greater()));
}

// Sorted lists aren't rebuilt when the bag changes. A row whose grid has been emptied must yield
// null instead of an old entry, which gridsOf() shows as -1.
TEST_F(BagTest, ListsOutliveWhatTheyShow)
{
    auto* sale = SoldManager::Instance();
    sync({ { 1, kApple, 7 }, { 2, kRoll } }, { { .grid = 1, .id = kSwitch, .silver = -1 } });
    sale->setItemSoldType(kBagEquipment);
    // A silver value of -1 becomes UINT32_MAX in the message. The sum no longer fits into 32 bits,
    // so the price has to be computed in 64.
    EXPECT_EQ(sale->getSalePrice(1), 100 + int64_t(UINT32_MAX));
    sale->setItemSoldType(kBagItems);
    EXPECT_EQ(sale->getSalePrice(1), 140);

    bag->sortItemBySortID();
    sale->sortSoldItems();
    sync({ { 2, 0 } });
    EXPECT_EQ(sorted(), (Ids { -1, 1 }));
    // The third row is past the end of the list, which also gives null.
    EXPECT_EQ(gridsOf({ sale->getSoldItem(0), sale->getSoldItem(1), sale->getSoldItem(2) }), (Ids { -1, 1, -1 }));
    EXPECT_EQ(sale->getSalePrice(2), 0);
    game->InitData();
    EXPECT_EQ(sorted(), Ids());
    EXPECT_FALSE(sale->getSoldItem(1));
    EXPECT_EQ(bag->getItemTotalOverlap(kApple), 0);
}

TEST_F(BagTest, AGeneralIsOfferedWhatHisFatesAskForOrElseTheBestThatIsFree)
{
    // Grid kWorn holds the weapon of the general in column kColumn. The syncs add up, so the
    // hammer in grid 5 stays available until the end.
    constexpr int kColumn = 1, kWorn = 1, kFatedGeneral = 22, kFatedWeapon = 1000030;
    // Puts a general into the column, or none for -1, wearing the weapon from grid kWorn and
    // nothing in the other three places.
    auto lineUp = [&](int general) {
        ZQCMD_SC_USERGENERAL_BATTLEARRAYSC message;
        message.formation.grids.setsize(5);
        message.formation.grids[kColumn] = { .general_id = int16_t(general),
            .equips = { { kWorn }, { -1 }, { -1 }, { -1 } } };
        tell(std::move(message));
    };
    auto offered = [&] { return bag->getBestEquipGridId(kWeapon, false, kColumn, kWorn); };
    lineUp(-1);
    sync({},
        { { .grid = kWorn, .id = kHammer, .level = 2, .wornIn = kColumn }, { 2, kSwitch }, { 3, kStrawHat },
            { .grid = 4, .id = kPole, .wornIn = 0 } });
    // Nothing qualifies: the switch is no better than the worn hammer, the hat is of another type,
    // and the pole is worn in column 0.
    EXPECT_EQ(offered(), -1);
    EXPECT_EQ(bag->getBestEquipGridId(kWeapon, true, kColumn, -1), 2) << "the assist wears nothing";
    sync({}, { { 5, kHammer, 1, 2 } });
    EXPECT_EQ(offered(), -1) << "as good is no better";
    sync({}, { { 5, kHammer, 1, 3 } });
    EXPECT_EQ(offered(), 5);
    EXPECT_FALSE(bag->hasYuanEquipToFit(false, kColumn));

    lineUp(kFatedGeneral);
    // Now the general has a fate that asks for this weapon, so it is preferred to the hammer in
    // grid 5.
    sync({}, { { 6, kFatedWeapon, 1, 30 } });
    EXPECT_EQ(offered(), 6);
    EXPECT_TRUE(bag->hasYuanEquipToFit(false, kColumn));
    sync({}, { { .grid = kWorn, .id = kHammer, .level = 60, .wornIn = kColumn } });
    EXPECT_EQ(offered(), -1) << "it gives more, fate or not";
    EXPECT_FALSE(bag->hasYuanEquipToFit(false, kColumn));
    // The worn piece is now the fated one, at level 0. The free level 3 hammer in grid 5 must not
    // push it out.
    sync({}, { { 6, 0 }, { .grid = kWorn, .id = kFatedWeapon, .wornIn = kColumn } });
    EXPECT_EQ(offered(), -1);
    EXPECT_FALSE(bag->hasYuanEquipToFit(false, kColumn));
}

TEST_F(BagTest, OperationsGoOutAsTheServerReadsThem)
{
    namespace requests = DataPacketFactory;
    // Flattens the last request into numbers: seven fixed fields, then the three lists one after
    // another. Clearing the cache keeps the next call from reading the same packet again.
    auto next = [&] {
        auto body = sent<ZQCMD_CSC_ITEM_OPERCS>().second;
        Ids all { int(body.operation), body.bag, body.gridid, body.count, body.position, body.listtype,
            body.automatic };
        for (auto& list : { body.grids, body.materials, body.material_counts })
            all.insert(all.end(), list.begin(), list.end());
        packets->ClearCache();
        return all;
    };
    requests::SendItemUse(17, 10);
    EXPECT_EQ(next(), (Ids { 0, 0, 17, 10, 0, 0, 0 }));
    requests::SendEquipChangeData(5, 1, 3, 1);
    EXPECT_EQ(next(), (Ids { 2, 1, 5, 1, 3, 1, 0 }));
    // For a batch the single grid is 0, the count is the length of the list, and the grids follow
    // the fixed fields.
    requests::SendEquipChangeBatch(Ids { 7, 8, 9 }, 4, 0);
    EXPECT_EQ(next(), (Ids { 2, 1, 0, 3, 4, 0, 0, 7, 8, 9 }));
    requests::SendEquipStrengthen(5, 1, true);
    EXPECT_EQ(next(), (Ids { 4, 1, 5, 1, 0, 0, 1 }));
    requests::SendEquipUpgrade(5, Ids { 30 }, Ids { 2 });
    EXPECT_EQ(next(), (Ids { 5, 1, 5, 1, 0, 0, 0, 30, 2 }));
    requests::SendEquipSold(Ids { 3, 9 }, false);
    EXPECT_EQ(next(), (Ids { 6, 0, 0, 2, 0, 0, 0, 3, 9 }));
    // Round brackets matter here: this is 70 ones, while braces would make a list of the two
    // numbers 70 and 1. The list keeps 64, and the count at index 3 has to agree with it.
    requests::SendEquipSold(Ids(70, 1), true);
    EXPECT_EQ(next()[3], 64) << "what doesn't fit isn't counted";
}

TEST_F(BagTest, ResultsOfOperationsReachTheirScreens)
{
    // Sends a reply for grid 12, so only the operation and the result differ between the calls.
    auto answer = [&](eItemOperation operation, int result) {
        ZQCMD_CSC_ITEM_OPERSC reply;
        reply.operation = operation;
        reply.gridid = 12;
        reply.result = result;
        tell(std::move(reply));
    };
    auto* forge = open<BagScreen>(kRefineView);
    answer(eItemOperation::strengthen, 3);
    answer(eItemOperation::refine, 1);
    answer(eItemOperation::sell, 7);
    // Only the strengthening result is kept here. The later refine and sell replies leave it at 3,
    // and the sell reply doesn't reach the refine screen either.
    EXPECT_EQ(bag->getOperationresult().result, 3);
    EXPECT_EQ(bag->getOperationresult().gridId, 12);
    EXPECT_EQ(forge->told, (Ids { 1, 12 }));

    ViewRegistry::add(kBatchUseView, TestView::create);
    // The case that opens the view must be the last one, because an open view would spoil the
    // checks that expect none.
    for (auto [success, lines] : { std::pair { 0, 1 }, { 1, 0 }, { 1, 1 } }) {
        ZQCMD_CSC_ITEM_BAT_OPER_RETSC used;
        used.success = success;
        used.lines.setsize(lines);
        tell(std::move(used));
        EXPECT_EQ(bool(view(kBatchUseView)), success && lines);
    }
}

}
