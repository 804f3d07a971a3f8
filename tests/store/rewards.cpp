/*
 * Checks how reward rows look and how the gift list behaves while replies arrive. Single rows are
 * given directly to a cell that hangs on the open view, so their data needs no server. The list
 * itself is opened with PLAY, and pushes or hand-made replies then change GiftManager's state
 * beneath it.
 */
#include "Framework/CGame.h"
#include "Framework/ZQView.h"
#include "GameUI/gift/GiftEventCell.h"
#include "ModelManager/Character.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/RewardMessages.h"
#include "tests/support/play.h"

using enum CProto::USER_REWARD_TYPE;

namespace {

class RewardLists : public PlayTest {
protected:
    void showRow(const ZQRewardItemInfo& row)
    {
        // The cell is made once, under the view that is on top at that time, and then reused. So a
        // later row also shows whether the parts of the previous one are cleared. The accessor
        // cell() may be used only after this.
        if (!m_cell)
            game->TopView()->addChild(m_cell = engine::make<GiftEventCell>());
        m_cell->setPosition(20, 400);
        m_cell->setEventInfo(row, [] {});
    }
    GiftEventCell& cell() const { return *m_cell; }

private:
    GiftEventCell* m_cell = nullptr;
};

TEST_F(RewardLists, ARowTellsWhatVipsAndMembersGetOnTop)
{
    const ZQRewardData silver { .kind = kRewardSilver, .count = 500, .vipLevel = 3, .vipMultiplier = 2 };
    PLAY("open GiftPreview");
    showRow({ .type = login, .rewards = { silver } });
    EXPECT_EQ(textOf("vip"), "VIP 3 ×2");
    showRow({ .type = levelUp, .rewards = { silver } });
    EXPECT_FALSE(shown("vip") || shown("giftbtn"));

    auto* player = Character::Instance();
    player->setHuiyuan(true);
    // Being a super member counts only together with flag 8: the first case lacks the flag and
    // gets just the VIP bonus. A multiplier of 2 reads as +100%, because the plain amount is not
    // part of the bonus.
    for (auto [badge, isSuper, tip] : { std::tuple { false, true, "VIP 3: +100% silver" },
             { true, false, "VIP 3: +100% silver; Member: +100% silver" },
             { true, true, "VIP 3: +100% silver; Super member: +200% silver" } }) {
        player->setHuiyuanShowFlag(8, badge);
        player->setSuperHuiyuan(isSuper);
        showRow({ .type = loginSeries, .rewards = { silver } });
        EXPECT_EQ(textOf("silverPlusTip"), tip);
        EXPECT_FALSE(shown("vip"));
    }
}

TEST_F(RewardLists, ARewardThatTheTablesLackKeepsItsPlace)
{
    showRow({ .type = login, .rewards = { { .id = 4999000, .kind = kRewardItem, .count = 1 } } });
    // An id without a table entry must still put something into the first item node, or the reward
    // would vanish from its row.
    EXPECT_TRUE(engine::as<ZQCCBNode>(cell().getLastChild())->member("itemnode1")->getLastChild());
}

TEST_F(RewardLists, AListOpensAtWhatIsUnclaimedAndThenKeepsItsPlace)
{
    PLAY("goto Rewards");
    auto offset = [&] { return engine::as<engine::TableView>(shown("thetable"))->getContentOffset().y; };
    // Rows 27 to 59 are 33 rows, so the offset is 606 less 33 row heights, which leaves 27 rows
    // scrolled out above. Claiming a gift must not move it.
    const float atLevel28 = 606 - (60 - 27) * GiftEventCell::kSize.height;
    EXPECT_EQ(offset(), atLevel28);
    PLAY("tap 558,606; until text \"Silver + 14000\"; until idle");
    EXPECT_EQ(offset(), atLevel28);
}

TEST_F(RewardLists, TheWindowAboveLeavesTheScreenItsMenuAndItsClaims)
{
    // The rewards are pushed while LoginGift lies on top. After it closes, the screen beneath must
    // still have its own menu selected.
    PLAY("goto Rewards; open LoginGift; server push rewards; tap closebtn; until text \"Every level has its gift.\"");
    auto* gifts = GiftManager::Instance();
    EXPECT_EQ(gifts->getCurrentMenuType(), levelUp);

    // Claims a reward. The server ignores the request, and the test provides the reply instead.
    PLAY("server ignore GET_REWARD; tap thetable[26].giftbtn");
    CProto::ZQCMD_GET_REWARDSC claimed;
    claimed.result = 1;
    gifts->parseFetchData_dynamic(claimed);
    EXPECT_FALSE(engine::as<engine::Control>(shown("thetable[26].giftbtn"))->isEnabled());
}

TEST_F(RewardLists, ANewLevelBringsItsGiftAndNoMenuNoRows)
{
    // Without menus the screen must show its empty notice, and a menu pushed later must bring the
    // rows back without the screen being opened again.
    PLAY("goto Rewards; server push rewards menus=0; until member empty");
    PLAY("server push rewards menus=1; until gone empty");
    PLAY("server give experience 90000; until idle");
    EXPECT_EQ(GiftManager::Instance()->getShownRows(levelUp).at(29).state, ZQRewardItemInfo::kClaimable);
}

}
