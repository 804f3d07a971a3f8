/*
 * Turns a script into a timeline of delayed actions: play gathers the cards of both sides, then
 * gives the hop, the leaps into formation and the clashes their start times in seconds, one after
 * another. Both sides go through the same code, with `way` mirroring the moves of the lower one.
 * The gauges have to exist before the clashes are set up, because they show the results. Two
 * things must not outlast the show and are undone by skip: the gauges, which hide the turn order,
 * and the slow motion.
 */
#include "Battle/render/actions/BattleActionHeJi.h"

#include "Base/GameSize.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUI_SpeedOrder.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/CardSprite.h"
#include "engine/draw/progress_timer.h"

#include <algorithm>
#include <set>

using namespace engine;
using namespace Staging;

namespace {

// Shorter than a leap, which takes 0.2 + 0.1 + 0.04 = 0.34 seconds, so each pair starts to crouch
// while the pair before it is still jumping.
constexpr float kLeapEvery = 0.2f;
// Must not be shorter than the 0.3 seconds of kSlam, or a card's next charge would start before
// the previous one has ended.
constexpr float kClashEvery = 0.4f;
// In the last clash, the cards draw back further before they charge, which takes this many more seconds.
constexpr float kLastClashLonger = 0.4f;
constexpr float kSlowMotion = 0.1f;
constexpr Color kEnemyGauge { 255, 104, 84 }, kOwnGauge { 255, 214, 110 };

// Where the first five cards of the upper side stand, in multiples of a card's size. Any further cards stay in place.
constexpr Point kFormation[] = { { 0, 0.4f }, { -0.9f, 0.4f }, { 0.9f, 0.4f }, { -0.4f, 0.9f }, { 0.4f, 0.9f } };

// The offsets -20 + 100 - 80 add up to 0, so a card lands where it took off.
constexpr Step kHop[] = {
    { 0.2f, -20, { 1.06f, 0.94f }, easeOut(3) },
    { 0.1f, 100, { 0.94f, 1.06f }, easeIn(4) },
    { 0.04f, -80, { 1, 1 }, easeIn(4) },
};
// The moves of the upper side's cards. For the lower side's cards, up and down are swapped.
constexpr Step kSlam[] = {
    { 0.2f, 70, { 1.08f, 0.92f }, easeOut(3) },
    { 0.06f, -70, { 0.92f, 1.08f }, easeIn(5) },
    { 0.04f, 0, { 1, 1 } },
};
// Lasts 0.6 + 0.06 + 0.04 = 0.7 seconds instead of the 0.3 of kSlam. setCollision and setClashes
// add kLastClashLonger to their times to stay in step with it.
constexpr Step kLastSlam[] = {
    { 0.2f + kLastClashLonger, 100, { 1.08f, 0.92f }, easeOut(3) },
    { 0.06f, -100, { 0.92f, 1.08f }, easeIn(5) },
    { 0.04f, 0, { 1, 1 } },
};
// Drawing back by 60 and charging by 80 leaves each side 20 closer to the middle.
constexpr Step kShove[] = {
    { 0.2f, 60, { 1.06f, 0.94f }, easeOut(3) },
    { 0.1f, -80, { 0.94f, 1.06f }, easeIn(4) },
    { 0.04f, 0, { 1, 1 } },
};

void flashBehind(BattleCard& card, float delay)
{
    addEffect(&card, { .file = "publish/Game/heji_t_02.ccbi", .z = -100, .delay = delay });
}

// Cards that are hidden when this is called are left out, because setBlowOut hides a card once its
// flight is over.
void charge(const std::vector<BattleCard*>& cards, std::span<const Step> steps, float way, float start)
{
    for (auto* card : cards) {
        if (!card->isVisible())
            continue;
        card->runAction(after(start, leap(steps, card->getScaleValue(), way)));
        flashBehind(*card, start);
    }
}

// Sorts the cards by their distance from the middle of the field, the nearest first.
void sortByDistance(std::vector<BattleCard*>& cards)
{
    for (size_t i = 0; i < cards.size(); ++i)
        for (size_t later = i + 1; later < cards.size(); ++later)
            if (cards[later]->getPosition().lengthSquared() < cards[i]->getPosition().lengthSquared())
                std::swap(cards[i], cards[later]);
}

// Creates a gauge. First an effect shows the gauge unrolling, then the gauge fills up.
BattleProgressBar* makeGauge(Color color)
{
    auto* bar = BattleProgressBar::create({ 100, "heji_xuetiao01.png", "heji_xuetiao02.png" });
    bar->getProgressTimer()->setColor(color);
    auto* unroll = addEffect(bar, { .file = "publish/Game/heji_xuetiao02.ccbi", .z = 100, .delay = 0.2f });
    if (!unroll)
        return bar;
    // From here on, the bar is empty and hidden until the callback shows it. Without the effect
    // there's no callback, so the bar has been returned as it was created.
    bar->getProgressTimer()->setPercentage(0);
    bar->showBar(false);
    unroll->setTargetCallBack([bar](Node* played) {
        played->removeFromParent();
        bar->showBar(true);
        bar->getProgressTimer()->runAction(ProgressFromTo::create(0.4f, 0, 100));
    });
    return bar;
}

}

float BattleActionHeJi::play(BattleScene& scene, const BattleScript& script)
{
    m_scene = &scene;
    for (int index : script.attackIndices)
        m_own.cards.push_back(scene.getCard(index));
    for (auto& hurt : script.hurtScripts)
        m_enemy.cards.push_back(scene.getCard(hurt.cardIndex));
    for (auto* side : { &m_enemy, &m_own }) {
        // There may be no card for an index. The null entries must go before the sorting, which
        // reads the position of each entry.
        std::erase(side->cards, nullptr);
        sortByDistance(side->cards);
    }

    if (auto* title = CardCCBNode::create("publish/Game/heji_01.ccbi"))
        scene.addOverlay(title, 400);
    playSound("hejiyubei");
    shakeAfter(0.4f, 0.2f, 0.4f);
    setVSBars();
    setFallDown(0.4f);
    // The leaps start at 1.5, well after the hop, which ends at 0.4 + 0.34 = 0.74. The further 0.4
    // seconds let the last pair land before the first clash.
    float time = setClashes(script.joints, setAllHit(1.5f) + 0.4f);
    // The action runs on the gauges themselves, so it disappears with them if skip removes them
    // first. The second added to `time` also covers the 0.4 seconds by which the last clash is
    // longer, since setClashes doesn't count them.
    m_gauges->runAction(after(time + 0.9f, call([this] { removeVSBars(); })));
    log("heji: %f", time + 1);
    return time + 1;
}

// Both calls do nothing if there's nothing to undo, so it doesn't matter how far the show has got.
void BattleActionHeJi::skip()
{
    removeVSBars();
    endSlowMotion();
}

// The gauges extend up and down from an emblem between them. They replace the turn order at the left edge.
void BattleActionHeJi::setVSBars()
{
    constexpr float kGap = 10;
    m_gauges = Node::create();
    m_scene->getCardRootExt()->addChild(m_gauges, 200);
    auto* emblem = Sprite::createWithFrameName("heji_xuetiao03.png");
    Point halfEmblem = emblem ? middleOf(emblem) : Point {};
    if (emblem)
        m_gauges->addChild(emblem);
    // The field's origin is its middle, so -kGameMiddle.x is the left edge.
    m_gauges->setPositionX(-kGameMiddle.x + halfEmblem.x + kGap);

    for (auto [side, color] : { std::pair { &m_enemy, kEnemyGauge }, { &m_own, kOwnGauge } }) {
        auto* bar = makeGauge(color);
        // The bar is turned upright below, so half its width becomes half its height. With a bar
        // 200 wide and an emblem 60 high, its centre is 100 + 30 + 10 = 140 away from the
        // emblem's.
        bar->setPositionY(side->way * (middleOf(bar->getProgressTimer()).x + halfEmblem.y + kGap));
        bar->setRotation(side->way * -90);
        m_gauges->addChild(bar);
        side->gauge = bar;
    }
    showSpeedOrder(false);
}

void BattleActionHeJi::removeVSBars()
{
    // Clearing m_gauges makes a second call return early, whether it comes from the timed action
    // or from skip.
    Node* gauges = std::exchange(m_gauges, nullptr);
    if (!gauges)
        return;
    gauges->removeFromParent();
    showSpeedOrder(true);
}

void BattleActionHeJi::showSpeedOrder(bool show)
{
    if (auto* order = m_scene->getUI() ? m_scene->getUI()->getSpeedOrder() : nullptr)
        order->setVisible(show);
}

void BattleActionHeJi::shakeAfter(float delay, float seconds, float strength)
{
    m_scene->getShakeRoot()->runAction(after(delay, shake(seconds, strength)));
}

void BattleActionHeJi::setFallDown(float start)
{
    for (auto* side : { &m_enemy, &m_own })
        for (auto* card : side->cards)
            card->runAction(after(start, leap(kHop, card->getScaleValue())));
}

float BattleActionHeJi::setAllHit(float start)
{
    // The larger side sets the number of beats, and the smaller one has no card left for the last
    // of them. Cards after the fifth get the flash but stay where they are.
    size_t pairs = std::max(m_own.cards.size(), m_enemy.cards.size());
    return onBeats(m_scene->getCardRootExt(), { start, kLeapEvery, pairs }, [this](size_t i, float wait) {
        // `way` flips both coordinates of a place for the lower side: { -0.9, 0.4 } becomes { 0.9,
        // -0.4 }.
        for (auto* side : { &m_own, &m_enemy }) {
            if (i >= side->cards.size())
                continue;
            if (i < std::size(kFormation))
                setHitAction(*side->cards[i], kFormation[i] * side->way, wait);
            flashBehind(*side->cards[i], wait);
        }
        // A card lands after 0.2 seconds of crouching and 0.1 of jumping, which is when the ground
        // shakes.
        shakeAfter(wait + 0.3f, 0.1f, 0.4f);
    });
}

void BattleActionHeJi::setHitAction(BattleCard& card, Point place, float start)
{
    // Places are multiples of the scaled body size: with a body of 100 x 150, { -0.9, 0.4 } means
    // { -90, 60 }.
    Size body = card.getBody()->getContentSize() * card.getBody()->getScale();
    float scale = card.getScaleValue();
    auto* crouch =
        together(MoveTo::create(0.2f, card.getPosition()), ScaleTo::create(0.2f, 1.06f * scale, 0.94f * scale));
    auto* jump = together(MoveTo::create(0.1f, { place.x * body.width, place.y * body.height }),
        ScaleTo::create(0.1f, 0.94f * scale, 1.06f * scale));
    // Cards that stand further down are in front.
    auto* takeRank = call([&card, place] { card.setDepth(place.y * -10); });
    // The depth changes between crouch and jump, so the card already has its new rank in the air.
    // A place with y = 0.9 gives depth -9, and one with y = -0.9 gives 9.
    card.runAction(
        after(start, easeOut(3)(crouch), takeRank, easeIn(4)(jump), easeIn(4)(ScaleTo::create(0.04f, scale))));
}

float BattleActionHeJi::setClashes(const std::vector<BattleScriptJoint>& joints, float start)
{
    std::set<BattleCard*> fallen; // a card falls only once, even if it's struck down in several clashes
    for (size_t i = 0; i < joints.size(); ++i) {
        bool last = i + 1 == joints.size();
        // A struck card takes off 0.1 seconds before the impact in setCollision. With start = 3
        // and three clashes, the blows come at 3.2, 3.6 and 3 + 0.8 + 0.2 + 0.4 = 4.4.
        float blow = start + float(i) * kClashEvery + 0.2f + (last ? kLastClashLonger : 0);
        for (int index : joints[i].victims)
            if (auto* card = m_scene->getCard(index); card && fallen.insert(card).second)
                setBlowOut(*card, blow, last);
    }
    auto standing = [&](const Side& side) {
        return std::ranges::count_if(side.cards, [&](auto* card) { return !fallen.contains(card); });
    };
    // Counts who is left after all clashes, so the loop above must have filled `fallen`. A tie
    // counts as a victory of the upper side.
    bool ownWins = standing(m_own) > standing(m_enemy);

    return onBeats(m_scene->getCardRootExt(), { start, kClashEvery, joints.size() },
        [this, joints, ownWins](size_t i, float wait) {
            bool last = i + 1 == joints.size();
            setCollision(wait, last, ownWins);
            // The gauges move 0.1 seconds after an ordinary impact. In the last clash they move at
            // 0.4 + 0.3 = 0.7, together with the impact.
            setVSRates(joints[i], wait + kClashEvery + (last ? 0.3f : 0));
        });
}

void BattleActionHeJi::setVSRates(const BattleScriptJoint& joint, float start)
{
    auto setRate = [start](Side& side, int strength, float seconds) {
        // Each run starts at the value where the previous one ended: if the strength becomes 70
        // and then 30, the gauge goes from 100 to 70 and then from 70 to 30. The new strength is
        // stored even if the gauge is gone.
        auto* run = ProgressFromTo::create(seconds, float(std::exchange(side.strength, strength)), float(strength));
        if (side.gauge)
            side.gauge->getProgressTimer()->runAction(after(start, run));
    };
    setRate(m_enemy, joint.firstRate, 0.1f);
    setRate(m_own, joint.secondRate, 0.2f);
}

void BattleActionHeJi::setCollision(float start, bool last, bool ownWins)
{
    for (auto* side : { &m_enemy, &m_own })
        charge(side->cards, last ? kLastSlam : kSlam, side->way, start);

    auto* field = m_scene->getCardRootExt();
    float impact = start + 0.3f + (last ? kLastClashLonger : 0);
    addEffect(field, { .file = "publish/Game/heji_t_01.ccbi", .z = 100, .delay = impact });
    field->runAction(after(impact, call([] { playSound("hejifadong"); })));
    if (!last)
        return shakeAfter(impact, 0.2f, 0.3f);

    // Both effects are drawn for a victory of the lower side, so they're turned by 180 degrees if the upper side wins.
    float turn = ownWins ? 0 : 180;
    addEffect(field,
        { .file = "publish/Game/heji_t_03.ccbi",
            .z = 1000,
            .delay = start + 0.6f,
            .position = { 0, ownWins ? -200.0f : 200.0f },
            .scale = 2,
            .rotation = turn });
    addEffect(field, { .file = "publish/Game/heji_t_04.ccbi", .z = 100, .delay = start, .rotation = turn });
}

void BattleActionHeJi::setBlowOut(BattleCard& card, float start, bool last)
{
    auto* movie = BattleMovie::Instance();
    // The voice has to be set up before the removal, since the actor is looked up in the battle.
    // It gets the delay, so that it's heard when the card is struck.
    if (auto* actor = movie->GetBattleActor(card.getActorPos())) {
        actor->playDieVoice(start);
        movie->RemoveBattleActor(card.getActorPos());
    }
    // In the last clash, the blow comes at 0.6 seconds and the impact at 0.7, so waiting 0.1
    // seconds makes the slow motion start with the impact.
    auto* struck = call([this, &card, last] {
        card.setGray(true);
        if (last)
            card.runAction(after(0.1f, call([this, &card] { slowDown(card); })));
    });
    // Positions count from the middle of the field, so six times the position lies straight
    // outwards: { 100, -200 } becomes { 600, -1200 }.
    auto* fly =
        together(MoveTo::create(0.3f, card.getPosition() * 6), ScaleBy::create(0.3f, 3), RotateBy::create(0.3f, 720));
    // The card is hidden at the end, since a card near the middle doesn't fly far enough to leave the screen.
    card.runAction(after(start, struck, easeIn(4)(fly), call([&card] { card.setVisible(false); })));
}

void BattleActionHeJi::slowDown(BattleCard& card)
{
    if (BattleMovie::Instance()->getState() != BattleMovie::kPlaying)
        return;
    m_slow = true;
    Scheduler::get().setTimeScale(kSlowMotion);
    // The wait runs on the slowed time, so it lasts 0.06 / 0.1 = 0.6 real seconds.
    card.runAction(after(0.06f, call([this] { endSlowMotion(); })));
}

void BattleActionHeJi::endSlowMotion()
{
    // Several cards can fall in the last clash, and each of them ends the slow motion. The first
    // call restores the speed, and the others leave the time scale alone.
    if (!std::exchange(m_slow, false))
        return;
    auto* hud = m_scene->getUI();
    bool playing = BattleMovie::Instance()->getState() == BattleMovie::kPlaying;
    Scheduler::get().setTimeScale(playing && hud ? hud->getPlaySpeed() : 1);
}

void BattleActionHeJi::setAllPush(float start)
{
    for (auto* side : { &m_enemy, &m_own })
        charge(side->cards, kShove, side->way, start);
    shakeAfter(start + 0.4f, 0.2f, 0.4f);
}
