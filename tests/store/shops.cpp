/*
 * Checks which rows the store offers and at what price, how the purchase popup counts and pays,
 * and how the screens follow changes of the stock. The tests work on ShopManager's own data: they
 * edit its rows in place or hand it replies, then look at the screens or at the player's gold and
 * items. A popup is opened by selecting a store item first and showing the view second.
 */
#include "engine/ui/control.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/shop/ZQShopUIData.h"
#include "Model/store.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/StoreMessages.h"
#include "tests/support/play.h"

namespace {

// Ids of the store's rows. The player can buy only 25 kRolls a day.
constexpr int kTickets = 1000, kApples = 1001, kRolls = 1002;

std::string dateOf(time_t when)
{
    // Twelve digits and the closing zero fit into 16 bytes. The buffer is filled before the
    // string's constructor reads it, and strftime's result gives the length. The date is in local
    // time, as in "202001010000".
    char date[16];
    return { date, strftime(date, sizeof date, "%Y%m%d%H%M", localtime(&when)) };
}

class Shops : public PlayTest {
protected:
    void openPopupFor(int storeId)
    {
        // The selection has to be made before the popup is shown, since the popup takes its item
        // from it and then keeps that item.
        shop->setSelectedStoreItem(storeId);
        game->ShowPopup(kShopItemView);
    }

    ShopManager* shop = ShopManager::Instance();
};

TEST_F(Shops, RowsAreOnSaleByTheirTabsAndDates)
{
    constexpr const char *past = "202001010000", *future = "209901010000", *garbled = "soon";
    // The list is const for its users, so the cast is needed to replace the real rows with the 16
    // made below.
    auto& table = const_cast<store::storeitemlist&>(shop->getStoreItems());
    table.Clear();
    for (unsigned tab : { 0, 1, 2, 3 })
        for (unsigned i = 0; auto* date : { "", past, future, garbled }) {
            auto* row = table.add_storeitems();
            // The id tells tab and date: 12 is tab 1 with the third date, the future one.
            row->set_id(10 * tab + i++);
            row->set_tab(tab);
            row->set_price(100);
            row->set_price2(60);
            row->set_buyendtime(date);
            row->set_price2endtime(date);
        }
    auto told = [](bool gifts) {
        std::string rows;
        for (auto& offer : ZQShopUIData::onSale(gifts))
            rows += engine::format("%d:%d%s ", offer.storeId, offer.priceNow(), offer.endTime < 0 ? "" : "!");
        return rows;
    };
    // An empty date means no end and the full price, a past one removes the row, and a future one
    // gives the price of 60 and an end, marked by "!". A garbled date counts as none in tab 0, but
    // removes the row in tabs 1 and 2. Tab 3 appears in neither list.
    EXPECT_EQ(told(false), "0:100 2:60! 3:100 ");
    EXPECT_EQ(told(true), "10:100 12:60! 20:100 22:60! ");
    // The client doesn't know the items of these offers, but must show how long the sale lasts.
    PLAY("tap button_shop; tap \"Goods\"; until member tablelist[1].days");

    // Row 2 is the future offer of tab 0. It now ends in 90 hours, or 3.75 days, so a countdown
    // replaces the days. Changing tabs there and back makes the list show it.
    table.mutable_storeitems(2)->set_buyendtime(dateOf(game->GetTime() + 90 * 3600));
    PLAY("tap \"Gifts\"; tap \"Goods\"; until member tablelist[1].countdown; until gone tablelist[1].days");
}

TEST_F(Shops, QuantitiesStepToTensWithinTheLimit)
{
    using Steps = std::vector<std::pair<const char*, int>>;
    auto step = [&](int storeId, const Steps& steps) {
        openPopupFor(storeId);
        for (auto [button, count] : steps)
            PLAY("tap %s; expect count %d", button, count);
        game->ClosePopup();
    };
    // From 1, a big step up goes to 10 rather than 11, then to 20, and stops at the limit of 25. A
    // big step down leads from 25 to 10 and from 11 to 1, and the count doesn't fall below 1.
    step(kRolls,
        { { "reduce", 1 }, { "addplus", 10 }, { "addplus", 20 }, { "addplus", 25 }, { "add", 25 }, { "reduceplus", 10 },
            { "add", 11 }, { "reduceplus", 1 } });
    step(kApples,
        { { "add", 2 }, { "addplus", 10 }, { "reduce", 9 }, { "addplus", 10 }, { "addplus", 20 }, { "addplus", 30 } });
    shop->parseStoreItemData_dynamic({}); // everything is sold out
    step(kApples, { { "add", 1 }, { "addplus", 1 } });
}

TEST_F(Shops, ThePopupBuysWhatItShowsAndLeavesTheDrawTabAlone)
{
    auto apples = [] { return InventoryManager::Instance()->getItemTotalOverlap(4431001); };
    const int before = apples();
    PLAY("tap button_shop");
    openPopupFor(kApples);
    // The selection changes while the popup is open. It must still buy the apples that it shows.
    shop->setSelectedStoreItem(kTickets);
    PLAY("tap button; until view CardDraw; expect own_gold 1190; not until member tablelist");
    EXPECT_EQ(apples(), before + 1);

    openPopupFor(77);
    PLAY("until member empty; tap closebtn; until view CardDraw");
}

TEST_F(Shops, ASaleMayEndWhileThePlayerCounts)
{
    auto* row = const_cast<store::storeiteminfo*>(shop->getStorItemInfoByID(kRolls));
    row->set_price(100);
    row->set_price2(60);
    row->set_price2endtime("209901010000");
    openPopupFor(kRolls);
    PLAY("tap add; expect cost 120");
    // The open popup reads the same row, so the price for two goes from 2 × 60 to 2 × 100 while
    // the count stays.
    row->set_price2endtime("202001010000");
    PLAY("expect cost 200; expect count 2");
}

TEST_F(Shops, AQuickAnswerDoesNotLetASecondTapPayAgain)
{
    PLAY("server give \"Shop Bell\" -3; goto MysticShop; doubletap btn2.button 0.33; until idle; wait 1");
    EXPECT_EQ(Character::Instance()->getGold(), 1190);
    openPopupFor(kApples); // unlike the previous screen, this popup stays open after a purchase
    // From 1190 to 1180 is one payment of 10; a second one would leave 1170.
    PLAY("doubletap button 0.33; until idle; wait 1");
    EXPECT_EQ(Character::Instance()->getGold(), 1180);
}

TEST_F(Shops, TheRememberedTabIsFollowed)
{
    shop->showDrawCardView(9);
    PLAY("until member giftlist; open Recharge");
    shop->showDrawCardView(0); // the store is already open
    PLAY("until member btn_draw_01");
}

TEST_F(Shops, ThePageOfAShrunkenStockIsOneThatIsLeft)
{
    auto stockOf = [&](int count) {
        CProto::ZQCMD_CSC_MYSTIC_ITEMSSC stock;
        // The value 500 + i marks each item on the screen: 508 is the last of nine goods and
        // stands on the first page, while 500 is reached after two turns.
        for (uint32_t i = 0; int(i) < count; ++i) // goods and currencies with unknown ids
            stock.items.push_back({ 1, i, 0, 77, 1, 9, 500 + i, 1, i });
        shop->parseMysticItemData_dynamic(stock);
    };
    PLAY("goto MysticShop");
    stockOf(9);
    PLAY("until text 508; tap rightbtn; wait 0.5; tap rightbtn; until text 500; wait 0.5");
    // The last page of nine goods is open when only five are left. The screen must move to the
    // page that is now last, which has a way back but none onward.
    stockOf(5);
    PLAY("until text 500; until member leftbtn; until gone rightbtn; until gone costicon");
    stockOf(0);
    PLAY("until member empty; until gone leftbtn");
}

}
