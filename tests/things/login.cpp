#include "Model/inventory.pb.h"
#include "Model/mysticdynamic.pb.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/MixManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/RewardMessages.h"
#include "standin/servers.h"
#include "tests/support/play.h"

namespace {

class ThingsOnTheRoad : public TitleTest {
protected:
    // Waits until the bag contains exactly `count` of the item. Returns false if that doesn't happen within a minute.
    bool untilBagHas(int item, int count)
    {
        // The change arrives in a message some time after the command, so the count has to be
        // polled.
        return until([&] { return bag->getItemTotalOverlap(item) == count; });
    }

    InventoryManager* bag = InventoryManager::Instance();
    GiftManager* gifts = GiftManager::Instance();
    ShopManager* shop = ShopManager::Instance();
};

TEST_F(ThingsOnTheRoad, EachAccountHasItsOwn)
{
    constexpr int kLostHat = 1000111, kFirstVipHamper = 20001;
    auto* mix = MixManager::Instance();
    PLAY("login");
    bag->sortItemBySortID();
    // Sorting leaves out items that have no table row. Equal counts therefore mean that none was
    // left out.
    EXPECT_EQ(bag->getsortItemCount(), bag->getItemCount()) << "the tables know them all";
    EXPECT_GT(bag->getItemCount(), 40);
    EXPECT_GT(bag->getEquipCount(), bag->sortSoldEquips().size());
    EXPECT_TRUE(bag->isEquipLost(kLostHat));
    EXPECT_TRUE(mix->canSuipianMix(4420240));
    for (int i = 0; i < 4; ++i)
        EXPECT_TRUE(gifts->isHasCommonGift_subMenu(gifts->getCommonGiftMenuTypeByIndex(i))) << i;
    EXPECT_EQ(gifts->getMonthCardDaysLeft(), 12);
    EXPECT_EQ(shop->limitToday(1000), -1);
    EXPECT_EQ(shop->limitToday(kFirstVipHamper), 0);
    EXPECT_EQ(shop->getMysticList().item_data_size(), 8);
    EXPECT_GT(shop->getMysticRefreshSeconds(), 0);
    EXPECT_EQ(shop->getPurchaseList(true).size(), 6u);
    // These two calls leave a pile list and a selected store item behind, so that the second login
    // has something to clear.
    mix->updateSuipianListByTag(4);
    shop->setSelectedStoreItem(1000);

    PLAY("logout");
    // Joined with "or", so each of the three must be false. The days left must be negative again,
    // since 0 would still count as a card.
    EXPECT_FALSE(gifts->isHasCommonGift_main() || gifts->isShowChong() || gifts->getMonthCardDaysLeft() >= 0);
    // An empty answer means that the server has carried out the order.
    ASSERT_EQ(servers().order("newcomer"), "");
    PLAY("login");
    EXPECT_EQ(std::pair(bag->getItemCount(), bag->getEquipCount()), std::pair(1, 1));
    EXPECT_FALSE(bag->isEquipLost(kLostHat));
    // The pile list made for the first account must be gone, although nothing has asked for a new
    // one.
    EXPECT_EQ(mix->getEquipSuipianSourceCnt(), 0);
    EXPECT_FALSE(gifts->isCommonGiftSubMenuShown(CProto::USER_REWARD_TYPE::limitedLogin));
    // The first account had 0 of this hamper left today. The new one still has its own 1.
    EXPECT_EQ(shop->limitToday(kFirstVipHamper), 1);
    EXPECT_EQ(shop->getSelectedStoreItem(), -1);
}

TEST_F(ThingsOnTheRoad, WhatIsGivenAndPaidReachesTheBag)
{
    constexpr int kChest = 4430011, kSwitch = 1000010;
    PLAY("login");
    // Taken before anything is given, because the checks below compare against it.
    int grids = bag->getItemCount();
    PLAY("server give \"Wooden Chest\" 1000");
    // The account starts with 14 chests. 1014 fill one stack of 999 and a second one of 15, so
    // exactly one grid is added.
    ASSERT_TRUE(untilBagHas(kChest, 1014));
    EXPECT_EQ(bag->getItemCount(), grids + 1) << "a stack holds 999";
    EXPECT_TRUE(NoticeManager::Instance()->getNoticeByType(kNewItem));
    PLAY("server give \"Wooden Chest\" -1014");
    ASSERT_TRUE(untilBagHas(kChest, 0));
    // Both stacks are gone, including the one that was there at the start.
    EXPECT_EQ(bag->getItemCount(), grids - 1);

    PLAY("server give \"Willow Switch\" 300"); // more than fit into one message
    // Two switches were there before, and the 300 must all arrive, whichever message they come in.
    EXPECT_TRUE(until([&] { return bag->getDynamicEquipTotalOverlap(kSwitch) == 302; }));
    PLAY("server give \"Willow Switch\" -302");
    EXPECT_TRUE(until([&] { return bag->isEquipLost(kSwitch); }));
    EXPECT_FALSE(bag->getEquipDynamicDataById(kSwitch));
    // The server answers with a text when it refuses, and here it must not take away what is worn.
    EXPECT_NE(servers().order("give 1000050 -1"), "") << "it's worn";
}

}
