/*
 * Plays single attacks between the fighters of ActorsTest and checks when values land, what pops
 * up and where everyone stands afterwards. A typical test builds a record with attack() and
 * entry(), gives it to an AttackSection, calls begin(), measures with whenHealthIs() and lets
 * finish() update the section to its end. All of these measure on one clock, which begin() resets
 * and which a direct call of run() doesn't advance. The fighters belong to the movie and keep
 * their health from one section to the next, so a test that plays several sections has to vary the
 * values or create the fighters again.
 */
#include "tests/battle/actors.h"

#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleCard.h"
#include "Battle/section/AttackSection.h"
#include "Battle/section/SkillTipSection.h"
#include "ParticleSystem/ZQParticleNode.h"

using namespace engine;

class Attack : public ActorsTest { };

TEST_F(Attack, TimesComeFromTheTableUnlessTheClientKnowsBetter)
{
    for (int id : { kLabelled, 65, 730, 731, 903 }) {
        // The five rows get the same times, so any difference in the expected values below comes
        // from the client's own rules. Skill 65 differs just in its shaking and its count type.
        auto& row = changeSkill(id);
        row.set_hurt_delaytime(500);
        row.set_hurt_time(1200);
        row.set_fullshock_particleon(id != 65);
        row.set_hurt_count_type(id != 65);
    }
    const struct {
        int skill;
        AttackInfo::PlayType play;
        float delay, time;
        bool many, shakes;
    } rows[] = {
        { kLabelled, AttackInfo::kChanted, 0.5f, 1.2f, true, true },
        { 65, AttackInfo::kChanted, 0.2f, 1.3f, true, false },
        { 730, AttackInfo::kChanted, 0.2f, 3.2f, true, true },
        { 731, AttackInfo::kTitledBlow, 0.6f, 0.6f, false, true },
        { 903, AttackInfo::kPlainBlow, 0.3f, 0.3f, false, true },
        { 123456, AttackInfo::kNothing, 0, 0, false, false },
    };
    // The count type is overruled too: 65 has it off and still hits many, while 903 has it on and
    // hits one. The shaking keeps the table's times, so 730 hurts after 0.2 s but shakes after 0.5
    // s. An unknown skill leaves everything at zero.
    for (const auto& row : rows) {
        SCOPED_TRACE(row.skill);
        AttackInfo info;
        info.Init(row.skill);
        EXPECT_EQ(info.m_playType, row.play);
        EXPECT_FLOAT_EQ(info.m_hurtDelay, row.delay);
        EXPECT_FLOAT_EQ(info.m_hurtTime, row.time);
        EXPECT_EQ(info.m_isMany, row.many);
        EXPECT_FLOAT_EQ(info.m_shakeDelay, row.shakes ? 0.5f : 0);
        EXPECT_FLOAT_EQ(info.m_shakeTime, row.shakes ? 1.2f : 0);
    }
}

TEST_F(Attack, ABlowLandsAtTheTargetAndTheAttackerComesHome)
{
    // Health is taken from the record as it stands and the change is merely displayed. That is why
    // the attacker can drop from 100 to 90 under a "+25".
    AttackSection section(attack(kSword, entry(kHero, 90, 25), { entry(kFoe, 40, -600) }));
    begin(section);
    EXPECT_NEAR(whenHealthIs(kFoe, 40), 0.6, kFewFrames);
    // During the blow the attacker hangs below the target's move node, so it follows the target's
    // movements. It has to be moved back to its own root afterwards.
    EXPECT_EQ(actor(kHero)->getMoveNode()->getParent()->getParent(), actor(kFoe)->getMoveNode());
    // The record carries a score for each side, 300 and 400. Unmirrored, the first one counts.
    EXPECT_EQ(BattleUIManager::Instance()->getScore(), 300);
    EXPECT_NEAR(whenHealthIs(kHero, 90), 1.0, kFewFrames);
    finish(section);
    run(0.05);
    EXPECT_EQ(pops(), Texts { "-600" });
    // The attacker's own number pops up on its card's front layer, while the target's is on the
    // layer in front of all cards.
    EXPECT_EQ(popsOn(actor(kHero)->getFrontLayer()), Texts { "+25" });
    EXPECT_EQ(actor(kHero)->getRescue(), 30);
    EXPECT_TRUE(isHome(kHero) && isHome(kFoe));
}

// Every card must have the timelines for these attacks. A missing one is reported as a flaw.
TEST_F(Attack, EveryPlainBlowPlaysBothWaysWithEveryAnswer)
{
    // Coarser frames keep this affordable: 11 skills, 2 directions and 3 flags make 66 sections.
    frameTime = 0.05;
    for (int skill : { 731, 901, 902, 903, 904, 905, 906, 907, 908, 909, 910 })
        for (auto [from, to] : { std::pair { kHero, kFoe }, { kFoe, kHero } })
            for (int flag : { 0, 2, 4 }) { // bit numbers: critical hit, dodge, counter-attack
                SCOPED_TRACE(testing::Message() << skill << " from " << int(from) << " flag " << flag);
                AttackSection section(attack(skill, entry(from, 80), { entry(to, 70, -5, { flag }) }));
                begin(section);
                finish(section);
                run(0.1);
                EXPECT_TRUE(isHome(from) && isHome(to));
                EXPECT_EQ(actor(to)->getMaxHp(), 70);
            }
}

TEST_F(Attack, BlowsOnSeveralLandOneAfterTheOtherAndAnEmptySlotKeepsItsTime)
{
    // Nobody stands in slot 29. Its entry must be passed over without shortening the rhythm of 0.5
    // s between blows.
    AttackSection section(attack(kSword, entry(kHero, 100, 0, { 0 }),
        { entry(kFoe, 10, -1), entry(kFoe2, 20, -1), entry(29, 1, -1), entry(kFoe3, 30, -1) }));
    begin(section);
    EXPECT_NEAR(whenHealthIs(kFoe, 10), 0.6, kFewFrames);
    EXPECT_NEAR(whenHealthIs(kFoe2, 20), 1.1, kFewFrames);
    // The third blow, at 1.6 s, goes to the empty slot, so the fourth lands at 0.6 + 3 × 0.5 = 2.1
    // s.
    EXPECT_NEAR(whenHealthIs(kFoe3, 30), 2.1, kFewFrames);
    finish(section);
}

TEST_F(Attack, ADodgeShowsNoNumberButItsValuesApply)
{
    AttackSection section(attack(kSword, entry(kHero, 100), { entry(kFoe, 55, -9, { 2 }) }));
    begin(section);
    finish(section);
    EXPECT_EQ(actor(kFoe)->getMaxHp(), 55);
    EXPECT_EQ(pops(), Texts {});
    // The mark of a dodge must not outlast the section, or it would affect the next hit on this
    // fighter.
    EXPECT_FALSE(actor(kFoe)->IsDodge());
}

TEST_F(Attack, AThrowerIsAtRestAtOnceAndAThrownHealHoldsItsTarget)
{
    AttackSection section(attack(kDarts, entry(kHero, 100), { entry(kFriend, 100, 50) }));
    begin(section);
    // A thrower doesn't leave its place, so it is free right after the start. The section still
    // goes on, because the target is busy until the heal is over.
    EXPECT_TRUE(actor(kHero)->IsFinished());
    EXPECT_NEAR(finish(section), 0.3 + 0.2, kFewFrames);
}

TEST_F(Attack, AChantHitsAllAtOnceAfterItsAnnouncement)
{
    // The announcement delays the hit, and type 2 has none. A caster with an assist appears in a
    // longer scene, so its hit comes at 1.4 + 0.6 = 2.0 s.
    const struct {
        int tiptype;
        int8_t caster;
        double chant;
    } rows[] = { { 0, kHero, 0.4 }, { 1, kHero, 0.4 }, { 2, kHero, 0 }, { 0, kCaller, 1.4 } };
    auto& skill = changeSkill(kLabelled);
    skill.set_hurt_delaytime(600);
    skill.set_nameicon("publish/font/font_jineng_02.fnt");
    for (int health = 90; const auto& row : rows) {
        // The decrement gives each pass a new health, from 89 down to 86. With a repeated value
        // whenHealthIs() would return at once, because the target still has it from the pass
        // before.
        SCOPED_TRACE(--health);
        skill.set_tiptype(row.tiptype);
        AttackSection section(attack(
            kLabelled, entry(row.caster, 100, 0, { 4 }), { entry(kFoe, health, -1), entry(kFoe2, health, -1, { 3 }) }));
        begin(section);
        EXPECT_NEAR(whenHealthIs(kFoe, float(health)), row.chant + 0.6, kFewFrames);
        // No time is allowed to pass after the first target's change, which shows that both are
        // hit in the same frame.
        EXPECT_EQ(actor(kFoe2)->getMaxHp(), health);
        finish(section);
        EXPECT_EQ(actor(kFoe)->getFrontLayer()->getChildrenCount(), 0) << "it waits for its effects";
    }
    EXPECT_EQ(actor(kHero)->getSkillTitle()->getString(), skill.name());
}

TEST_F(Attack, WhoIsKilledWhileCastingDiesHoweverTheSkillWasAnnounced)
{
    // The two casters take different paths: kHero's title is shown on its card, while kCaller is
    // announced by its assist. Death must follow in both cases.
    for (int8_t caster : { kHero, kCaller }) {
        changeSkill(kLabelled).set_tiptype(0);
        AttackSection section(attack(kLabelled, entry(caster, 0, -9, { 4 }), { entry(kFoe, 50, -1, { 4 }) }));
        begin(section);
        finish(section);
        EXPECT_TRUE(actor(caster)->IsDie());
    }
}

TEST_F(Attack, AnEffectOnHalfTheFieldLiesOnTheRightHalf)
{
    auto& skill = changeSkill(kLabelled);
    skill.set_full_particleresname("meteors");
    const struct {
        int8_t caster;
        int place;
        const char* file;
        float y;
    } rows[] = { { kHero, 1, "_down", 150 }, { kHero, 2, "_up", 570 }, { kFoe, 1, "_up", 570 },
        { kFoe, 2, "_down", 150 } };
    // The place is relative to the caster's side. Place 1 is the lower half, at 150, for kHero but
    // the upper half, at 570, for kFoe.
    for (const auto& row : rows) {
        skill.set_full_particlepos(row.place);
        AttackSection section(attack(kLabelled, entry(row.caster, 100), { entry(kFriend, 100) }));
        // The section is deliberately not finished. Its destruction at the end of the pass has to
        // remove the effect, or the next pass would count two.
        begin(section);
        int found = 0;
        for (const auto& child : front()->getChildren())
            if (auto* layer = as<ZQParticleNode>(child); layer && layer->fileName.starts_with("particles/meteors")) {
                EXPECT_EQ(layer->fileName, std::string("particles/meteors") + row.file + ".ptx");
                EXPECT_EQ(layer->getPosition(), (Point { 320, row.y }));
                ++found;
            }
        EXPECT_EQ(found, 1) << "and those of a section that is gone went with it";
    }
}

TEST_F(Attack, AThrownEffectPointsAlongTheThrow)
{
    changeSkill(kLabelled).set_attacktype(1);
    AttackSection section(attack(kLabelled, entry(kHero, 100), { entry(kFoe2, 50, -1) }));
    begin(section);
    const Point way = actor(kFoe2)->GetPosition() - actor(kHero)->GetPosition();
    // The target must be off to one side. Straight ahead the rotation would be the same for either
    // sign, and a mirrored angle would go unnoticed.
    ASSERT_LT(way.x, 0);
    // An effect that isn't rotated flies upwards. Its rotation is in degrees, counter-clockwise.
    const float leftwards = way.angle() * 57.29578f - 90;
    // The factor turns radians into degrees, and 90 is subtracted because the unrotated effect
    // points up. A throw straight to the left has an angle of 180 and so a rotation of 90.
    EXPECT_NEAR(actor(kFoe2)->getFrontLayer()->getFirstChild()->getRotation(), leftwards, 0.01);

    section.CreateThrowParticle(*actor(kHero), *actor(kFoe2), "meteors_up", 0.2f);
    const auto children = front()->getChildren();
    // Of the nodes on the layer, the thrown one is recognised by its running action. The search
    // uses a copy of the list, so the iterator stays valid while the game runs on.
    const auto flying =
        std::ranges::find_if(children, [](const auto& child) { return child->getRunningActionCount(); });
    ASSERT_NE(flying, children.end());
    // Just longer than the flight of 0.2 s, so the effect has arrived but can still be examined.
    run(0.22);
    EXPECT_EQ((*flying)->getPosition(), actor(kFoe2)->GetPosition());
    EXPECT_NEAR((*flying)->getRotation(), leftwards, 0.01);
}

TEST_F(Attack, ARevivedOneHasItsHealthAgainOnEveryReplay)
{
    AttackSection section(attack(kSword, entry(kFoe, 100), { entry(kHero, 45, -999, { 6 }) }));
    begin(section);
    run(0.1);
    // The section is skipped once before the replays, to show that neither a skip nor a full play
    // uses up what the record says.
    section.DoSkip();
    for (int play = 0; play < 2; ++play) {
        movie->CreateBattleActor({ kHero, 100, 95 });
        movie->CreateBattleActor({ kFoe, 100, 10008 });
        begin(section);
        // The record ends with 45, but the blow first takes the health to 0. The 45 comes with the
        // revival, after the fall.
        EXPECT_NEAR(whenHealthIs(kHero, 0), 0.6, kFewFrames);
        finish(section);
        EXPECT_EQ(living().at(kHero), 45);
        // The fall moves the body and the base, so both must be back in place for the next play.
        EXPECT_NEAR(actor(kHero)->getBodyNode()->getPositionY(), 0, 0.01);
        EXPECT_NEAR(actor(kHero)->getBottomNode()->getPositionY(), 0, 0.01);
    }
}

TEST_F(Attack, AHitBelongsToItsActorAndNotToTheSlot)
{
    AttackSection section(attack(kSword, entry(kHero, 100), { entry(kFoe, 40, -600) }));
    begin(section);
    run(0.4);
    ASSERT_TRUE(actor(kHero)->isAway());
    // Replaces the target while the attacker is hanging below it and before the blow lands at 0.6
    // s. The attacker must not vanish with the old node.
    movie->CreateBattleActor({ kFoe, 77, 10008 });
    EXPECT_TRUE(isHome(kHero));
    run(1);
    finish(section);
    // The blow was meant for the former actor, so the newcomer in the same slot keeps its 77.
    EXPECT_EQ(actor(kFoe)->getMaxHp(), 77);
    EXPECT_TRUE(isHome(kHero));
}

TEST_F(Attack, ASkipBringsTheAttackerHomeAndTheValuesAtOnce)
{
    AttackSection section(attack(kSword, entry(kHero, 80, -1), { entry(kFoe, 40, -600) }));
    section.DoSkip(); // ignored, because the section hasn't begun
    EXPECT_EQ(actor(kFoe)->getMaxHp(), 100);
    begin(section);
    // Stops before the blow lands at 0.6 s, so that the values below can only come from the skip.
    run(0.4);
    section.DoSkip();
    // A second skip must change nothing.
    section.DoSkip();
    EXPECT_TRUE(isHome(kHero));
    EXPECT_EQ(actor(kHero)->getMaxHp(), 80);
    EXPECT_EQ(actor(kFoe)->getMaxHp(), 40);
    // This passes the moment at which the blow would have landed. A number popping up now would
    // mean that a delayed hit survived the skip.
    run(0.4);
    EXPECT_EQ(pops(), Texts {});
}

TEST_F(Attack, FromTheOtherSideAllIsMirroredAlsoThoseWhoJoin)
{
    // The sides are 15 slots apart. Mirroring turns 22 into 7, 6 into 21 and the newcomer's 25
    // into 10, and it must be done before the section begins.
    AttackSection section(attack(kSword, entry(kHero + 15, 100), { entry(kFoe - 15, 40, -1) }), { { 25, 60, 95 } });
    section.HandleForPVP();
    begin(section);
    finish(section);
    EXPECT_EQ(actor(kFoe)->getMaxHp(), 40);
    EXPECT_EQ(living().at(10), 60);
    EXPECT_FALSE(actor(25));
    EXPECT_FALSE(movie->getScene()->getCard(actor(10)->getRenderCardIndex())->isVisible());
    // The pairs of scores and rage change sides as well, so the second values, 400 and 20, are now
    // the player's own.
    EXPECT_EQ(BattleUIManager::Instance()->getScore(), 400);
    EXPECT_EQ(BattleUIManager::Instance()->getCurRageRatio(), 20);
}

TEST_F(Attack, OddStepsEnd)
{
    overlookFlaws();
    frameTime = 0.05;
    movie->CreateBattleActor({ 23, 100, 99999 }); // there is no card for the id 99999
    // The steps cover missing fighters, slots out of range, a fighter who hits itself, one without
    // a card, and a change of INT_MIN, which has no positive counterpart in an int. Their order
    // matters: the last step needs the foe that the one before it kills.
    const CProto::ProtoBattleSkillInfo steps[] = {
        { kSword, {}, {}, {}, {}, {}, {} }, attack(kSword, entry(kHero, 100), {}),
        attack(kSword, entry(-1, 100), { entry(99, 1, -1) }),
        attack(kSword, entry(kHero, 100), { entry(kHero, 90, -1, { 4 }) }),
        attack(kSword, entry(kHero, 100, 0, { 0 }), { entry(kFoe, 90, -1), entry(kHero, 90, -1) }),
        attack(kSword, entry(23, 100), { entry(kHero, 90, INT_MIN, { 4 }) }),
        attack(kDarts, entry(kHero, 100), { entry(23, 90, -1, { 2 }) }),
        attack(kLabelled, entry(23, 100), { entry(23, 0, -1, { 3, 6, 7, 8 }) }),
        attack(kSword, entry(kHero, 100), { entry(kFoe, 0, -1) }),
        attack(kSword, entry(kFoe, 0), { entry(kFoe, 0, -1) }), // both fighters are already dead
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(&step - steps);
        AttackSection section(step);
        begin(section);
        finish(section);
        run(1);
        // The fighters are shared by all steps, so an attacker left away from home would spoil the
        // following ones.
        EXPECT_FALSE(actor(kHero)->isAway());
    }
    EXPECT_TRUE(actor(kFoe)->IsDie());
}

TEST_F(Attack, ATitleOnTheCardHoldsNothingUpButTheGrandOneDoes)
{
    changeSkill(kLabelled).set_nameicon("publish/font/font_jineng_01.fnt");
    SkillTipSection section(kLabelled, kHero + 15);
    section.HandleForPVP();
    begin(section);
    // A title on the card takes no time of its own, so the section is over at the first update.
    EXPECT_EQ(finish(section), 0);
    EXPECT_EQ(actor(kHero)->getSkillTitle()->getString(), changeSkill(kLabelled).name());

    // The probe serves to find the node that holds the overlays. It is in the list itself, so it
    // is included in `bare`.
    auto* probe = Node::create();
    movie->getScene()->addOverlay(probe);
    const Node* overlays = probe->getParent();
    const int bare = overlays->getChildrenCount();
    section.showActorReady();
    run(0.4);
    look("skill_title");
    EXPECT_EQ(overlays->getChildrenCount(), bare + 1);
    // The clock still stands at 0, because run() doesn't advance it. The grand title thus lasts
    // 0.4 + 0.8 = 1.2 s in all.
    EXPECT_NEAR(finish(section), 0.8, kFewFrames);
    EXPECT_EQ(overlays->getChildrenCount(), bare);
    EXPECT_TRUE(actor(kHero)->getBodyNode()->isVisible());
}
