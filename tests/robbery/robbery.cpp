/*
 * Checks the collecting and composing of skill pieces and the robbing of other players. The
 * fixture opens the adventure screen, and a test then either hands messages straight to the
 * manager or drives the screens with PLAY scripts, whose steps run in order. Messages that go only
 * to the manager don't notify the panel, whereas tellPanel does both. A piece is identified by the
 * skill's id times 8 plus the index of the piece, so 232 * 8 + 1 is the second piece of skill 232.
 */
#include "engine/node/node.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "network/commands/DataReceiveHandler.h"
#include "tests/support/play.h"

using namespace CProto;

namespace {

// Builds a list message from pairs of piece id and count, and from the skills that the server
// wants shown. Empty arguments describe a player who owns nothing.
ZQCMD_CSC_FRAGMENT_LISTSC holding(proto_vector<stSkillFragment> pieces, proto_vector<uint16_t> shown = {})
{
    ZQCMD_CSC_FRAGMENT_LISTSC list;
    list.fragments = pieces;
    list.shownSkills = shown;
    return list;
}

class RobberyTest : public PlayTest {
protected:
    void SetUp() override
    {
        PlayTest::SetUp();
        YouliManager::Instance()->select(kRobberyAdventure);
        PLAY("goto Adventure; until idle");
    }
    // Replaces the victims in the manager without notifying a screen, so a test can change the
    // list behind an open window.
    void offer(proto_vector<stVictimProfile> victims)
    {
        ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC list;
        list.victims = victims;
        robbery->parseFragVictimListData(list);
    }
    // Needs the adventure screen, as the panel is the first child of yl_view_middle. The panel
    // receives only a number, hence the parsing before it.
    void tellPanel(const ZQCMD_CSC_FRAGMENT_LISTSC& list)
    {
        robbery->parseFragData(list);
        auto* panel = shown("yl_view_middle")->getFirstChild();
        engine::as<MDataReceiveHandler>(panel)->HandelDataReceive(211);
    }

    LueduoManager* robbery = LueduoManager::Instance();
};

TEST_F(RobberyTest, TheServersSkillsComeFirstAndTheOthersByGrade)
{
    // The grades are 5 for the skills 201 and 254, 4 for 212, 2 for 232 and 1 for 241. The ids 999 and 998 aren't
    // skills.
    robbery->parseFragData(holding(
        { { 201 * 8, 1 }, { 999 * 8, 1 }, { 232 * 8 + 1, 2 }, { 212 * 8, 1 }, { 211 * 8, 0 }, { 241 * 8 + 7, 1 } },
        { 998, 254, 212 }));
    // Both groups are sorted by rising grade: 212 comes before 254 although the server sent them
    // the other way round, then 232 before 201. 254 needs no piece to be listed, and 212 appears
    // once although it is in both groups. 211 has a count of 0 and 241 only a piece with the index
    // 7, so neither is listed.
    EXPECT_EQ(robbery->getListedSkills(), (std::vector { 212, 254, 232, 201 }));
    EXPECT_EQ(robbery->getFragCount(232, 1), 2);

    // A list replaces the former one instead of adding to it.
    robbery->parseFragData(holding({}));
    EXPECT_TRUE(robbery->getListedSkills().empty());
}

TEST_F(RobberyTest, WhatIsComposedStaysOnTheTableAfterAnotherWasUsedUp)
{
    PLAY("tap chiplist[1].btn; tap btnMix; until idle; not expect resultName \"Hot Rolls\"; wait 2");
    PLAY("tap chiplist[1].btn; expect resultName \"Anvil Song\"");
    ZQCMD_CSC_FRAGMENT_COMPOSESC composed;
    composed.skillId = 212;
    composed.pieceCounts.push_back(7);
    robbery->parseFragCompose(composed);
    // The count 7 was the first in the reply and shows up at staychip0, so counts belong to the
    // pieces by position.
    PLAY("tap chiplist[0].btn; expect resultName \"Anvil Song\"; expect staychip0.num 7");
}

TEST_F(RobberyTest, TheTableIsClearedWithTheLastSkill)
{
    // One of each piece is just enough to compose once. Nothing is left afterwards, so the panel
    // has to change to its empty state without a button to tap.
    tellPanel(holding({ { 232 * 8, 1 }, { 232 * 8 + 1, 1 }, { 232 * 8 + 2, 1 } }));
    PLAY("tap btnMix; until gone grpresult; until member empty; not tap btnMix");
}

TEST_F(RobberyTest, ATruceRunsOut)
{
    auto list = holding({});
    // The script waits 4 seconds, longer than the truce, so the time left must stop at 0 and not
    // become negative.
    list.truceSeconds = 3;
    tellPanel(list);
    PLAY("until member grptime; wait 4; until gone grptime");
    EXPECT_EQ(robbery->getPeaceTimeLeft(), 0);
}

TEST_F(RobberyTest, VictimsComeInTurnsWithTheirBestFirst)
{
    // The lineup is sent unsorted, with 0 and -1 among the ids. These two are dropped and the
    // others sorted downwards.
    stVictimProfile gang { .victimType = eVictimType::npc };
    for (int id : { 9999, 10101, 0, 10107, -1, 10104 })
        gang.lineup.push_back(id);
    offer({ gang, {}, gang, gang, gang, gang });
    EXPECT_EQ(robbery->getVictimInfoByIdx(0)->lineup, (std::vector { 10107, 10104, 10101, 9999 }));
    // Six victims are offered, one of them blank. The first page reaches index 3, the next has no
    // index 1, the one after it loses even index 0, and a further tap brings a full page back.
    PLAY("until member team_list[3]; tap btn_next; until gone team_list[1]; tap btn_next; until gone team_list[0]");
    PLAY("tap btn_next; until member team_list[3]");
}

TEST_F(RobberyTest, AVictimWhoIsGoneFromTheListIsNotRobbed)
{
    // With the list emptied, index 0 is out of range, and both calls have to cope with that.
    offer({});
    robbery->checkPeaceRequestFragFight(0);
    robbery->requestLastFragFight();
    EXPECT_TRUE(robbery->getGainFrag());
}

TEST_F(RobberyTest, WhoeverWasMeantIsRobbedWhateverListComesMeanwhile)
{
    PLAY("tap btnNoWar; tap card; tap btn_close; tap staychip2.btn; tap compareBtn; until view RobberyVictims");
    PLAY("tap team_list[1].btnlueduo; until text $ReallyEndTruce");
    const stVictimProfile gang { .victimType = eVictimType::npc };
    // Arrives while the question about ending the truce is still open. "OK" must lead to the fight
    // with the victim tapped before, not with whoever has that index now.
    offer({ gang, gang });
    PLAY("server lose; tap \"OK\"; hurry; until view Defeat");
}

TEST_F(RobberyTest, ATheftChangesNeitherTheWantedPieceNorTheNewSkill)
{
    const auto left = holding({}, { 221 });
    PLAY("tap chiplist[1].btn; expect resultName \"Goose Charge\"; tap btnMix; until idle");
    // This list holds no pieces at all, so the announced name has to come from what was composed
    // and not from the list.
    tellPanel(left);
    PLAY("until text \"Goose Charge x 1\"; until idle; goto Home; goto Adventure; until idle");
    PLAY("tap chiplist[-1].btn; expect resultName \"Make a Wish\"; tap staychip0.btn; until view Fragment");
    // The same list now arrives while the piece's window is open. The panel falls back to "Hot
    // Rolls", but the robbery must still be for the piece of "Make a Wish" that was tapped.
    tellPanel(left);
    PLAY("expect resultName \"Hot Rolls\"; tap compareBtn; server booty 1; server win; tap team_list[0].btnlueduo");
    PLAY("hurry; until view BattleResult; until text \"Make a Wish\"");
}

TEST_F(RobberyTest, TheNewSkillIsShownEvenIfItsPiecesDisappearBeforeTheReply)
{
    PLAY("tap chiplist[1].btn; expect resultName \"Goose Charge\"");
    // Takes away the pieces of skill 232 before its reply comes, so the reply can't be matched
    // with a held piece any more.
    tellPanel(holding({}, { 221 }));
    ZQCMD_CSC_FRAGMENT_COMPOSESC composed;
    composed.skillId = 232;
    robbery->parseFragCompose(composed);
    PLAY("until text \"Goose Charge x 1\"");
}

TEST_F(RobberyTest, AnOutdatedListIsRenewedOnceAfterABattle)
{
    PLAY("tap staychip0.btn; tap compareBtn; until view RobberyVictims; server push player spirit=0; "
         "tap team_list[0].btnfight10");
    PLAY("until text \"no spirit\"; server push player spirit=5");
    const int first = robbery->getVictimInfoByIdx(0)->npcId;
    // The pushed victims make the list outdated, so it has to be fetched again after this battle,
    // which the changed id at index 0 shows.
    PLAY("server push victims; server lose; tap team_list[0].btnlueduo; hurry; tap close; "
         "until view RobberyVictims; until idle");
    const int second = robbery->getVictimInfoByIdx(0)->npcId;
    EXPECT_NE(second, first);
    // No push precedes this battle, so the list must stay as it is.
    PLAY("server lose; tap team_list[0].btnlueduo; hurry; tap close; until view RobberyVictims; until idle");
    EXPECT_EQ(robbery->getVictimInfoByIdx(0)->npcId, second);
}

TEST_F(RobberyTest, APreviewLeavesTheCurrentPieceAlone)
{
    // The piece index 4 appears as ".5", since the names count from 1. A preview has no button for
    // a robbery, and it must not replace the piece that the panel works with, as the next script
    // shows.
    robbery->showSkillFragOriginDataViewByFullID(254 * 8 + 4, 1);
    PLAY("expect name \"Make a Wish.5\"; not tap compareBtn; tap btn_close");
    PLAY("tap staychip1.btn; expect name \"Hot Rolls.2\"; until member button_lueduo");
}

}
