// A game in which creatures jump out of eight holes, faster and faster. The player must hit the monsters, may hit the
// golden toad, and must not hit the heroine.

#include "Battle/render/effects/ShakeAction.h"
#include "engine/action/actions.h"
#include "engine/base/format.h"
#include "engine/draw/sprite.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/emotion/games/EmotionGame.h"
#include "ModelManager/affection/EmotionManager.h"

using namespace engine;

namespace {

// At intervals, update puts a creature into a hole. The creature leaves either by strike, when the
// player hits it, or by onJumpWaitOver, when its time is up. Both go through vacate, so each
// creature is dealt with only once.
class Hunt : public EmotionGame {
public:
    bool init() override;
    void update(float seconds) override;

private:
    enum Creature { kNobody, kSmallMonster, kBigMonster, kGoldenToad, kHeroine };
    enum Hurt { kBite, kClaw, kPunch };
    struct Hole {
        Creature creature = kNobody;
        // The scene owns the sprite. This reference doesn't keep it alive, so it has to be checked
        // before use.
        WeakRef<Sprite> sprite;
    };
    static constexpr int kHoles = 8;
    static constexpr float kSlowestPace = 2, kLeap = 0.3f;

    void onPhase(Phase phase) override;
    Node& holeNode(int hole) const { return node(format("pos%d", hole)); }
    // The point at which a leap out of the hole ends. For hole 3, it's the position of the node
    // "pos31".
    Point targetOf(int hole) const { return node(format("pos%d1", hole)).getPosition(); }
    int countOf(Creature creature) const { return int(std::ranges::count(m_holes, creature, &Hole::creature)); }

    void generateEvent();
    const char* pictureOf(Creature creature) const;
    float stayOf(Creature creature) const;
    void strike(int hole);
    void onJumpWaitOver(int hole);
    Hole vacate(int hole); // empties the hole, stops its creature's actions, and returns what was in it
    static void sink(Sprite& sprite);
    void showHit(int hole, Sprite& sprite);
    void showPounce(int hole, const Sprite& sprite);
    void showHurt(Hurt hurt);

    std::array<Hole, kHoles> m_holes;
    // Indexed by Hurt, so the names in init must be in the same order as that enum. An entry is
    // null if its file couldn't be loaded.
    std::array<Ref<ZQCCBNode>, 3> m_hurts;
    float m_elapsed = 0, m_spawnInterval = kSlowestPace;
};

bool Hunt::init()
{
    if (!setUp({ kHuntGame, "publish/story/play/hunt.ccbi", "sanyunju", 1.5f }))
        return false;
    scene()->runAnimationByName("begin");
    for (int i = 0; i < kHoles; ++i) {
        auto button = format("btn%d", i);
        // The number of the hole is the button's tag in the scene file, not `i`. The hit counts as
        // soon as the finger touches the button.
        bind(
            button, [this, hole = scene()->getChildTag(button)] { strike(hole); }, kTouchDown);
        scene()->setBtnSwallEvent(button, false);
        scene()->setZQBtnSound(button, nullptr);
    }
    for (int hurt = 0; auto* name : { "bite", "zhuaji", "quantou" })
        if (auto& shown = m_hurts[hurt++] = ZQCCBNode::create(format("publish/story/play/hunt_%s.ccbi", name))) {
            shown->setPosition(scene()->getPosition());
            shown->setVisible(false);
            addChild(shown.get());
        }
    return true;
}

void Hunt::onPhase(Phase phase)
{
    // Nothing is cleaned up at the end of a round. Creatures that are still out stay in view until
    // the next round begins.
    if (phase != kGettingReady)
        return;
    scene()->runAnimationByName("jump");
    sound("nvxixi");
    restoreLives();
    for (int hole = 0; hole < kHoles; ++hole)
        // Removes a creature that is still there from the previous round.
        if (auto left = vacate(hole); left.sprite)
            sink(*left.sprite);
    m_elapsed = 0;
    m_spawnInterval = kSlowestPace;
}

void Hunt::update(float seconds)
{
    // Time is only added up while the game is being played, because the sum isn't evaluated in the
    // other phases.
    if (!isPlaying() || (m_elapsed += seconds) < m_spawnInterval)
        return;
    m_elapsed = 0;
    // The more points, the shorter the pause can get, but it's drawn anew each time. At 10 points
    // it lies between 1.1 and 2 seconds; from 16 points on, it can drop to the minimum of half a
    // second. roll(0) would divide by zero, so a score of 0 is handled separately.
    m_spawnInterval = std::max(0.5f, kSlowestPace - (score() > 0 ? float(roll(score())) / 10 : 0));
    generateEvent();
}

// Picks a random hole, and puts a creature there if the hole is free. With n free holes, only the first n holes can be
// picked. So the more creatures there are, the fewer new ones appear.
void Hunt::generateEvent()
{
    const int free = countOf(kNobody);
    if (free == 0)
        return;
    const int chance = roll(10), hole = roll(free);
    // Out of ten draws, on average six give a small monster, two a big one, one the toad and one
    // the heroine.
    const auto creature = chance < 6 ? kSmallMonster : chance < 8 ? kBigMonster : chance < 9 ? kGoldenToad : kHeroine;
    if (m_holes[hole].creature != kNobody)
        return;
    auto* sprite = Sprite::create(format("publish/Card/%s.png", pictureOf(creature)));
    // Nothing has been entered for the hole yet, so it stays free if the picture is missing.
    if (!sprite)
        return;
    m_holes[hole] = { creature, sprite };
    holeNode(hole).addChild(sprite, 0, hole);
    // The creature jumps up, stays for a while and then reports that its time is up. vacate stops
    // this sequence, so a creature that was hit no longer reports.
    sprite->runAction(Sequence::create(JumpTo::create(kLeap, targetOf(hole), 50, 1), Delay::create(stayOf(creature)),
        Call::create(UiAction<>([this, hole] { onJumpWaitOver(hole); }).on(this))));
}

const char* Hunt::pictureOf(Creature creature) const
{
    static constexpr const char* kSmall[] = { "g_xiyi", "g_xiyi1", "g_zhizhujing", "g_zhizhujing1", "g_dujiaoshe",
        "g_hongsemangshe", "g_hamajing", "g_hamajing1", "g_hongsemangshe1", "jiutoushe", "wudujuxie", "g_mifeng",
        "g_mifeng1", "heibao" };
    static constexpr const char* kBig[] = { "huoqilin", "jinchifenghuang", "g_hongfeilong" };
    static constexpr const char* kHeroines[] = { "velkasmi", "dunselvia", "mavrel", "oki" };
    switch (creature) {
    case kSmallMonster: return kSmall[roll(std::size(kSmall))];
    case kBigMonster: return kBig[roll(std::size(kBig))];
    // Counts the heroines who are already out, which works because the new one isn't entered in
    // m_holes yet. The first gets picture 0, a second one picture 1, and from the fourth on the
    // last picture is used.
    case kHeroine: return kHeroines[std::min<size_t>(countOf(kHeroine), std::size(kHeroines) - 1)];
    default: return "jinchan";
    }
}

float Hunt::stayOf(Creature creature) const
{
    // At 30 points, a small monster stays for 0.8 - 0.3 = 0.5 seconds. A big one would be down to
    // 0.2 and stays for the minimum of 0.3. The toad and the heroine don't get faster.
    const float haste = float(score()) / 100;
    switch (creature) {
    case kSmallMonster: return std::max(0.3f, 0.8f - haste);
    case kBigMonster: return std::max(0.3f, 0.5f - haste);
    case kGoldenToad: return 0.5f;
    default: return 1;
    }
}

void Hunt::strike(int hole)
{
    // The number comes from a tag in the scene file, so its range is checked before it's used as
    // an index.
    if (!isPlaying() || hole < 0 || hole >= kHoles)
        return;
    // Empties the hole at once, so a second tap on the same creature finds nothing and scores
    // nothing.
    auto [creature, sprite] = vacate(hole);
    if (!sprite)
        return;
    if (creature == kSmallMonster || creature == kBigMonster)
        sprite->runAction(Sequence::create(
            ShakeAction::create(0.5f, 0.3f, 0, 1, false), FadeOut::create(0.1f), RemoveSelf::create()));
    else
        sink(*sprite);
    showHit(hole, *sprite);
    // Hitting the heroine costs a life and gives no points.
    if (creature == kHeroine)
        return showHurt(kPunch);
    sound(creature == kSmallMonster ? "bugsdead" : creature == kBigMonster ? "drangondead" : "zhengque");
    // Comes last, because these points can end the round and open the story.
    addScore(creature == kSmallMonster ? 1 : creature == kBigMonster ? 2 : 5);
}

void Hunt::onJumpWaitOver(int hole)
{
    // If the round ended in the meantime, the creature stays in its hole's entry, and onPhase
    // removes it later.
    if (!isPlaying())
        return;
    auto [creature, sprite] = vacate(hole);
    if (!sprite)
        return;
    sink(*sprite);
    // Letting the toad or the heroine go costs nothing. Only a monster that wasn't hit in time
    // goes on to take a life.
    if (creature == kGoldenToad || creature == kHeroine)
        return sound(creature == kHeroine ? "nvxixi" : "dsv_01");
    // The sprite itself is already sinking, so a copy of it makes the leap at the player.
    showPounce(hole, *sprite);
    showHurt(creature == kSmallMonster ? kBite : kClaw);
}

Hunt::Hole Hunt::vacate(int hole)
{
    auto left = std::exchange(m_holes[hole], {});
    // Also cancels the pending call of onJumpWaitOver. Otherwise it could come later and drive out
    // the next creature in this hole.
    if (left.sprite)
        left.sprite->stopAllActions();
    return left;
}

void Hunt::sink(Sprite& sprite)
{
    // Moves back to the origin of the hole's node, where the leap began, and then removes the
    // sprite.
    sprite.runAction(Sequence::create(MoveTo::create(kLeap, { 0, 0 }), RemoveSelf::create()));
}

void Hunt::showHit(int hole, Sprite& sprite)
{
    // Flashes red twice within 0.2 seconds. This runs alongside the action with which strike
    // removes the sprite.
    sprite.runAction(
        Repeat::create(Sequence::create(TintTo::create(0.05f, 255, 0, 0), TintTo::create(0.05f, 255, 255, 255)), 2));
    if (auto* mark = ZQCCBNode::create("publish/story/play/hunt_hurt.ccbi")) {
        mark->setPosition(targetOf(hole));
        holeNode(hole).addChild(mark);
        mark->runAction(Sequence::create(Delay::create(1), RemoveSelf::create()));
    }
}

void Hunt::showPounce(int hole, const Sprite& sprite)
{
    auto* ghost = Sprite::createWithFrame(sprite.getFrame());
    ghost->setPosition(targetOf(hole));
    holeNode(hole).addChild(ghost);
    ghost->runAction(
        Sequence::create(Spawn::create(ScaleTo::create(0.3f, 1.5f), FadeOut::create(0.6f)), RemoveSelf::create()));
}

void Hunt::showHurt(Hurt hurt)
{
    // May end the game. The effects below are still shown for the last life.
    loseLife();
    if (auto& shown = m_hurts[hurt]) {
        shown->setVisible(true);
        shown->runAnimationByName("Default Timeline");
        // The whole screen jumps to 105 percent and returns within a tenth of a second. The way
        // back leads to exactly 1, so hits in quick succession don't leave it enlarged.
        runAction(Sequence::create(ScaleBy::create(0.01f, 1.05f), ScaleTo::create(0.09f, 1)));
    }
    auto& red = node("red");
    red.stopAllActions();
    // Hides the red again in case the last blink was stopped while it was visible.
    red.setVisible(false);
    red.runAction(Blink::create(0.1f, 1));
    sound(hurt == kBite ? "fightguaiwu" : hurt == kClaw ? "drangonfight" : "fightquanjiao");
    if (hurt == kPunch)
        sound("nvheng");
}

}

void addHunt()
{
    ViewRegistry::add<Hunt>(kHuntGameView);
}
