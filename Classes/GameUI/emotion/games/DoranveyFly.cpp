// A game in which the general and the player ride a flying sword. Gusts of wind make the general lean, and the player
// has to lean the other way. Each second in the air is worth a point.

#include "Battle/render/effects/ShakeAction.h"
#include "engine/action/actions.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/emotion/games/EmotionGame.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// The leans of the general and the player are added up, and the sum pushes the sword sideways.
// Opposite leans of the same size cancel out. A round ends when the sword leaves the range from
// kLeftmost to kRightmost, or with the story at the highest score.
class DoranveyFly : public EmotionGame {
public:
    bool init() override;
    void update(float seconds) override;

private:
    static constexpr int kSteepest = 6; // the greatest lean to either side, in steps of ten degrees
    static constexpr float kLeftmost = -175, kRightmost = 250, kMeanHeight = -60;

    void onPhase(Phase phase) override;
    Node& hero() const { return node("doranvey"); }
    Node& avatar() const { return node("self"); }
    static bool isMan() { return Character::Instance()->getSex() != 0; }
    static float degrees(int lean) { return 10 * float(lean); }
    static int drawLean(int least, int choices);

    void resetPosition();
    void tilt(int step);
    void fall(float x);
    void castNewEvent();
    // The three kinds of gust. Each function returns how far the general leans afterwards, in steps of ten degrees.
    int strike(), thunderbolt(), cloud();
    ZQCCBNode& playGust(const char* holder, const char* file);
    void showFaces(bool show);
    void onFaceOver(float) { showFaces(false); }

    int m_lean = 0, m_tilt = 0; // the lean of the general and that of the player; negative: to the left
    // Both are in seconds. m_flightTime counts up from the start of the round, and m_untilGust
    // counts down to the next gust.
    float m_flightTime = 0, m_untilGust = 0;
};

bool DoranveyFly::init()
{
    if (!setUp({ kFlyGame, "publish/story/play/fly.ccbi", "biwuzq", 1 }))
        return false;
    scene()->setSprite("self", isMan() ? "publish/Card/nanzhujue.png" : "publish/Card/nvzhujue.png");
    // Puts the riders in their places for the start screen, because onPhase isn't called for the
    // phase in which the game begins.
    resetPosition();
    bind({ { "btn_left", [this] { tilt(-1); } }, { "btn_right", [this] { tilt(1); } } });
    return true;
}

void DoranveyFly::onPhase(Phase phase)
{
    scene()->setChildVisible("btn_left", phase == kPlaying);
    scene()->setChildVisible("btn_right", phase == kPlaying);
    // Everything is reset while the player gets ready. update changes nothing until the phase
    // kPlaying, so the first gust comes one second after the real start.
    if (phase == kGettingReady) {
        resetPosition();
        sound("nanheihei");
        m_lean = m_tilt = 0;
        m_flightTime = 0;
        m_untilGust = 1;
    } else if (phase == kOver) {
        for (auto* cry : { isMan() ? "drvdead" : "dsv_02", "drvdead", "zhuangqiang" })
            sound(cry);
    }
}

void DoranveyFly::resetPosition()
{
    const Point middle { 0, kMeanHeight };
    scene()->setChildPos("root_pos", middle);
    for (auto [rider, seat] : { std::pair { &hero(), Point { -113, -74 } }, { &avatar(), { 10, 75 } } }) {
        // The fall of the last round may still be running and would pull the rider away from the
        // seat again.
        rider->stopAllActions();
        rider->setRotation(0);
        rider->setScale(1);
        // The seat is added to the middle, so the general starts at (-113, -134) and the player at
        // (10, 15).
        rider->setPosition(middle + seat);
    }
}

// Each tap changes the lean by ten degrees, up to 60 to either side. The running turn is stopped
// and a new one leads to the full angle, so quick taps don't lose a step.
void DoranveyFly::tilt(int step)
{
    m_tilt = std::clamp(m_tilt + step, -kSteepest, kSteepest);
    avatar().stopAllActions();
    avatar().runAction(RotateTo::create(0.2f, degrees(m_tilt)));
    sound(isMan() ? "nanheng" : "nvheng");
}

void DoranveyFly::update(float seconds)
{
    if (!isPlaying())
        return;
    m_flightTime += seconds;
    // With n points, the next one is due when the flight has lasted more than n + 1 seconds. A
    // call adds at most one point, so after a long frame the following calls catch up.
    if (m_flightTime - float(score()) > 1)
        addScore(1);
    // Asks again because addScore can start the end story, and then the flight must not go on.
    if (!isPlaying())
        return;
    auto& sword = node("root_pos");
    // The pull to the right grows with the score. At 40 points it's 40 * 1.25 / 50 = 1, as much as
    // one more step of leaning.
    const float drift = float(score()) * 1.25f / 50;
    // Each step moves the sword by 20 units a second. With the general at 3, the player at -2 and
    // no drift, it moves 20 units to the right each second.
    const float x = sword.getPosition().x + (float(m_lean + m_tilt) + drift) * 20 * seconds;
    // The sword sways between -140 and 20.
    sword.setPositionY(std::sin(m_flightTime) * 80 + kMeanHeight);
    // The sword stays at its last allowed position, and only the riders fall, at the new x.
    if (x < kLeftmost || x > kRightmost)
        return fall(x);
    sword.setPositionX(x);
    if ((m_untilGust -= seconds) <= 0)
        castNewEvent();
}

void DoranveyFly::fall(float x)
{
    for (auto* rider : { &hero(), &avatar() }) {
        // Ends turns and jumps that are still running, so that only the fall moves the riders.
        rider->stopAllActions();
        rider->runAction(BackIn::create(MoveTo::create(0.6f, { x, -1600 })));
    }
    enter(kOver);
}

// Lets a random gust of wind tilt the general to a new angle. The bigger the change, the later the next gust.
void DoranveyFly::castNewEvent()
{
    const int kind = roll(3);
    const int lean = kind == 0 ? strike() : kind == 1 ? thunderbolt() : cloud();
    // A change from -3 to 4 at 60 points gives 7 / 2 + 2 - 2 = 3.5 seconds. The whole-number
    // division takes off one second for every full 30 points, and the pause never gets shorter
    // than one second.
    m_untilGust = std::max(1.f, float(std::abs(m_lean - lean)) / 2 + 2 - float(score() / 30));
    m_lean = lean;
}

// Draws a size from `least` to `least + choices - 1` and then a side. For (3, 4) that is 3 to 6
// steps. The sizes must not exceed kSteepest, or the player couldn't balance them.
int DoranveyFly::drawLean(int least, int choices)
{
    const int size = least + roll(choices);
    return roll(2) ? -size : size;
}

int DoranveyFly::strike()
{
    const int lean = drawLean(1, 3);
    hero().runAction(
        Sequence::create(ShakeAction::create(0.2f, 0.2f, 0, 0.5f, false), RotateTo::create(0.3f, degrees(lean))));
    sound("drvfight");
    return lean;
}

int DoranveyFly::thunderbolt()
{
    sound("wuleizhou");
    sound("leipi");
    playGust("node_thunder", "publish/story/play/thunder.ccbi")
        .setChildPos("grp_shine", { float(roll(400) - 200), float(roll(400) - 200) });
    const int lean = drawLean(3, 4);
    // A turn or shake from an earlier gust would disturb the jump. The jump ends where it starts,
    // and then the general snaps to the new angle.
    hero().stopAllActions();
    hero().runAction(
        Sequence::create(JumpTo::create(0.3f, hero().getPosition(), 30, 1), RotateTo::create(0, degrees(lean))));
    showFaces(true);
    // The faces disappear by themselves after one and a half seconds, while the game goes on.
    scheduleOnce(&DoranveyFly::onFaceOver, 1.5f);
    return lean;
}

int DoranveyFly::cloud()
{
    playGust("grp_cloud", "publish/story/play/cloud.ccbi").setPositionX(float(roll(200)));
    const int lean = drawLean(2, 2);
    hero().runAction(BounceIn::create(RotateTo::create(0.3f, degrees(lean))));
    sound("nanheng");
    return lean;
}

ZQCCBNode& DoranveyFly::playGust(const char* holder, const char* file)
{
    auto& gust = place(holder, file);
    gust.runAnimationByName("Default Timeline");
    return gust;
}

void DoranveyFly::showFaces(bool show)
{
    scene()->setChildVisible("face_angry", show);
    scene()->setChildVisible("face_sup", show);
}

}

void addFlyGame()
{
    ViewRegistry::add<DoranveyFly>(kFlyGameView);
}
