// Lasting effects, the gods' attacks, and the damage numbers of both.
#include "tests/battle/actors.h"

#include "Battle/render/actions/subActions/BloodPopAction.h"
#include "Battle/section/AttackSection.h"
#include "Battle/section/BuffSection.h"
#include "Battle/section/SuperAttackSection.h"
#include "engine/node/layer.h"

using namespace engine;

// Plays single sections of a battle frame by frame and checks what they show and leave behind:
// icons and particles of lasting effects, a god on the darkened stage, and the numbers that pop
// up. A test fills a skill step, makes a section from it, calls begin, and then lets time pass
// with run, when, whenHealthIs or finish. The expected times count from begin. Some tests begin
// the same section again, so a section must be able to start over.
class Lasting : public ActorsTest {
protected:
    static constexpr int kFiredUp = 102, kMeek = 112; // impacts with the icons 1 and 11

    static CProto::ProtoBattleSkillInfo impacts(const CProto::List<CProto::ProtoBattleImpacter, uint16_t>& all)
    {
        return { -1, {}, {}, all, {}, {}, {} };
    }
    std::map<int, float> icons(int slot) const // returns each icon's x position, by the icon's id
    {
        std::map<int, float> row;
        // The row is the child with z-order 110. Two icons with one id would share a map entry, so
        // a duplicate shows only in the positions, because it widens the row.
        for (const auto& part : actor(slot)->getBottomNode()->getChildren())
            if (part->getZOrder() == 110)
                for (const auto& icon : part->getChildren())
                    row[icon->getTag()] = icon->getPositionX();
        return row;
    }
};

TEST_F(Lasting, WhatHappensToOneActorIsShownInTurn)
{
    // The hero's second impact has to wait for its first, while the foe's -30 appears together
    // with the hero's -20.
    BuffSection section(impacts({ impact(1, { kMeek }, entry(kHero, 80, -20)),
        impact(5, { 9999 }, entry(kHero, 90, 10)), impact(1, {}, entry(kFoe, 70, -30)) }));
    begin(section);
    run(0.05);
    EXPECT_EQ(pops(), (Texts { "Meek", "-20", "-30" }));
    EXPECT_NEAR(whenHealthIs(kHero, 90), 0.75, kFewFrames);
    EXPECT_NEAR(finish(section), 1.75, kFewFrames);
    EXPECT_EQ(actor(kHero)->getRescue(), 0) << "an impact leaves the gauge alone";
    run(0.2);
    EXPECT_EQ(pops(), Texts {});
}

TEST_F(Lasting, EachOperationBelongsToTheAttackOrToWhatFollows)
{
    // Both sections get the same step. Operation 1, for example, adds the icon only when the
    // BuffSection begins, and operation 2 removes it with the attack. `shown` means that the
    // BuffSection takes any time: operation 3 removes the icon there and still ends at once.
    const struct {
        int8_t op;
        bool hadIt, duringAttack, afterwards, shown;
    } rows[] = { { 0, false, true, true, true }, { 1, false, false, true, true }, { 2, true, false, false, false },
        { 3, true, true, false, false }, { 4, false, true, true, false }, { 5, false, false, true, true },
        { 6, false, true, true, false }, { 7, false, false, false, false } };
    frameTime = 0.05;
    for (const auto& row : rows) {
        SCOPED_TRACE(int(row.op));
        actor(kFoe)->setBuffIcon(1, row.hadIt ? kAddBuff : kRemoveBuff);
        auto step = attack(kDarts, entry(kHero, 100), { entry(kFoe, 100) });
        step.impacters = { impact(row.op, { kFiredUp }, entry(kFoe, 100)) };
        AttackSection blow(step);
        BuffSection after(step);
        begin(blow);
        EXPECT_EQ(icons(kFoe).contains(1), row.duringAttack);
        finish(blow);
        begin(after);
        EXPECT_EQ(icons(kFoe).contains(1), row.afterwards);
        EXPECT_EQ(finish(after) > 0, row.shown);
    }
}

TEST_F(Lasting, MarksAreThereOnceAndIconsLineUp)
{
    auto& hero = *actor(kHero);
    // The second 5 adds nothing and 8 gets no icon, so three are left. They stand 24 apart around
    // the centre, and once 14 is gone the other two move to -12 and 12.
    for (int icon : { 5, 5, 8, 14, 0 })
        hero.setBuffIcon(icon, kAddBuff);
    run(0.3);
    EXPECT_EQ(icons(kHero), (std::map<int, float> { { 5, -24 }, { 14, 0 }, { 0, 24 } }));
    hero.setBuffIcon(14, kRemoveBuff);
    run(0.3);
    EXPECT_EQ(icons(kHero), (std::map<int, float> { { 5, -12 }, { 0, 12 } }));

    const int bare = hero.getBodyNode()->getChildrenCount();
    auto file = [](const std::string& name) { return "publish/Game/Particles/buff_" + name + ".ccbi"; };
    // Nine calls with eight different names make eight particles. Of the two removals the second
    // finds nothing, which leaves 8 - 1 = 7.
    for (const char* name : { "might", "might", "guard", "haste", "mend", "weak", "daze", "burn", "poison" })
        hero.setBuffParticle(file(name), kAddBuff);
    for (const char* name : { "guard", "guard" })
        hero.setBuffParticle(file(name), kRemoveBuff);
    EXPECT_EQ(hero.getBodyNode()->getChildrenCount(), bare + 7);
    hero.clearBuffs();
    EXPECT_EQ(hero.getBodyNode()->getChildrenCount(), bare);
    EXPECT_TRUE(icons(kHero).empty());
}

TEST_F(Lasting, APetActsFirstAndARevivalIsTheSameOnAReplay)
{
    BuffSection section(impacts({ impact(1, {}, entry(kHero, 35, -99, { 1, 3 })) }), 0);
    for (int play = 0; play < 2; ++play) {
        movie->CreateBattleActor({ kHero, 100, 95 });
        begin(section);
        EXPECT_NEAR(whenHealthIs(kHero, 0), 2.2, kFewFrames);
        // The hero falls to 0 first and is back at 6.157 seconds. The entry's health of 35 is thus
        // the health after the revival.
        EXPECT_NEAR(whenHealthIs(kHero, 35), 2.2 + 1 + 0.957 + 2, kFewFrames);
        finish(section);
        EXPECT_FALSE(actor(kHero)->IsDie() || actor(kHero)->willDie());
    }
}

class Super : public ActorsTest {
protected:
    static constexpr int kDrummer = 992;

    std::string godOnStage() const
    {
        for (const auto& child : front()->getChildren())
            if (auto* file = as<ZQCCBNode>(child); file && file->getFilePath().find("god_") != std::string::npos)
                return file->getFilePath();
        return "";
    }
    bool isDark() const { return as<ColorLayer>(movie->getScene()->getCardRootBack()->getFirstChild()); }
    bool isShown(int slot) const { return actor(slot)->getBodyNode()->isVisible(); }
};

TEST_F(Super, TheGodTakesItsSidesPlaceAndTheHitsKeepTheirOwnTime)
{
    // Each side attacks once. The attacker and its ally are hidden while the god is there, but the
    // target stays visible.
    for (auto [from, ally, to] : { std::tuple { kHero, kFriend, kFoe }, { kFoe, kFoe2, kHero } }) {
        SuperAttackSection section(attack(kDrummer, entry(from, 100), { entry(to, 50, -103) }));
        begin(section);
        EXPECT_NEAR(when([&] { return isDark(); }), 0.74, kFewFrames);
        EXPECT_EQ(godOnStage().ends_with("_2.ccbi"), from == kFoe);
        EXPECT_TRUE(!isShown(from) && !isShown(ally) && isShown(to));
        EXPECT_NEAR(whenHealthIs(to, 50), 2.4, kFewFrames);
        EXPECT_GT(when([&] { return pops() == Texts { "-103" }; }), 0);
        EXPECT_NEAR(finish(section), 4.42, kFewFrames);
        EXPECT_TRUE(isShown(from) && isShown(ally) && !isDark() && godOnStage().empty());
    }
}

TEST_F(Super, ASkipClearsTheStageAtAnyMoment)
{
    frameTime = 0.05;
    SuperAttackSection section(attack(kDrummer, entry(kHero, 100), { entry(kFoe, 50, -103) }));
    for (double moment : { 0.2, 0.6, 1.5, 2.8 }) {
        begin(section);
        run(moment);
        section.DoSkip();
        // The first check comes before any time passes, so the skip has to clear everything at
        // once. The 80 frames cover 4 seconds, in which nothing that was still due may turn up.
        for (int frame = 0; frame < 80; ++frame, run(frameTime))
            ASSERT_TRUE(isShown(kHero) && !isDark() && godOnStage().empty() && pops().empty()) << moment;
    }
}

TEST_F(Super, OnlyAReplayShowsThePetFirst)
{
    frameTime = 0.02;
    SuperAttackSection section(attack(kDrummer, entry(kHero, 100), { entry(kFoe, 50, -1) }), true);
    // The first play darkens the stage after 0.74 seconds, the second begin of the same section
    // only after 2.74.
    for (double wait : { 0, 2 }) {
        begin(section);
        EXPECT_NEAR(when([&] { return isDark(); }), wait + 0.74, 0.1);
        finish(section);
    }
}

TEST_F(Super, ItEndsWithoutAttackerOrGod)
{
    expectFlaw("is missing");
    frameTime = 0.05;
    changeSkill(993).set_emit_particleresname("");
    // The steps have no attacker entry, name slot 14 as the attacker, or use a skill without a
    // particle file. Each must still reach its end.
    for (const auto& step : { CProto::ProtoBattleSkillInfo { kDrummer, {}, {}, {}, {}, {}, {} },
             attack(kDrummer, entry(14, 100), { entry(kFoe, 50, -1) }), attack(993, entry(kFoe, 100), {}) }) {
        SuperAttackSection section(step);
        section.HandleForPVP();
        section.HandleForPVP();
        begin(section);
        finish(section);
        EXPECT_TRUE(isShown(kHero) && isShown(kFoe));
    }
}

class Numbers : public ActorsTest { };

TEST_F(Numbers, TheDurationGivesTheCount)
{
    auto* pop = BloodPopAction::create();
    for (auto [seconds, hits] : { std::pair { 0.0f, 1 }, { 0.5f, 1 }, { 1.2f, 4 }, { 1.4f, 5 }, { 10.0f, 20 } }) {
        pop->setDurationTime(seconds);
        EXPECT_EQ(pop->getHitCount(), hits) << seconds;
    }
}

TEST_F(Numbers, TheLastHitBringsTheTotalToTheNumber)
{
    frameTime = 0.02;
    // With 1.2 seconds there are 4 hits. -103 / 4 is cut to -25, and the last hit makes up the
    // rest. -3 / 4 would be 0, so a hit shows at least 1. INT_MIN comes as a single hit and must
    // keep all its digits.
    const struct {
        int number;
        float seconds;
        const char *share, *total;
    } rows[] = { { -103, 1.2f, "-25", "-103" }, { -7, 1.2f, "-1", "-7" }, { -3, 1.2f, "-1", "-3" },
        { 150, 10, "+7", "+150" }, { INT_MIN, 0, "-2147483648", "-2147483648" } };
    for (const auto& row : rows) {
        Ref<BloodPopAction> pop = BloodPopAction::create();
        pop->setTargetAndType(front(), kManyNumbers);
        pop->setDurationTime(row.seconds);
        pop->setNum(row.number);
        pop->play();
        run(0.1);
        EXPECT_EQ(pops(), Texts { row.share });
        Texts last;
        // Stays false while a number is visible, so `last` ends up with the final text.
        when([&] { return pops().empty() || (last = pops(), false); });
        EXPECT_EQ(last, Texts { row.total });
    }
}

TEST_F(Numbers, ATotalOfLessThanItsHitsCountsUpByOne)
{
    Ref<BloodPopAction> pop = BloodPopAction::create();
    pop->setTargetAndType(front(), kManyNumbers);
    pop->setNum(2);
    pop->play();
    Texts totals;
    run(0.15);
    // Looks once at each hit, at 0.35, 0.55, 0.75 and 0.95 seconds. The share of 2 / 4 is raised
    // from 0 to 1, so the total reaches 2 at the second hit and stays there.
    for (int hit = 0; hit < 4; ++hit) {
        run(0.2);
        for (const auto& child : front()->getChildren())
            if (child->getZOrder() == 11)
                totals.push_back(as<ZQCCBNode>(child)->member<BitmapLabel>("fontLabel_2")->getString());
    }
    EXPECT_EQ(totals, (Texts { "+1", "+2", "+2", "+2" }));
}

TEST_F(Numbers, NineDigitsFitAtTheEdgeOfTheField)
{
    AttackSection section(attack(kDarts, entry(kHero, 100), { entry(kFoe2, 1, -999'999'999) }));
    begin(section);
    run(0.8);
    ASSERT_EQ(pops(), Texts { "-999999999" });
    for (const auto& child : front()->getChildren())
        if (auto* pop = as<ZQCCBNode>(child); pop && pop->hasMember("fontLabel_2")) {
            const auto* label = pop->member<BitmapLabel>("fontLabel_2");
            // The label is centred on its node. One that is 300 wide at scale 0.5 reaches 75 to
            // the left, so its position must be at least 74.5.
            EXPECT_GE(pop->getPositionX() - label->getContentSize().width * label->getScaleX() / 2, -0.5f);
        }
}
