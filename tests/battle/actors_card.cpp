// A single fighter's card: its bars, base and death. Also the class that manages the card's effects.
#include "tests/battle/actors.h"

#include "Battle/ParticleManager.h"
#include "Battle/render/BattleCard.h"
#include "Battle/section/AttackSection.h"
#include "Battle/section/SuperAttackSection.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "ParticleSystem/ZQParticleNode.h"

using namespace engine;

class Actor : public ActorsTest {
protected:
    // Finds a part by its order and height, since the parts have no names. Both must match
    // exactly, so a change of the layout has to be repeated in the two functions below. Returns
    // null if there is no such part.
    Node* partOfBase(int slot, int z, float y) const
    {
        for (const auto& part : actor(slot)->getBottomNode()->getChildren())
            if (part->getZOrder() == z && part->getPositionY() == y)
                return part;
        return nullptr;
    }
    BattleProgressBar* gauge(int slot) const { return as<BattleProgressBar>(partOfBase(slot, 100, -48)); }
    Node* flash(int slot) const { return partOfBase(slot, 200, -50); }
};

TEST_F(Actor, TheBaseCracksAtAFifthAndTheRenderCardFollows)
{
    auto& hero = *actor(kHero);
    for (auto [health, cracked] : { std::pair { 20.5f, false }, { 20.0f, true }, { -5.0f, true }, { 60.0f, false } }) {
        hero.SetMaxHp(health, true);
        // Full health is 100, so the limit is 20: at 20.5 the base is whole, at exactly 20 it is
        // cracked. Recovering to 60 must make it whole again.
        EXPECT_EQ(hero.getBottom()->isVisible(), !cracked) << health;
        // The render card's bar stops at 0 even when the health goes below it.
        EXPECT_EQ(
            movie->getScene()->getCard(hero.getRenderCardIndex())->getHPBar()->getPercent(), std::max(health, 0.0f));
    }
    const int fallen = movie->CreateBattleActor({ kFoe, 0, 10008 })->getRenderCardIndex();
    EXPECT_EQ(movie->getScene()->getCard(fallen)->getHPBar()->getPercent(), 0);
}

TEST_F(Actor, AFullGaugeShinesUntilTheAssistComes)
{
    // kHero has no assist, so its gauge is hidden and the flash doesn't exist at all.
    EXPECT_FALSE(gauge(kHero)->isVisible() || flash(kHero));
    actor(kFoe)->SetRescue(100, 0);
    EXPECT_EQ(actor(kFoe)->getRescue(), 0) << "the enemies of a stage have no gauge";

    // 99.9 might be displayed as full, but the shine must wait for exactly 100.
    for (auto [value, shines] : { std::pair { 99.9f, false }, { 100.0f, true } }) {
        actor(kCaller)->SetRescue(value, 0);
        run(2);
        EXPECT_EQ(flash(kCaller)->isVisible(), shines);
    }
    // Being visible isn't enough, since a flash whose animation has stopped would be a still
    // picture.
    EXPECT_TRUE(as<ZQCCBNode>(flash(kCaller))->getAnimationManager()->isRunning());
    actor(kCaller)->Assist(0, kLabelled);
    EXPECT_NEAR(when([&] { return actor(kCaller)->IsFinished(); }), 1.95, 0.1);
    EXPECT_FALSE(flash(kCaller)->isVisible());
    EXPECT_EQ(gauge(kCaller)->getPercent(), 0);
}

TEST_F(Actor, MovesEndWhateverIsMissing)
{
    overlookFlaws();
    frameTime = 0.05;
    auto& hero = *actor(kHero);
    // Each move lacks something, such as a timeline, an effect or a panel. The removal of the
    // sheet also affects the Parry after it, so these two stay last.
    const std::function<void()> moves[] = {
        [&] { hero.Attack(*actor(kFoe), "none", 2, "", true); },
        [&] { hero.Emit(*actor(kFoe), "none.ccbi", 2, kThreeDarts, true); },
        [&] { hero.hurt02({}, 0, "none", true); },
        [&] { hero.setAssist(10001), hero.Assist(0, 0); },
        [&] { hero.setAssist(95), hero.Assist(0, 0); }, // the hero's card was built without a panel for assists
        [&] { FrameCache::removeSheet("publish/Game/font_game.plist"), hero.Dodge(0); },
        [&] { hero.Parry(0); },
    };
    for (const auto& move : moves) {
        move();
        // The move must have started, or the wait for its end would prove nothing. Then it has to
        // end within 3 s even though no animation reports back.
        EXPECT_FALSE(hero.IsFinished()) << &move - moves;
        EXPECT_TRUE(runUntil([&] { return hero.IsFinished(); }, 3)) << &move - moves;
        EXPECT_FALSE(hero.isAway());
    }
}

TEST_F(Actor, ItDiesOnceAndNoOtherMoveCutsThatShort)
{
    auto& foe = *actor(kFoe);
    foe.setWillDie(true);
    // Starts the death that was requested by setWillDie. The two calls after it would normally
    // change the state or its duration, but the full 0.957 s must pass.
    foe.DoEnd();
    foe.busyFor(0.2f);
    foe.SetMaxHp(0, true);
    EXPECT_NEAR(when([&] { return foe.IsFinished(); }), 0.957, kFewFrames);
    EXPECT_TRUE(foe.IsDie());
    // A late hit on a dead fighter must neither revive it nor show it again.
    foe.Hurt(0, 0, 20, true);
    run(0.4);
    EXPECT_TRUE(foe.IsDie());
    EXPECT_FALSE(foe.getBodyNode()->isVisible() || foe.getBottomNode()->isVisible());
}

TEST_F(Actor, ARevivalRestoresWhatWasThereAndNoMore)
{
    auto& hero = *actor(kHero);
    hero.SetMaxHp(0, true);
    hero.setWillDie(true);
    // The revival has to be known before DoEnd, which starts the death that leads to it.
    hero.setBackToLife(10, 60);
    hero.DoEnd();
    // Waits for the death and the revival. The duration doesn't matter here, so the result isn't
    // used.
    when([&] { return hero.IsFinished(); });
    EXPECT_EQ(hero.getMaxHp(), 10);
    EXPECT_EQ(hero.getRescue(), 60);
    // Dying changes the look of the body, and the revival has to undo that completely.
    EXPECT_EQ(hero.getBody()->getOpacity(), 255);
    EXPECT_EQ(hero.getBody()->getColor(), Color {});
    EXPECT_FALSE(hero.getBottom()->isVisible()) << "so weak, it stands on the cracked base";
    // The rescue value of 60 is restored, but kHero had no visible gauge before and must not gain
    // one.
    EXPECT_FALSE(gauge(kHero)->isVisible());
}

TEST_F(Actor, ItLeavesNothingOnTheField)
{
    auto count = [&] { return front()->getChildrenCount() + movie->getScene()->getCardRoot()->getChildrenCount(); };
    const int before = count();
    movie->CreateBattleActor({ 10, 100, 95, 95 })->Attack(*actor(kFoe), "pugong01_up", 1, "", false);
    // By now the fighter is in the middle of its attack, with its move node outside its own root.
    // Removing the root alone would leave that node behind.
    run(0.4);
    // A weak reference doesn't keep the node alive, so it shows whether the node was really freed
    // and not merely detached.
    const WeakRef<Node> away = actor(10)->getMoveNode();
    movie->RemoveBattleActor(10);
    run(0.05);
    EXPECT_EQ(count(), before);
    EXPECT_FALSE(away);
}

TEST_F(Actor, EachReactionHasItsWordAndTheFirstFiveAnAfterimageInTheirColour)
{
    // Color {} in the row of the parry is an afterimage in the default colour, whereas {} in the
    // last two rows means that there is none.
    const struct {
        ACTOR_FONT_TYPE type;
        std::optional<Color> ghost;
    } rows[] = { { kComboFont, Color { 255, 127, 0 } }, { kDodgeFont, Color { 0, 255, 0 } }, { kParryFont, Color {} },
        { kStrikeBackFont, Color { 255, 127, 0 } }, { kCriticalFont, Color { 255, 0, 0 } }, { kBareCriticalFont, {} },
        { kBareStrikeBackFont, {} } };
    frameTime = 0.05;
    auto& hero = *actor(kHero);
    for (const auto& row : rows) {
        SCOPED_TRACE(row.type);
        hero.showFont(row.type, 0);
        hero.showShadow(row.type, 0);
        run(0.3);
        EXPECT_EQ(hero.getFrontLayer()->getChildrenCount(), 1);
        std::optional<Color> ghost;
        // The afterimage is the sprite batch in the actor's root. If there is none, `ghost` stays
        // empty and matches the last two rows.
        for (const auto& layer : hero.getRoot()->getChildren())
            if (as<SpriteBatch>(layer))
                ghost = as<Sprite>(layer->getFirstChild())->getColor();
        EXPECT_EQ(ghost, row.ghost);
        // Word and afterimage must be gone before the next row, or its counts would include them.
        run(1);
        EXPECT_EQ(hero.getFrontLayer()->getChildrenCount(), 0);
    }
}

TEST_F(Actor, OneBlowIsNoCombo)
{
    frameTime = 0.05;
    auto& hero = *actor(kHero);
    for (int hits : { 1, 2 }) {
        hero.Attack(*actor(kFoe), "pugong01_up", hits, "", false);
        bool isCalled = false;
        for (int moment = 0; moment < 80; ++moment) {
            run(0.05);
            // The word disappears by itself, so it is looked for in each of the 80 frames, 4 s in
            // all. A single look at the end would miss it.
            isCalled |= hero.getFrontLayer()->getChildrenCount() > 0;
        }
        EXPECT_EQ(isCalled, hits > 1) << hits;
    }
}

TEST_F(Actor, WhatNoSectionAsksForWorksToo)
{
    auto& hero = *actor(kHero);
    hero.SetState(BattleActor::kBusy);
    // The callback is called directly, without a section, and must release the fighter from the
    // busy state set above.
    BattleImpacter(impact(1, {}, entry(kHero, 100))).delayCallback();
    EXPECT_TRUE(hero.IsFinished());

    SuperAttackSection::CreateDieParticle(hero);
    ASSERT_EQ(hero.getBackLayer()->getChildrenCount(), 1);
    EXPECT_EQ(hero.getBackLayer()->getFirstChild()->getPosition(), Point {});

    // The log is emptied first, so that the one line counted below can come from this record
    // alone.
    clearRecentLog();
    AttackSection(attack(kSword, entry(kHero, 100), { entry(kFoe, 1), entry(kFoe2, 1) })).LogCC();
    EXPECT_EQ(std::ranges::count(recentLog(), "defender size :[2]"), 1);
}

TEST_F(Actor, HandlersHearOnceOfEachLayerThatEndsByItself)
{
    struct Counter : MParticleFinishHandler {
        void HandleParticleFinish(Node*) override { ++ended; }
        int ended = 0;
    } counter;
    auto* particles = ParticleManager::Instance();
    particles->setParticleHandler(&counter);
    // Registering the same handler twice must not double its calls. Otherwise the count at the end
    // would be 4.
    particles->setParticleHandler(&counter);
    auto gone = std::make_unique<Counter>();
    particles->setParticleHandler(gone.get());
    // This handler is destroyed while it is still registered. The layers that end later must not
    // call it.
    gone.reset();

    const auto layers =
        particles->CreateParticle("particles/hit_none.ptx", {}, { nullptr, front(), front(), front() }, 1);
    ASSERT_EQ(layers.size(), 4u);
    // Of the four layers, the first has no parent and the last is removed by hand. That leaves two
    // that end by themselves and are reported.
    particles->DestoryParticle(layers[3]);
    run(0.9);
    // Still 0 although a layer was destroyed before, so a removal by hand isn't reported as an
    // ending.
    EXPECT_EQ(counter.ended, 0);
    run(2);
    EXPECT_EQ(counter.ended, 2);
    EXPECT_FALSE(layers[1]->getParent() || layers[2]->getParent());
}
