/*
 * Plays the mini-games through their buttons and checks scores, lives and the story that follows a
 * good round. A test first calls begin(), which picks the general and changes the game's settings,
 * and then mixes PLAY scripts with until(). The conditions given to until() also act: while the
 * goal isn't reached, they make the next move and return false. The moves are chosen from the
 * nodes on the screen, such as their sizes, positions and rotation.
 */
#include "engine/draw/nine_slice.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/emotion/games/KasmiArrow.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "tests/support/play.h"

#include <cmath>

using namespace engine;

namespace {

// Plays the mini-games like a player, who knows only what the screen shows.
class MiniGameTest : public PlayTest {
protected:
    void begin(int general, int highestScore, int story = 0)
    {
        auto* affection = EmotionManager::Instance();
        // Must come first, as the settings changed below are those of the current general.
        affection->setcurGeneralID(general);
        ASSERT_TRUE(affection->getCurEmotionAdmireInfo());
        // Reaching this score starts the story, so a test picks one that it can reach quickly.
        settings().set_maxgamescore(highestScore);
        if (story)
            settings().set_maxgamestoryid(story);
        affection->doStartGame();
        PLAY("until member btn_start");
    }
    // Casts the const away to change the loaded settings in place. Nothing here puts the old
    // values back, so a score or story set by begin() stays in that row.
    static generalAdmire::generalGame& settings()
    {
        return const_cast<generalAdmire::generalGame&>(
            *EmotionManager::Instance()->getCurEmotionAdmireInfo()->getGameInfo());
    }
    bool isInStory() const { return game->CurViewID() == kStoryView; }
    static int score() { return std::stoi(textOf("score")); }
    static void press(const std::string& button, int event = kTouchDown)
    {
        as<Control>(shown(button))->sendEvents(event);
    }

    static void strikeMonsters()
    {
        // A friendly figure is told from a monster by the size of its picture alone. That works as
        // long as no monster's picture has the same size.
        auto* friendly = Sprite::create("publish/Card/velkasmi.png")->getTexture();
        // Goes through all eight holes in one call, so several monsters can be struck before the
        // score is read again.
        for (int hole = 0; hole < 8; ++hole)
            if (auto* holder =
                    as<Screen>(CGame::Instance()->GetViewByID(kHuntGameView))->scene()->member(format("pos%d", hole)))
                if (auto* out = as<Sprite>(holder->getChildByTag(hole)); out
                    && out->getTexture()->getContentSize() != friendly->getContentSize()
                    && shown(format("btn%d", hole)))
                    press(format("btn%d", hole));
    }
    // Presses the button once if the end of the bar lies inside a zone, and otherwise does
    // nothing. It has to be called again and again, as the bar moves between the calls.
    static void blowInZones()
    {
        auto* bar = shown("button") ? as<ZQProgressView>(shown("prg")) : nullptr;
        if (!bar)
            return;
        // Measures the end of the bar from its middle: a width of 200 at 75% gives 200 * 0.25 =
        // 50.
        const float width = bar->getContentSize().width, end = width * (bar->getPercentage() / 100 - 0.5f);
        // Zones are the visible nine-slices with an opacity of 155 beside the bar. A zone at x 40
        // with a width of 20 takes an end between 41 and 59, which keeps 1 away from either edge.
        for (auto& child : bar->getParent()->getChildren())
            if (auto* zone = as<NineSlice>(&*child); zone && zone->isVisible() && zone->getOpacity() == 155
                && end > zone->getPosition().x + 1 && end < zone->getPosition().x + zone->getPreferredSize().width - 1)
                return press("button");
    }
};

TEST_F(MiniGameTest, TheHuntEndsInItsStoryWhichLetsThePlayerOut)
{
    begin(84, 6);
    PLAY("shot hunt_start.png; tap btn_start; wait 1.6; tap btn3; expect score 0; wait 2.3; shot hunt_first.png");
    ASSERT_TRUE(until([&] { return isInStory() || (strikeMonsters(), false); }));
    PLAY("read; until view HuntGame; until member life1; shot hunt_end.png");
    // At least 6, not exactly 6, since one call of strikeMonsters() can hit more than one monster.
    EXPECT_GE(score(), 6);

    PLAY("tap btn_again; until gone grp_endbtn; expect score 0; until gone life2; wait 0.1; shot hunt.png");
    PLAY("within 120 until member btn_again; until gone life0");
    press("btn_skip", kTouchUpInside); // leaves after a worse second round; the best round's score counts
    EXPECT_GE(EmotionManager::Instance()->getCurGameScore(), 6);
}

TEST_F(MiniGameTest, AStoryThatIsMissingLeavesTheEndButtons)
{
    // The goal is a single point, so the missing story 9999 is due almost at once.
    begin(95, 1, 9999);
    PLAY("tap btn_start; until member btn_skip; until view FlyGame; expect score 1");
}

TEST_F(MiniGameTest, ABubbleBringsFivePointsAndEightMoreInItsFlight)
{
    begin(121, 14);
    PLAY("shot bubble_start.png; tap btn_start");
    ASSERT_TRUE(until([&] { return score() == 3 || (blowInZones(), false); }));
    // This tap is too early, so the bubble shrinks. The player gets no points while it grows again.
    PLAY("wait 0.5; shot bubble.png; tap button");
    ASSERT_TRUE(until([&] { return shown("btn_bubble") || (blowInZones(), false); }));
    EXPECT_EQ(score(), 5);
    // The taps in flight bring 13 - 5 = 8 points, which leaves the score one short of the goal of
    // 14.
    PLAY("until member life2; repeat 4 tap btn_bubble; until gone btn_bubble; expect score 13");

    // The next point starts the story. While it plays, the player can't lose a life.
    ASSERT_TRUE(until([&] { return isInStory() || (blowInZones(), false); }));
    PLAY("wait 10; read; until member btn_again; until member life2");

    PLAY("tap btn_again; until gone grp_endbtn");
    PLAY("tap button; until gone life2; tap button; tap button; until member btn_again; not until member button");
}

TEST_F(MiniGameTest, LeaningAgainstTheGustsKeepsTheRidersUp)
{
    begin(95, 25);
    PLAY("shot fly_start.png; tap btn_start; until member btn_left; wait 1.6; shot fly.png");
    // Counts the lean that the presses have made so far.
    int tilt = 0;
    auto balance = [&] {
        // Leans against the rotation and the drift together. A rotation of 20 and an x of 30 give
        // 2 + 1 = 3, so the wanted lean is -3. The clamp keeps it between -6 and 6.
        const int wanted = std::clamp(
            -int(std::lround(shown("doranvey")->getRotation() / 10 + shown("root_pos")->getPosition().x / 30)), -6, 6);
        if (wanted != tilt)
            press(wanted < tilt ? "btn_left" : "btn_right", kTouchUpInside);
        // Moves by one, like the single press above, so a lean of -3 takes three calls from 0.
        tilt += (wanted > tilt) - (wanted < tilt);
    };
    // Also stops when the buttons are gone, so a lost round ends the wait at once and the next
    // line fails.
    ASSERT_TRUE(until([&] { return isInStory() || !shown("btn_left") || (balance(), false); }));
    PLAY("read; expect score 25");

    PLAY("tap btn_again; repeat tap btn_right until member btn_again; wait 1; shot fly_end.png");
}

TEST_F(MiniGameTest, TheReticleStaysOnTheScreenAndRestsAfterAShot)
{
    constexpr int kSpareView = 5;
    ViewRegistry::add<KasmiArrow>(kSpareView);
    game->ChangeView(kMiniGameScene, kSpareView);
    PLAY("tap btn_start; until member grp_aim; hold 100,480; until gone grp_aim; shot arrow.png; release 600,480");
    auto& aim = as<KasmiArrow>(game->GetViewByID(kSpareView))->aim();
    // The finger goes from x 100 to 600. The reticle must have moved right from its resting place
    // at 320, but not past 630.
    EXPECT_GT(aim.getPosition().x, 320);
    EXPECT_LT(aim.getPosition().x, 630);
    PLAY("until member grp_aim");
    EXPECT_EQ(aim.getPosition().x, 320);
}

}
