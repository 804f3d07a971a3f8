/*
 * Plays popups as the player meets them: a script or join() opens one, touches and the back key
 * close it, and the checks look at what remains. JoiningTest observes the general's card itself
 * and opens the next card from that callback. VipTest edits a privilege in the VIP manager, on
 * which the local tip is based, and reads the pictures and numbers in the dialog.
 */
#include "Battle/GainGeneralPopup.h"
#include "engine/input/input.h"
#include "engine/ui/table_view.h"
#include "Framework/Screen.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/VipBuyTipDlg.h"
#include "Model/vip.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/RewardMessages.h"
#include "tests/common/shared.h"
#include "tests/shell/game.h"

using namespace engine;

namespace {

// Opens the card of general 3 when the player closes the card of general 1. The game does the same after a battle that
// brings several new generals.
class JoiningTest : public SharedTest, public MGainGeneralObserver {
protected:
    void join(int value)
    {
        // ShowPopup() isn't told which general to show, so the id must be in the manager before it
        // runs. If no card opens, there is nothing to observe.
        GeneralManager::Instance()->SetGainGeneralID(value);
        if (auto* popup = as<GainGeneralPopup>(game->ShowPopup(kGainGeneralView)))
            popup->setObserver(this);
    }
    void OnCloseGainGeneralPopup(unsigned value) override
    {
        closed.push_back(value);
        if (value == 1)
            join(3);
    }
    void touch()
    {
        Input::tap(game->GetViewByID(kHomeView));
        step();
    }

    std::vector<unsigned> closed;
};

class VipTest : public SharedTest {
protected:
    static constexpr int kDates = 16;
    ZQCCBNode& dialog() { return *as<VipBuyTipDlg>(game->GetViewByID(kVipDialogView))->scene(); }
    // The first number belongs to level 1, not to level 0.
    void grantDates(std::initializer_list<int> byLevel)
    {
        auto& privilege = const_cast<vip::vip_add_info&>(*VipManager::Instance()->getvipAddInfoByID(kDates));
        privilege.clear_vip();
        for (int more : byLevel)
            privilege.add_vip()->set_content(more);
    }
};

}

TEST_F(JoiningTest, ACardStaysAMomentAndThenTellsOnce)
{
    join(1);
    // After 10 steps of 0.1 seconds it's too early, so the touch and the back key do nothing.
    // After 6 more, at 1.6 seconds, a touch closes the card. The second touch meets the card of
    // general 3, whose time has just begun.
    step(0.1, 10);
    touch();
    PLAY("back");
    EXPECT_TRUE(closed.empty());
    step(0.1, 6);
    touch();
    touch();
    EXPECT_EQ(closed, std::vector { 1u }) << "the next card has its own time";

    PLAY("until text \"Poppy joins you!\"; wait 1.6; back; until view Home");
    EXPECT_EQ(closed, (std::vector { 1u, 3u })) << "the back key doesn't leave the battle waiting";

    join(4);
    EXPECT_EQ(game->GetViewByID(kGainGeneralView), nullptr);
}

TEST_F(JoiningTest, OnlyTheFirstGeneralsCardMovesTheGuideOn)
{
    auto* guide = GuideManager::Instance();
    guide->getGuideData(kFirstFightGuide);
    guide->showGuide(kFirstFightGuide, 2);
    PLAY("until text \"Aster joins you!\"");
    game->ClosePopups();
    // Both cards stay open long enough for the touch to close them. After the one for 2 no guide
    // shows, and after the one for 0 it does.
    for (int value : { 2, 0 }) {
        join(value);
        step(0.1, 17);
        touch();
        EXPECT_EQ(guide->isGuideShow(), value == 0) << value;
    }
}

TEST_F(VipTest, MissingNumbersAreZeroAndTheLevelAfterOnesOwn)
{
    // This dialog takes its count and its limit from the second and third value. With 50,3 there
    // is no third, hence 3/0. The next dialog takes the first and second, hence 1/2.
    PLAY("server push dialog style=0 reason=4 values=50,3; expect used_time \"Dates today: 3/0\"");
    EXPECT_TRUE(showsPicture(dialog(), "vip_cur", vipFrame(2)));
    EXPECT_TRUE(showsPicture(dialog(), "vip_next", vipFrame(3)));
    PLAY("tap btn_close; server push dialog style=1 reason=5 values=1,2,999,4,5,6,7; "
         "expect used_time \"Buy today: 1/2\"");
    PLAY("tap btn_close; server push dialog style=3; until view VipDialog; back; until view Home");
}

TEST_F(VipTest, EitherButtonRunsItsCommand)
{
    ViewRegistry::add(kRechargeView, TestView::create);
    // The message is sent again for each button, as a tap closes the dialog. btn_ok and the button
    // with the text Cancel just lead home, while btn_cancle runs the command 1,0,0, which opens
    // the recharge view.
    PLAY("server push dialog style=0 cancel=1,0,0; tap btn_ok; until view Home");
    PLAY("server push dialog style=0 cancel=1,0,0; tap \"Cancel\"; until view Home");
    PLAY("server push dialog style=0 cancel=1,0,0; tap btn_cancle; until view Recharge");
    EXPECT_EQ(game->GetViewByID(kVipDialogView), nullptr);
}

TEST_F(VipTest, TheLocalTipNamesTheFirstLevelThatHelps)
{
    grantDates({ 1, 1, 1, 3, 4, 9 });
    EXPECT_FALSE(VipBuyTipDlg::showLocalVipBuyTip({ 5, 5, kDates })) << "level 2 allows one more";
    EXPECT_FALSE(VipBuyTipDlg::showLocalVipBuyTip({ 99, 5, 777 }));
    EXPECT_EQ(game->GetViewByID(kVipDialogView), nullptr);

    // The basic limit is 5. At level 0 it's used up, and level 1 adds 1, which makes 6. Level 2
    // has 6 as well, and level 3 adds no more than that, so the tip names level 4 with 5 + 3 = 8.
    // The last row expects level 6 beside a limit that stays at 9.
    for (auto [level, limit, next, nextLimit] : { std::tuple { 0, 5, 1, 6 }, { 2, 6, 4, 8 }, { 5, 9, 6, 9 } }) {
        Character::Instance()->setVipLevel(level);
        ASSERT_TRUE(VipBuyTipDlg::showLocalVipBuyTip({ limit, 5, kDates })) << level;
        EXPECT_TRUE(showsPicture(dialog(), "vip_next", vipFrame(next))) << level;
        PLAY("expect used_time \"Dates today: %d/%d\"; expect time_vip_next \"%d a day\"", limit, limit, nextLimit);
        PLAY("expect content \"Dates are used up for today.\"; tap btn_cancle");
    }
}

TEST_F(VipTest, TheFirstLevelShowsTheGiftsOfARechargeActivity)
{
    // The dialog is looked up anew each time, because it's closed and opened again between the two
    // counts.
    auto gifts = [&] { return dialog().member<TableView>("droplist")->getUsedCells().size(); };
    PLAY("server push dialog style=2; until text Cormac");
    EXPECT_EQ(gifts(), 4u);

    PLAY("tap btn_close; server push player viplevel=0");
    ASSERT_EQ(GiftManager::Instance()->getCurChargeActivityType(), CProto::USER_REWARD_TYPE::secondCharge);
    PLAY("server push dialog style=2; until text Aster");
    EXPECT_EQ(gifts(), 3u) << "its gold isn't among them";
}

TEST_F(SharedTest, OfTwoBannersTheOneInFrontHidesTheOther)
{
    PLAY("open %d; open %d; wait 0.3", kSettingsView, kFeedbackView);
    // The banners hang in different views, so their positions are compared on the screen.
    auto banner = [&](unsigned view) { return as<Screen>(game->GetViewByID(view))->node("banner").toWorldSpaceAR({}); };
    EXPECT_EQ(banner(kFeedbackView), banner(kSettingsView));
}
