// The battle's user interface: HUD, speed order and dropped rewards. No battle is running.
#include "Battle/BattleMovie.h"
#include "Battle/render/battle_ui/BattleDrop.h"
#include "Battle/render/battle_ui/BattleHead.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "engine/base/random.h"
#include "engine/draw/progress_timer.h"
#include "engine/draw/sprite.h"
#include "engine/file/files.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "network/protocol/SharedRecords.h"
#include "tests/support/play.h"

#include <climits>

using namespace engine;

namespace {

// Drives the battle's HUD without a battle. open() builds a new BattleUI for a player of the given
// level and VIP rank, the tests feed it through the BattleUIManager singleton or by tapping its
// buttons, and then they read texts, portraits and bars from the scene. The manager, the stored
// speed and the scheduler outlive a test, so the constructor, the destructor and close() bring
// them back to a known state.
class HudTest : public PlayTest {
protected:
    HudTest() { BattleUIManager::Destroy(); }
    ~HudTest() override
    {
        close();
        Settings::setFloat("PlaySpeed", 1.2f);
    }

    void open(int level = 40, int vip = 0)
    {
        close();
        BattleMovie::Instance()->setCachePveCharacterLevel(-1);
        Character::Instance()->setLevel(level);
        Character::Instance()->setVipLevel(vip);
        hud = BattleUI::create();
        Director::get().getRunningScene()->addChild(hud, 50);
        step();
    }
    void close()
    {
        if (!hud)
            return;
        hud->destroyRes();
        hud->removeFromParent();
        hud = nullptr;
        // The HUD sets the scheduler's speed for everything that runs, so this has to be undone
        // when the HUD goes.
        Scheduler::get().setTimeScale(1);
    }
    // Each step is 0.02 seconds of game time, which is less real time at a higher play speed.
    // wait(0.3) makes 15 steps, and the added 0.5 rounds an inexact quotient.
    void wait(double gameSeconds) { step(0.02 / hud->getPlaySpeed(), int(gameSeconds / 0.02 + 0.5)); }

    static BattleUIManager& state() { return *BattleUIManager::Instance(); }
    static std::vector<int> column() // the slots of the visible portraits, from top to bottom
    {
        std::map<float, int, std::greater<>> byHeight;
        std::function<void(Node&)> search = [&](Node& node) {
            if (auto* head = as<BattleHead>(&node))
                byHeight[head->getPositionY()] = head->getSlot();
            for (auto& child : node.getChildren())
                search(*child);
        };
        search(*Director::get().getRunningScene());
        std::vector<int> slots;
        for (auto [y, slot] : byHeight)
            slots.push_back(slot);
        return slots;
    }

    Ref<BattleUI> hud;
};

TEST_F(HudTest, ItStartsAtTheStoredSpeedOnlyIfThePlayerMayHaveThat)
{
    // Double speed needs level 3, triple speed level 30 or VIP 3. A stored speed that is not open
    // to the player, or that does not exist, such as 0 or 50, becomes 1.2, and the setting is
    // overwritten with it.
    const struct {
        float stored;
        int level, vip;
        float speed;
    } kCases[] = { { 2, 3, 0, 2 }, { 2, 2, 0, 1.2f }, { 3, 29, 2, 1.2f }, { 3, 30, 0, 3 }, { 3, 5, 3, 3 },
        { 0, 40, 0, 1.2f }, { 50, 40, 0, 1.2f } };
    for (auto [stored, level, vip, speed] : kCases) {
        Settings::setFloat("PlaySpeed", stored);
        open(level, vip);
        EXPECT_EQ(std::tuple(hud->getPlaySpeed(), Scheduler::get().getTimeScale(), Settings::getFloat("PlaySpeed")),
            std::tuple(speed, speed, speed))
            << stored << " at level " << level;
    }
}

TEST_F(HudTest, TheSpeedButtonCyclesThroughWhatIsOpenAndSaysWhatIsNot)
{
    open(30);
    PLAY("tap speedUpBtn; expect speedUpFont x2; tap speedUpBtn; expect speedUpFont x3");
    EXPECT_EQ(Scheduler::get().getTimeScale(), 3);
    PLAY("tap speedUpBtn; expect speedUpFont x1");
    open(29);
    PLAY("tap speedUpBtn; tap speedUpBtn; expect speedUpFont x1");
    EXPECT_EQ(textOf("tipString"), "Triple speed opens at level 30 or VIP 3.");
    // If this tip stayed open, the last check could find it instead of a new one.
    ZQTipManager::Instance()->CloseCenterTip();
    open(2);
    PLAY("tap speedUpBtn; expect speedUpFont x1");
    EXPECT_TRUE(shown("tipString"));
}

TEST_F(HudTest, SkippingOpensAfterTheSameRealTimeAtAnySpeed)
{
    for (auto [speed, allowed] : { std::pair { 1.2f, true }, { 3, true }, { 2, false } }) {
        Settings::setFloat("PlaySpeed", speed);
        open();
        hud->playStarter();
        hud->SetSkipButton(allowed);
        auto* button = as<Button>(shown("skipBtn"));
        // step counts real time, unlike wait. The button is locked at 0.7 seconds and open at 0.9,
        // whether the game runs at 1.2 or 3.
        step(0.1, 7);
        EXPECT_FALSE(button->isEnabled());
        step(0.1, 2);
        EXPECT_EQ(button->isEnabled(), allowed);
    }
}

TEST_F(HudTest, EachAdditionFliesInTurnAndTheScoreFollows)
{
    open();
    EXPECT_FALSE(shown("gameScore"));
    state().ShowScore(true);
    // 120 is less than the 150 before it and gives no addition. The next one counts from 150:
    // 2147483647 - 150 = 2147483497.
    for (int score : { 100, 150, 120, INT_MAX })
        state().changeScore(score);
    for (auto [addition, before] : { std::pair { "+100", "0" }, { "+50", "100" }, { "+2147483497", "150" } }) {
        ASSERT_TRUE(until([] { return shown("gameScorePlus"); }));
        EXPECT_EQ(textOf("gameScorePlus") + " to " + textOf("gameScore"), format("%s to %s", addition, before));
        ASSERT_TRUE(until([] { return !shown("gameScorePlus"); }));
    }
    wait(0.3);
    EXPECT_EQ(textOf("gameScore"), "2147483647");
    EXPECT_FALSE(shown("scoreEffect"));
}

TEST_F(HudTest, ValuesThatWaitAreReplacedAndEndWithTheirBattle)
{
    open();
    state().ShowScore(true);
    state().SetRateValueAndScoreAndDelay(10, 10, 0.2f);
    state().SetRateValueAndScoreAndDelay(20, 30, 5);
    // The second values replace the waiting first ones, and their delay of 5 seconds does not hold
    // them back: they are in place after 0.3.
    wait(0.3);
    EXPECT_EQ(std::pair(state().getCurRageRatio(), state().getScore()), std::pair(20, 30));

    state().SetRateValueAndScoreAndDelay(90, 90, 0.2f);
    // Also drops the values that still wait, so rage and score are 0 even after their 0.2 seconds
    // are over.
    hud->resetScore(); // while the text "+30" still moves towards the score
    wait(1);
    EXPECT_EQ(std::pair(state().getCurRageRatio(), textOf("gameScore")), std::pair(0, std::string("0")));

    state().SetRateValueAndScoreAndDelay(90, 90, 0.2f);
    // A new HUD drops the waiting values too, or the score would become 90.
    open();
    wait(0.3);
    EXPECT_EQ(state().getScore(), 0);
}

TEST_F(HudTest, RageClimbsSlowlyFallsAtOnceAndSparklesWhenFull)
{
    open();
    Director::get().setDrawing(false);
    auto& bar = *as<ProgressTimer>(shown("stateBar"));
    state().changeRageRatio(100);
    // The bar gains 1 percent in each of these steps, so 99 of them end just short of full.
    step(0.03, 99);
    EXPECT_EQ(bar.getPercentage(), 99);
    EXPECT_FALSE(shown("rageParticle"));
    step();
    EXPECT_TRUE(shown("rageParticle"));
    state().changeRageRatio(5);
    step();
    EXPECT_EQ(bar.getPercentage(), 5);
    EXPECT_FALSE(shown("rageParticle"));
    Director::get().setDrawing(true);
}

TEST_F(HudTest, PortraitsFollowTheOrderAndTheDeadLeave)
{
    open();
    for (int slot : { 1, 2, 3, 16, 17 })
        state().AddBattleHead(slot, slot < 15 ? 10 + slot : 10101);
    state().InitView();
    EXPECT_EQ(column(), (std::vector { 1, 2, 3, 16, 17 }));
    EXPECT_EQ(state().GetBattleHead(1)->getPosition(), (Point { -55, 115 }));

    // 17 is named twice, and 99 has no portrait. Neither disturbs the order, and the empty list
    // that follows changes nothing. The slots that are not named, 1 and 3, come last in their old
    // order.
    state().setSpeedPosArray(std::vector { 17, 2, 17, 99, 16 });
    state().setSpeedPosArray({});
    state().SetHeadAttack(17, true);
    state().SetHeadDie(2);
    wait(0.8);
    EXPECT_EQ(column(), (std::vector { 17, 16, 1, 3 }));
    EXPECT_EQ(state().GetBattleHead(17)->getPositionY(), 92);

    // Hides the list. column() walks the scene without asking what is visible, so it still finds
    // the portraits.
    PLAY("tap speedOrderBtn");
    EXPECT_FALSE(state().isSpeedListShown());
    state().SetHeadDie(16); // the battle does this when it removes a fighter
    state().deleteDeadHead();
    wait(0.4);
    EXPECT_EQ(column(), (std::vector { 17, 1, 3 }));
}

TEST_F(HudTest, ASheetThatOthersUseOutlivesIt)
{
    // Holds the sheet for the whole test. In two rounds the HUD must give back no more than its
    // own use of it.
    LoadedSheets others { "publish/Common/UI/common_m.plist" };
    for (int battles = 0; battles < 2; ++battles) {
        open();
        close();
        step();
        EXPECT_FALSE(ZQPlistManager::IsSpriteFrameLoaded("publish/Game/UI/zdn_ui.plist"));
        EXPECT_TRUE(FrameCache::frame("panel.png"));
    }
}

TEST_F(HudTest, DropsShowTheirKindAndUnknownOnesAreNotMade)
{
    using namespace CProto;
    open();
    // A fragment's id holds the skill and a remainder: 8 * 108 + 7 = 871, and 871 / 8 gives skill
    // 108.
    const struct {
        DropItem item;
        const char* icon;
        const char* mark;
    } kCases[] = { { { eRewardGeneral, 10, 1 }, "Card/face_10", "" },
        { { eRewardGeneralSoul, 10, 3 }, "face_10", "nodeflag" },
        { { eRewardItem, 4415001, 99 }, "GoodsIcon/item_4415001", "" },
        { { eRewardTreasureBox, 0, 1 }, "baoxiang", "" },
        { { eRewardSkillFragment, 8 * 108 + 7, 2 }, "SkillIcon/skill_108", "nodeflag" },
        { { eRewardPetSoul, 1, 1 }, "pet_1_icon", "grp_po" } };
    for (float x = 0; auto& [item, icon, mark] : kCases) {
        auto* drop = BattleDrop::create(item);
        ASSERT_TRUE(drop) << icon;
        auto& file = *as<ZQCCBNode>(drop->getFirstChild());
        EXPECT_TRUE(file.member<Sprite>("itemicon")->getTexture()->path().ends_with(std::string(icon) + ".png"));
        for (std::string name : { "nodeflag", "grp_po" })
            EXPECT_EQ(file.member(name)->isVisible(), name == mark) << icon;
        EXPECT_EQ(file.member("num")->isVisible(), item.count > 1);
        drop->setPosition(x += 90, 400);
        hud->addChild(drop);
    }
    step(0.35, 3);
    shot("drops");
    for (DropItem item : { DropItem { eRewardItem, 4999999, 1 }, { eRewardNothing, 1, 1 }, { eRewardType(11), 1, 1 },
             { eRewardSkill, 0xFFFFFFFF, 1 } })
        EXPECT_FALSE(BattleDrop::create(item));
}

TEST_F(HudTest, ADropCountsOnceAndOnlyWhenThePlayerPicksIt)
{
    open();
    for (bool tapped : { true, false }) {
        // A WeakRef does not keep the drop alive, so it can show that the drop is gone after 1.1
        // seconds.
        WeakRef drop = BattleDrop::create({ CProto::eRewardTreasureBox, 0, 1 });
        drop->setPosition(320, 840);
        hud->addChild(drop);
        int before = ResultManager::Instance()->getDropUnpicked();
        if (tapped)
            PLAY("tap btn");
        // After a tap these calls change nothing. Without one, the first call settles the drop as
        // not picked, and the second comes too late to count.
        drop->onPick(false);
        drop->onPick(true);
        EXPECT_EQ(ResultManager::Instance()->getDropUnpicked(), before - tapped);
        wait(1.1);
        EXPECT_FALSE(drop);
    }
}

TEST_F(HudTest, EarlyDeathsThrowAShareOfTheDropsAndTheLastThrowsTheRest)
{
    PLAY("server battle drops; until view Battle");
    auto& results = *ResultManager::Instance();
    int left = results.getDropLeftCnt();
    ASSERT_GE(left, 6);
    // With chance fixed, the first two deaths each throw a third, cut to a whole number: 6 left
    // become 4, then 3, and the third death throws the rest. Starting with at least 6 keeps the
    // early shares above 0.
    Random::replace([] { return 1; });
    for (int deaths = 1; deaths <= 3; ++deaths) {
        state().DieDropItems({ 320, 600 });
        left -= deaths < 3 ? left / 3 : left;
        EXPECT_EQ(results.getDropLeftCnt(), left) << deaths;
    }
    // Brings the real random numbers back before the battle goes on.
    Random::replace(nullptr);
    PLAY("until member itemicon; goto Home");
}

}
