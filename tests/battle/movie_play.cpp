// How BattleMovie plays the sections of a battle one after the other. These tests also cover every kind of section
// except attacks: waves, openings, turns, stories and the final state.

#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/section/MarkSections.h"
#include "Battle/section/OpenAnimationSection.h"
#include "Battle/section/StorySection.h"
#include "engine/action/scheduler.h"
#include "engine/draw/texture.h"
#include "Model/pet.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "story/StoryScene.h"
#include "tests/battle/battle.h"

using namespace CProto;
using namespace engine;

namespace {

// kBlow is the id of a skill. The others say who fights: kHero and kFriend are generals, and
// kBeast is an NPC.
constexpr int kBlow = 901, kHero = 95, kFriend = 125, kBeast = 10008;
using Health = std::map<int, int>;

// Slots 0 to 14 belong to the lower side and 15 to 29 to the upper one; a slot's counterpart is 15
// away. Each combatant of a wave is given as slot, health and id. Health maps slots to health, in
// the form that living() returns.
class MovieTest : public BattleTest {
protected:
    static BattleUIManager& hud() { return *BattleUIManager::Instance(); }
    static TestRecord duel(eBattleType type = eBattleType::stage)
    {
        return TestRecord(type).wave({ { 7, 100, kHero }, { 21, 100, kBeast } });
    }
};

}

TEST_F(MovieTest, OneWaveOneBlowTheEnd)
{
    // The last number of a blow is the health that its target has left, not the damage. The
    // numbers of ends are the final health of the combatants in the order of the wave, so here 7
    // keeps 100 and 21 falls.
    start(duel().round().turn(1).blow(kBlow, 7, 21, 0).ends({ 100, 0 }));
    EXPECT_EQ(game->CurViewID(), kBattleView);
    EXPECT_TRUE(movie->isInBattle());
    EXPECT_TRUE(movie->getScene()->getBG());
    EXPECT_FLOAT_EQ(Scheduler::get().getTimeScale(), 1.2f);
    ASSERT_TRUE(runUntil([] { return findMember("word"); })) << "the first round has a banner";
    run(0.3);
    look("fight");
    EXPECT_EQ(living(), (Health { { 7, 100 }, { 21, 100 } }));

    ASSERT_TRUE(runToEnd());
    EXPECT_EQ(living(), (Health { { 7, 100 } }));
    EXPECT_TRUE(movie->isAllEnemyDie());
    EXPECT_EQ(Scheduler::get().getTimeScale(), 1);
    // Even after six more seconds, the battle must have been settled just once.
    run(6);
    EXPECT_EQ(settlements, 1);
}

TEST_F(MovieTest, MarksCostNoTickAndARecordWithoutOpeningIsSeen)
{
    // Rounds, turns and speed orders are only marks. A single Update must run through all five of
    // them and end the battle, leaving the numbers of the last ones, round 4 and turn 5.
    start(duel().round(2).turn(3).order({ 21, 7 }).round(4).turn(5));
    // No opening is there to reveal the scene and the HUD, so both have to be visible from the
    // start.
    EXPECT_TRUE(movie->getScene()->isVisible() && movie->getUI()->isVisible());
    movie->Update();
    EXPECT_EQ(movie->GetRound(), 4);
    EXPECT_EQ(hud().getCurTurnNum(), 5);
    EXPECT_EQ(settlements, 1);

    start(TestRecord());
    movie->Update();
    EXPECT_EQ(settlements, 2) << "without a single section";
}

TEST_F(MovieTest, TheUpperSideStandsOnTheMirrorImageOfItsMap)
{
    start(TestRecord().wave({ { 1, 100, kHero }, { 10, 100, kHero }, { 16, 100, kBeast }, { 25, 100, kBeast } }, 8, 8));
    auto y = [this](int slot) { return actor(slot)->GetPosition().y; };
    EXPECT_EQ(actor(1)->GetPosition().x, actor(16)->GetPosition().x);
    // Slot 1 is as far from 50 as slot 16 is from 710. The two positions therefore add up to 760,
    // and the mirror line lies at 380.
    EXPECT_EQ(y(1) - 50, 710 - y(16));
    EXPECT_TRUE(y(10) < y(1) && y(1) < y(16) && y(16) < y(25)) << "the front rows face each other";
}

TEST_F(MovieTest, AViewerOfTheSecondSideSeesAllMirrored)
{
    auto record = TestRecord(eBattleType::friendDuel).wave({ { 7, 90, kHero, 121 }, { 21, 80, kFriend, 121 } });
    // The pairs of a turn are slots with their rescue values. Nobody stands in slot 3, and slot 99
    // doesn't exist; both must be passed over without harm.
    record.turn(1, { { 7, 40 }, { 21, 100 }, { 3, 50 }, { 99, 50 } }).blow(kBlow, 7, 21, 30).ends({ 90, 30 });
    record.field.pets.sides = { { { { 2, 0, 0 } } }, { { { 3, 0, 0 } } } };
    start(record);
    // Each slot moves by 15 to the other side: 21 becomes 6 and 7 becomes 22. The rescue values
    // below move along with them, so the 100 of slot 21 is found at slot 6.
    EXPECT_EQ(living(), (Health { { 6, 80 }, { 22, 90 } }));
    // The place is kept to check after the skip that the general stands there again and not
    // somewhere on the way to a target.
    auto place = actor(6)->GetPosition();
    EXPECT_EQ(place, BattleMovie::GetPositionByFamation(6, true, 5));
    movie->Update();
    EXPECT_EQ(actor(6)->getRescue(), 100);
    EXPECT_EQ(actor(22)->getRescue(), 40);

    // The pets change sides, too. The first side's pet 2 now belongs to the upper slots, here 20,
    // and the second side's pet 3 to the lower ones, here 0.
    for (auto [slot, pet] : { std::pair { 20, 2 }, { 0, 3 } }) {
        movie->setPetAnim(slot, true);
        EXPECT_EQ(movie->getPetActor()->getBody()->getTexture(),
            TextureCache::load(Pictures::card(PetManager::Instance()->getPetInfoByID(pet)->model())));
    }
    // The reference keeps the pet alive, so it can still be asked after the skip whether it's
    // visible.
    Ref<BattleActor> pet = movie->getPetActor();
    movie->setPetAnim(0, false);
    movie->DoSkipBattle();
    EXPECT_EQ(living(), (Health { { 6, 30 }, { 22, 90 } }));
    EXPECT_EQ(actor(6)->GetPosition(), place);
    run(1);
    EXPECT_FALSE(pet->getRoot()->isVisible()) << "it was about to come";
}

TEST_F(MovieTest, WhoCantStandThereOrIsUnknownStopsNothing)
{
    expectFlaw("Actor pos error.");
    expectFlaw("Can not found general!: 9999");
    // Slots 30 and -1 lie outside the field, so nobody is created for them. An unknown id, 9999,
    // is reported too, but that combatant still stands in slot 19 and takes the blow. The one in
    // slot 23 has no health and never counts as living.
    auto record = duel().wave({ { 30, 100, kHero }, { -1, 100, kHero }, { 19, 100, 9999 }, { 23, 0, kBeast } });
    // The 500 refers to none of the wave's four combatants and has to be ignored.
    record.field.fights[1].generals.push_back(500);
    start(record.round().turn(1).blow(kBlow, 7, 19, 10));
    ASSERT_TRUE(runToEnd());
    EXPECT_EQ(living(), (Health { { 7, 100 }, { 19, 10 }, { 21, 100 } }));
    EXPECT_FALSE(actor(-1) || actor(30));
}

TEST_F(MovieTest, AnOpeningLooksAtTheMiddleColumnAndASneakAttackGoesBackwards)
{
    start(TestRecord().wave({ { 7, 100, kHero }, { 1, 100, kHero }, { 15, 100, kBeast }, { 26, 100, kBeast },
                                { 17, 100, kBeast }, { 28, 100, kBeast } },
        8, 6));
    auto slotsOf = [](const BattleScript& script) {
        std::vector<int> slots;
        for (auto& hurt : script.hurtScripts)
            slots.push_back(hurt.actorSlot);
        return slots;
    };
    // The attackers are listed by slot, 1 before 7, although the wave names them the other way
    // round.
    std::vector own { actor(1)->getRenderCardIndex(), actor(7)->getRenderCardIndex() };

    auto normal = OpenAnimationSection(OpenAnimationSection::kNormal).scripts();
    // A normal opening has one script for the enemies and another for the viewer's generals. A
    // sneak attack puts both into a single script.
    ASSERT_EQ(normal.size(), 2u);
    // In the front row, 17 comes before 15, and in the back row 26 comes before 28. The sneak
    // attack below uses exactly the reverse order.
    EXPECT_EQ(slotsOf(normal[0]), (std::vector { 17, 15, 26, 28 }));
    EXPECT_EQ(normal[1].attackIndices, own);
    auto sneak = OpenAnimationSection(OpenAnimationSection::kSneakAttack).scripts();
    ASSERT_EQ(sneak.size(), 1u);
    EXPECT_EQ(slotsOf(sneak[0]), (std::vector { 28, 26, 17, 15 }));
    EXPECT_EQ(sneak[0].attackIndices, own);
}

TEST_F(MovieTest, InALaterWaveTheEnemiesLeapInAndThePlayersGeneralsStay)
{
    auto record = TestRecord().wave({ { 7, 50, kHero }, { 1, 50, kHero }, { 3, 50, kHero }, { 21, 100, kBeast } });
    // Slot 3 falls in the first wave. The second wave lists it again with a health of 10, so it
    // has to be created anew.
    record.blow(kBlow, 21, 3, 0);
    record.wave({ { 7, 70, kHero }, { 1, 100, kFriend }, { 3, 10, kHero }, { 21, 100, kBeast }, { 23, 100, kBeast } });
    start(record.round().turn(1));
    // Holding references keeps the old actors alive. Otherwise a new enemy could be created at the
    // address of the old one, and the comparison below would fail by chance.
    Ref<BattleActor> stays = actor(7), enemy = actor(21);
    ASSERT_TRUE(runUntil([&] { return hud().getCurFightNum() == 2; }));
    // The general in slot 7 has the same id in both waves, so the same actor stays and merely gets
    // the new health of 70. The enemy in slot 21 is replaced in spite of its equal id, and slot 1
    // changes because its id does.
    EXPECT_EQ(actor(7), stays.get());
    EXPECT_NE(actor(21), enemy.get());
    EXPECT_EQ(actor(1)->getId(), kFriend);
    EXPECT_EQ(living(), (Health { { 1, 100 }, { 3, 10 }, { 7, 70 }, { 21, 100 }, { 23, 100 } }));

    auto offset = [this](int slot) { return actor(slot)->getBodyNode()->getPosition(); };
    auto home = offset(7);
    // The enemies start about 600 beside their places, 21 on the left and 23 on the right. Only
    // their bodies are moved, so the offset of slot 7, which stays, shows where they must end.
    EXPECT_NEAR(offset(21).x, home.x - 600, 5);
    EXPECT_NEAR(offset(23).x, home.x + 600, 5);
    ASSERT_TRUE(runUntil([&] { return actor(21)->IsFinished(); }));
    EXPECT_FALSE(actor(23)->IsFinished()) << "one after the other";
    ASSERT_TRUE(runToEnd());
    for (int slot : { 21, 23 })
        EXPECT_TRUE(std::hypot(offset(slot).x - home.x, offset(slot).y - home.y) < 0.01) << slot;
}

TEST_F(MovieTest, AfterASkipOnlyThoseFallWhoStillStood)
{
    auto record = TestRecord().wave({ { 7, 100, kHero }, { 19, 100, kBeast }, { 21, 100, kBeast } });
    record.turn(1).blow(kBlow, 7, 19, 0).turn(2).blow(kBlow, 21, 7, 15).turn(3).blow(kBlow, 7, 21, 0);
    // The final health is given for 7, 19 and 21 in this order. Without flags, the first showing
    // doesn't offer a skip.
    record.ends({ 15, 0, 0 }).field.flags = {};
    start(record);
    EXPECT_FALSE(movie->CanSkipBattle());
    ASSERT_TRUE(runUntil([&] { return hud().getCurTurnNum() == 2; }));
    // The skip comes in turn 2, after 19 has fallen but before 21 has. The second call must change
    // nothing.
    movie->DoSkipBattle();
    movie->DoSkipBattle();
    // 19 must not come back just to fall again. 21 was still standing, so it is there with a
    // health of 0 until its fall has been shown.
    EXPECT_EQ(living(), (Health { { 7, 15 }, { 21, 0 } }));
    EXPECT_EQ(hud().getCurTurnNum(), 3);
    ASSERT_TRUE(runToEnd());
    EXPECT_EQ(living(), (Health { { 7, 15 } }));

    game->ClosePopups();
    movie->Replay();
    // A replay can be skipped even though the flags of the record don't allow it.
    EXPECT_TRUE(movie->CanSkipBattle());
    EXPECT_EQ(living().size(), 3u);
    movie->DoSkipBattle();
    // The fighters never come to rest, because no time passes between these ticks. The battle waits for ten ticks, and
    // then ends all the same.
    for (int tick = 1; tick <= 11; ++tick) {
        // The state is checked before each Update. The battle is therefore still playing after ten
        // of them, and the eleventh ends it.
        EXPECT_EQ(movie->getState(), BattleMovie::kPlaying);
        movie->Update();
    }
    EXPECT_EQ(settlements, 2);
}

TEST_F(MovieTest, NoEffectIsNamedOverTheEmptyPlaceOfAFallenOne)
{
    auto record = duel().blow(kBlow, 7, 21, 0);
    // The blow that kills 21 also carries an effect for the same slot, which would normally be
    // named above the target.
    record.field.skills[0].impacters.push_back({ 0, { 52 }, 21, { 0, 0, {}, 0 } });
    start(record);
    ASSERT_TRUE(runUntil([this] { return actor(21)->IsDie(); }));
    // runUntil returns false when its time is over, so this asks that the fallen one stays dead
    // for two whole seconds.
    EXPECT_FALSE(runUntil([this] { return !actor(21)->IsDie(); }, 2)) << "it was made to wait for the name";
}

TEST_F(MovieTest, TheSkipButtonIsGoneWhileASkipSettlesAndBackInAReplay)
{
    auto record = duel().turn(1);
    // Five blows make the fight long enough for the button to be reached after 1.5 seconds, with
    // most of the fight still ahead.
    for (int health : { 80, 60, 40, 20, 0 })
        record.blow(kBlow, 7, 21, health);
    start(record.ends({ 100, 0 }));
    for (int play = 1; play <= 2; ++play) {
        run(1.5);
        ASSERT_TRUE(findMember("skipBtnNode")->isVisible());
        tap(findMember("skipBtn"));
        EXPECT_EQ(living(), (Health { { 7, 100 }, { 21, 0 } }));
        movie->playStarter(); // if the HUD starts late, it mustn't show the skip button again
        // The button has to stay hidden for the whole four seconds, in which the skipped battle
        // settles. The second pass of the loop then finds it visible again after the replay.
        EXPECT_FALSE(runUntil([] { return findMember("skipBtnNode")->isVisible(); }, 4));
        EXPECT_EQ(settlements, play);
        game->ClosePopups();
        movie->Replay();
    }
}

// The player can still be pressing the skip button when a story opens. Then the skip must close the story, too.
TEST_F(MovieTest, ASkipTakesAnOpenStoryAway)
{
    // The first text gives the turn, counted from 0, and the second the story. Story 31 thus opens
    // before the first turn.
    results->setStoryInBattle("0", "31");
    start(duel().turn(1).ends({ 100, 0 }));
    ASSERT_TRUE(runUntil([this] { return game->CurViewID() == kStoryView; }));
    movie->DoSkipBattle();
    EXPECT_EQ(game->CurViewID(), kBattleView);
    ASSERT_TRUE(runToEnd());
    EXPECT_EQ(settlements, 1);
}

TEST_F(MovieTest, AStoryHoldsTheBattleUpOnce)
{
    results->setStoryInBattle("0", "31");
    auto record = duel().turn(1);
    start(record);
    run(3);
    ASSERT_EQ(game->CurViewID(), kStoryView);
    // The sections are the wave, the story and the turn, so the story has index 1. The call stands
    // for a player who has read it to the end.
    as<StorySection>(movie->getSections()[1].get())->onStoryCompleted(kWithinBattle, false);
    EXPECT_EQ(game->CurViewID(), kBattleView);
    ASSERT_TRUE(runToEnd());

    game->ClosePopups();
    movie->Replay();
    // One Update is enough for the replay, which shows that the story isn't told a second time.
    movie->Update();
    EXPECT_EQ(settlements, 2);

    start(record);
    run(1);
    // This closes the story without telling its section that it was completed. The section must
    // notice that the view is gone and let the battle go on.
    game->ClosePopups();
    EXPECT_TRUE(runToEnd()) << "nor does it wait for one that is gone";
}

TEST_F(MovieTest, ASectionCanAddOneCombatant)
{
    start(duel());
    AddBattleActorSection section({ 4, 60, kBeast });
    // The section is mirrored before it's prepared, because Prepare creates the combatant in the
    // slot that is set by then. Slot 4 becomes 4 + 15 = 19.
    section.HandleForPVP();
    section.Prepare();
    EXPECT_TRUE(section.Update());
    EXPECT_EQ(living().at(19), 60);
}

TEST_F(MovieTest, AShockLastsWholeShakesAndLeavesTheFieldStraight)
{
    start(duel());
    // At the usual 1.2, the shock would pass faster than the times below assume.
    Scheduler::get().setTimeScale(1);
    auto* field = movie->getScene()->getShakeRoot();
    movie->shock(0.5f);
    run(0.3);
    EXPECT_EQ(field->getRunningActionCount(), 1);
    // After 0.47 seconds the shock is over, although 0.5 were asked for: only as many shakes are
    // made as fit completely into the time.
    run(0.17);
    EXPECT_EQ(field->getRunningActionCount(), 0);
    EXPECT_TRUE(field->getRotation() == 0 && field->getScaleX() == 1);

    leave();
    // There is no battle any more. These calls must simply do nothing, and the lookup must return
    // null.
    movie->shock(1);
    movie->PlaySound("anniu", 1);
    movie->setPetAnim(0, false);
    EXPECT_FALSE(movie->GetBattleActorNode(nullptr));
}

TEST_F(MovieTest, AStageIsWatchedAtTheLevelThatItWasAskedForWith)
{
    Character::Instance()->setLevel(20);
    // The player has risen from level 19 to 20 since asking for the fight. The stage must use the
    // stored 19, while the tower takes the current 20.
    movie->setCachePveCharacterLevel(19);
    start(duel());
    EXPECT_EQ(movie->getCharacterLevelForBattle(), 19);
    start(TestRecord(eBattleType::tower));
    EXPECT_EQ(movie->getCharacterLevelForBattle(), 20);
}
