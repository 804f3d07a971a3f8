/*
 * Feeds replies of the game server to the managers for gifts, shops and purchases, then checks
 * what they keep, whom they tell and what they request. Replies enter through tell(), and requests
 * are picked up with sent(). Listener gathers the delegates' calls as text, so one comparison
 * checks their order and arguments.
 */
#include "engine/file/files.h"
#include "Model/mysticdynamic.pb.h"
#include "Model/reward.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/StoreMessages.h"
#include "tests/things/things.h"

using namespace CProto;

namespace {

using Menu = USER_REWARD_TYPE;

struct Listener : GiftDelegate, ShopDelegate, MysticShopDelegate, PurchaseDelegate {
    void onFetchResult(int result) override { heard += engine::format("claim %d, ", result); }
    void onBuyResult(int result) override { heard += engine::format("buy %d, ", result); }
    void onMysticRefresh() override { heard += "stock, "; }
    void onMysticBuyResult(int result) override { heard += engine::format("mystic %d, ", result); }
    void onPurchaseResult() override { heard += "products, "; }
    std::string heard;
};

class RewardTest : public ThingTest {
protected:
    // Returns the index of each row, followed by a character that stands for the row's state.
    std::string rows(Menu menu) const
    {
        std::string all;
        // The state is an index into three characters, so it must lie between 0 and 2. Row 9 in
        // state 1 becomes "9!".
        for (auto& row : gifts->getShownRows(menu))
            all += std::to_string(row.index) + "-!x"[row.state];
        return all;
    }
    // Plays one claim from request to answer. The reply gets only a result, so the manager must
    // know from its own request which row to mark.
    void claim(Menu menu, int index, int result)
    {
        gifts->requestFetch(menu, index);
        auto request = sent<ZQCMD_GET_REWARDCS>().second;
        EXPECT_EQ(std::pair(request.type, int(request.entry)), std::pair(menu, index));
        packets->ClearCache();
        ZQCMD_GET_REWARDSC reply;
        reply.result = result;
        tell(std::move(reply));
    }

    GiftManager* gifts = GiftManager::Instance();
};

TEST_F(RewardTest, RowsJoinTheTableWithTheServersBits)
{
    reward::rewardlist table;
    table.set_version(1);
    // The list keeps the default id 0, to which most steps below refer.
    auto* awards = table.add_rewarditemlist();
    awards->add_award();
    awards->add_award()->set_type(kRewardGold);
    // Each step covers ten levels. Day 2 exists for levels 11 to 20 and for 1 to 10, and only the
    // one for the player's level may show. Award list 404 doesn't exist, so the menu stops before
    // day 18, and day 19 is dropped too.
    for (auto [day, fromLevel, list] : { std::tuple { 0, 1, 0 }, { 1, 1, 0 }, { 2, 11, 0 }, { 2, 1, 0 }, { 3, 1, 0 },
             { 9, 1, 0 }, { 17, 1, 0 }, { 18, 1, 404 }, { 19, 1, 0 } }) {
        auto* step = table.add_rewardloginlist();
        step->set_activity_id(1);
        step->set_days(day);
        step->set_level_limit_down(fromLevel);
        step->set_level_limit_up(fromLevel + 9);
        step->set_awardlist_id(list);
    }
    // Both activities have id 1. The menu's title comes from the first of them, the lookup by id
    // finds the last.
    for (auto* title : { "first", "last" }) {
        table.add_rewardactivitylist()->set_id(1);
        table.mutable_rewardactivitylist()->rbegin()->set_des1(title);
    }
    download("reward.proto.dat", table);
    logIn();

    // The lowest bit of the first byte is day 1. Day 2 is earned and unclaimed, hence '!'. Day 3
    // is claimed without being earned and still counts as taken. Day 9 is the lowest bit of the
    // second byte. Day 17 lies beyond the bytes sent, so it stays closed.
    tell(rewardSync(0, { .earned = { 0b011, 1 }, .claimed = { 0b101 } }));
    EXPECT_EQ(rows(Menu::login), "0-1x2!3x9!17-") << "missing awards end the menu";
    EXPECT_EQ(gifts->getShownRows(Menu::login)[0].rewards.size(), 0u);
    EXPECT_EQ(gifts->getShownRows(Menu::login)[1].rewards.size(), 1u);
    EXPECT_EQ(gifts->getTexts(Menu::login).title, "first");
    EXPECT_EQ(gifts->getRewardActivityDecsById(1)->des1(), "last");
    EXPECT_FALSE(gifts->getGiftMenuTitle(Menu::loginSeries));

    Listener screen;
    gifts->setGiftDelegate(&screen);
    // The result -2 leaves row 9 open, while 1 marks row 2 as taken. The table has no row for
    // secondCharge, but the delegate hears that result too.
    claim(Menu::login, 9, -2);
    claim(Menu::login, 2, 1);
    claim(Menu::secondCharge, 0, 1);
    EXPECT_EQ(rows(Menu::login), "0-1x2x3x9!17-");
    EXPECT_EQ(screen.heard, "claim -2, claim 1, claim 1, ");
    EXPECT_TRUE(gifts->isHasCommonGift_main());
    claim(Menu::login, 9, 1);
    EXPECT_FALSE(gifts->isHasCommonGift_main());
    // Only the step for levels 11 to 20 fits now. It's a row of its own, still open although day 2
    // was claimed at the lower level.
    Character::Instance()->setLevel(11);
    EXPECT_EQ(rows(Menu::login), "2!");
}

TEST_F(RewardTest, TheServerOffersMenusAndTakesThemAway)
{
    // Bits 0, 1 and 3 offer the three menus; bit 7 adds none to the list. The loop also asks for
    // index 3, one past the end, which falls back to login.
    tell(rewardSync(0b1000'1011));
    std::vector<Menu> menus;
    for (int i = 0; i <= gifts->getCommonGiftTypeCount(); ++i)
        menus.push_back(gifts->getCommonGiftMenuTypeByIndex(i));
    EXPECT_EQ(menus, (std::vector { Menu::login, Menu::levelUp, Menu::loginSeries, Menu::login }));

    // Without a list of menus, the message changes rows but not the offer. Bit 1 of the earned
    // byte opens row 2.
    auto rowsOnly = rewardSync(0, { .earned = { 0b10 } });
    rowsOnly.menus_on.clear();
    rowsOnly.present = { 0b1000 };
    tell(std::move(rowsOnly));
    EXPECT_TRUE(gifts->isCommonGiftSubMenuShown(Menu::loginSeries));
    EXPECT_EQ(rows(Menu::loginSeries), "1-2!3-4-5-6-7-");
    EXPECT_FALSE(gifts->isHasCommonGift_subMenu(Menu::levelUp));

    for (auto [current, after] : { std::pair { Menu::login, Menu::none }, { Menu::loginSeries, Menu::loginSeries } }) {
        gifts->setCurrentMenuType(current);
        tell(rewardSync(0));
        EXPECT_EQ(gifts->getCurrentMenuType(), after);
    }
    EXPECT_FALSE(gifts->isCommonGiftBtnShown());
}

TEST_F(RewardTest, RechargeActivities)
{
    // A first charge takes precedence, as in { 1, 3 }. An activity can be current without being
    // shown, as { 0, 3 } proves. The manager is the same in each round, so the last one must also
    // undo the type set before it.
    for (auto [first, second, shown, type] : { std::tuple { 0, 0, false, Menu::none },
             { 1, 3, true, Menu::firstCharge }, { 0, 0x102, true, Menu::secondCharge },
             { 0, 3, false, Menu::secondCharge }, { 0, 0x100, false, Menu::none } }) {
        auto message = rewardSync(0);
        message.first_charge = first;
        message.second_charge = second;
        tell(std::move(message));
        EXPECT_EQ(std::pair(gifts->isShowChong(), gifts->getCurChargeActivityType()), std::pair(shown, type)) << second;
    }
}

TEST_F(RewardTest, AScreenGivesUpOnlyItsOwnPlace)
{
    Listener below, above;
    gifts->setGiftDelegate(&below);
    gifts->setGiftDelegate(&above);
    // The place now belongs to the other listener, so this call must change nothing. Otherwise a
    // screen that closes late would silence its successor.
    gifts->clearGiftDelegate(&below);
    tell(ZQCMD_GET_REWARDSC());
    gifts->clearGiftDelegate(&above);
    tell(ZQCMD_GET_REWARDSC());
    EXPECT_EQ(below.heard + above.heard, "claim 0, ");
}

TEST_F(ThingTest, TheShopsKeepWhatComesAndTellWhoeverListens)
{
    auto* shop = ShopManager::Instance();
    auto hearAll = [&] {
        // The first of two entries for 1001 wins, so its limit is 3. An item that isn't listed,
        // such as 1002, has the limit 0.
        tell<ZQCMD_SC_STORE_ITEMS_SYNCSC>([](auto& m) { m.items = { { 1000, -1 }, { 1001, 3 }, { 1001, 4 } }; });
        // The type arrives as a signed byte and is kept unsigned: -56 becomes 256 - 56 = 200.
        tell<ZQCMD_CSC_MYSTIC_ITEMSSC>([](auto& m) { m.items = { { .type = -56, .gridid = 6 } }; });
        // The unknown product 404 is skipped, whereas product 3 is listed twice because it was
        // sent twice.
        tell<ZQCMD_SC_CHARAGE_ITEM_LISTSC>([](auto& m) { m.items = { { 3, 0, 2, 50 }, { 404 }, { 1 }, { 3 } }; });
        tell<ZQCMD_CSC_BUYSC>([](auto& m) { m.result = 5; });
        tell(ZQCMD_CSC_MYSTIC_BUYSC());
    };
    {
        Listener screen;
        shop->setShopDelegate(&screen);
        shop->setMysticDelegate(&screen);
        shop->setPurchaseDelegate(&screen);
        hearAll();
        EXPECT_EQ(screen.heard, "stock, products, buy 5, mystic 0, ");
    }
    // The listener no longer exists, but the messages must still be handled. Each list replaces
    // the one before, so there's still one mystic item and not two.
    hearAll();
    EXPECT_EQ((Ids { shop->limitToday(1000), shop->limitToday(1001), shop->limitToday(1002) }), (Ids { -1, 3, 0 }));
    ASSERT_EQ(shop->getMysticList().item_data_size(), 1);
    EXPECT_EQ(shop->getMysticList().item_data(0).type(), 200);
    EXPECT_EQ(shop->getMysticRefreshSeconds(), 0);
    std::string products;
    for (auto& product : shop->getPurchaseList(true))
        products += engine::format("%s %d %d, ", product.commodityId, product.commodityType, int(product.onOffer));
    EXPECT_EQ(products, "lamp.gold300 0 1, lamp.card30 4 0, lamp.gold300 0 0, ");
    EXPECT_TRUE(shop->getPurchaseList(false).empty());
}

TEST_F(ThingTest, APurchaseHasAtMost64Lines)
{
    ShopManager::Instance()->requestBuy(std::vector<stStoreBuyItem>(70));
    EXPECT_EQ(sent<ZQCMD_CSC_BUYCS>().second.items.size(), 64);
    packets->ClearCache();
    // The limit of 64 holds only for the ordinary shop; this request keeps its 70 lines.
    ShopManager::Instance()->requestMysticBuy(std::vector<stMysticStoreItem>(70));
    EXPECT_EQ(sent<ZQCMD_CSC_MYSTIC_BUYCS>().second.items.size(), 70);
}

TEST_F(ThingTest, ADeliveredPurchaseNeedsItsReceiptNoMore)
{
    UserManager::Instance()->setGuid(42);
    auto receipt = ModelParseUtil::get_file_write_path_root("42.receipt");
    // Without the file, the check that it's gone would pass for the wrong reason. The second reply
    // then finds nothing to delete, which must do no harm.
    ASSERT_TRUE(engine::Files::writeFile(receipt, "paid"));
    tell(ZQCMD_CS_PAYIOSSC());
    EXPECT_FALSE(std::filesystem::exists(receipt));
    tell(ZQCMD_CS_PAYIOSSC());
}

}
