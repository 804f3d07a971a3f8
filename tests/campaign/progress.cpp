/*
 * Tells the campaign about the player's progress through server messages and checks the tree of
 * chapters, maps and stages that results. A test edits the fixture's tables or its progress
 * message, hands them over with useTables and tell, and then reads the tree through campaign or
 * stageAt. Edits have to come before the matching call. Several tests tell more than once, because
 * much of what they check is what a later message keeps, replaces or ignores.
 */
#include "Base/TextIds.h"
#include "Model/vip.pb.h"
#include "ModelManager/VersionManager.h"
#include "ModelManager/VipManager.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "tests/campaign/campaign.h"

using namespace CProto;

namespace {

using ProgressTest = CampaignTest;

std::array<int, 3> fightsOf(const ZQStageInfo& stage)
{
    return { stage.m_fightsUsed, stage.m_fightsMax, stage.m_fightsLeft };
}

// Puts the same record into both leading slots, so a test's outcome can't depend on which of the
// two is read.
stExploreStageSynData changeOf(const stExploreStageDataEx& record, SpecialStage kind, uint8_t remove = 0)
{
    return { record, record, 0, 0, kind, remove };
}

// Wraps the bytes as one block of a table message. The tests use form 0 to replace a table and
// form 1 to merge rows into it.
TableUpdate update(uint32_t version, uint8_t form, const std::string& bytes)
{
    TableUpdate block { version, form, {} };
    for (char byte : bytes)
        block.data.push_back(uint8_t(byte));
    return block;
}

}

TEST_F(ProgressTest, TheTreeShowsWhatTheServerTold)
{
    EXPECT_TRUE(campaign->getAllSectionInfoArray().empty());
    // The view has to be open before the message, or it couldn't count the sync.
    auto& view = openMapView();
    campaign->setElit(true);
    open(0, { 1, 11 });
    finish(0, 0, { kPlain }, 3);
    finish(0, 0, { kTale }, 2);
    tell(progress);

    EXPECT_EQ(view.syncs, 1);
    EXPECT_FALSE(campaign->isElite());
    ASSERT_EQ(campaign->getAllSectionInfoArray().size(), 3u);
    EXPECT_TRUE(campaign->getSectionInfo(0)->m_opened);
    EXPECT_FALSE(campaign->getSectionInfo(1)->m_opened);
    auto& map = *campaign->getMapInfo(0, 0);
    EXPECT_EQ(std::pair(map.m_stars, map.m_maxStars), std::pair(5, 15));
    EXPECT_FALSE(map.m_isNew) << "one of its stages is finished";
    EXPECT_TRUE(map.m_firstIn);
    std::vector<PveStageState> states;
    for (auto& stage : map.m_stages)
        states.push_back(stage.m_state);
    // With the first two stages finished, the third is open and those after it are locked.
    EXPECT_EQ(
        states, (std::vector { kStageFinished, kStageFinished, kStageOpen, kStageLocked, kStageLocked, kStageLocked }));
    EXPECT_TRUE(campaign->getMapInfo(0, 1)->m_isNew);
    EXPECT_EQ(campaign->getStageInfo(0, 1, 0)->m_state, kStageOpen);
    EXPECT_TRUE(campaign->getMapInfo(0, 2)->m_stages.empty());
    // Elite maps are numbered after nine others, so map 11 is elite map 11 - 9 = 2.
    EXPECT_EQ(campaign->getMapInfo(0, 11), &campaign->getSectionInfo(0)->m_eliteMaps[2]);
    EXPECT_EQ(campaign->getMapInfo(0, 15), nullptr);
    EXPECT_EQ(campaign->getMapInfo(2, 0)->m_limitLevel, 20);
    EXPECT_TRUE(campaign->getStageFinished(0, 0, kTale));
    EXPECT_FALSE(campaign->getStageFinished(0, 0, kElite));
    EXPECT_EQ(campaign->getMapInfoOrignal(1203), campaign->fetchMapStatic(2, 3));
}

TEST_F(ProgressTest, ChaptersAreOpenUpToTheHighestFlagBeforeAnEmptyByte)
{
    while (chapterTable.sections_size() < 20)
        chapterTable.add_sections()->set_id(0);
    useTables();
    forgetProgress(20);
    // Each byte holds eight chapters, lowest bit first, and the highest set bit counts even if
    // lower ones are clear. { 0xff, 0x07, 0, 1 } gives 8 + 3 = 11, as the zero byte ends the
    // search before the 1. { 0x80 } gives 8, and { 0x01, 0x01 } gives 8 + 1 = 9.
    struct {
        List<uint8_t> flags;
        int opened;
    } cases[] = { { { 0xff, 0x07, 0, 1 }, 11 }, { { 0x80 }, 8 }, { { 0, 1 }, 0 }, { { 0x01, 0x01 }, 9 } };
    for (auto& [flags, opened] : cases) {
        progress.section_flags = flags;
        tell(progress);
        EXPECT_EQ(campaign->getSectionOpenedCount(), opened);
    }
}

TEST_F(ProgressTest, EmptySlotsOfTheTablesShiftNothing)
{
    // Empties map slot 1 of chapter 0 and gives map 0-2 a stage id that has no row. Both gaps must
    // keep their place, or later maps and stages would move to a lower number.
    chapterTable.mutable_sections(0)->set_map_id(1, -1);
    chapterTable.mutable_maps(2)->set_stage_id(kTale, 999);
    useTables();
    open(0, { 2 });
    finish(0, 2, { kTale });
    tell(progress);

    EXPECT_EQ(campaign->getMapInfo(0, 1), nullptr);
    EXPECT_EQ(campaign->getMapInfo(0, 2)->m_title, "Map 0-2");
    EXPECT_FALSE(campaign->canMapEnter(0, 1));
    EXPECT_TRUE(campaign->canMapEnter(0, 2));
    EXPECT_EQ(campaign->getStageInfo(0, 2, kTale), nullptr);
    EXPECT_FALSE(campaign->getStageFinished(0, 2, kTale));
    EXPECT_EQ(campaign->getStageInfo(0, 2, kElite)->m_type, kEliteStage);
    EXPECT_EQ(campaign->getStageInfo(0, 2, kElite)->m_state, kStageOpen);
}

TEST_F(ProgressTest, AChangedStageRemembersHowItWas)
{
    tell(progress);
    campaign->getSectionInfo(0)->m_boardShown = false;
    tellChanges({ won({ 0, 0, kPlain }, 2) }, 0);
    EXPECT_EQ(stageAt(kPlain).m_state, kStageOpen) << "changes count only with their bit";

    // Now the win is applied: kPlain goes from open with 0 stars to finished with 2, and kTale
    // opens behind it though no change names it.
    tellChanges({ won({ 0, 0, kPlain }, 2) });
    EXPECT_EQ(std::pair(stageAt(kPlain).m_lastState, stageAt(kPlain).m_state), std::pair(kStageOpen, kStageFinished));
    EXPECT_EQ(std::pair(stageAt(kPlain).m_lastStars, stageAt(kPlain).m_stars), std::pair(0, 2));
    EXPECT_EQ(std::pair(stageAt(kTale).m_lastState, stageAt(kTale).m_state), std::pair(kStageLocked, kStageOpen));
    EXPECT_FALSE(campaign->getSectionInfo(0)->m_boardShown);

    // If the repeat copied the current state over the remembered one, the stage would read as
    // finished both before and after.
    tellChanges({ won({ 0, 0, kPlain }, 2) });
    EXPECT_TRUE(stageAt(kPlain).isNewlyWon()) << "repeated news doesn't count as shown on the map";

    progress.stars.clear();
    progress.stages.clear();
    tell(progress);
    EXPECT_EQ(stageAt(kPlain).m_stars, 2) << "what the server leaves out stays";
}

TEST_F(ProgressTest, ChangesOutsideTheGridTouchNoOtherStage)
{
    open(0, { 1 });
    open(1, { 0 });
    tell(progress);
    // Positions flattened at 16 per level would spill into neighbours: stage 16 of map 0 and stage
    // -16 of map 2 would both land on map 1, stage 0, and map 16 of chapter 0 on chapter 1, map 0.
    // So each index needs its own range check.
    tellChanges({ won({ 0, 0, 16 }, 3), won({ 0, 16, 0 }, 3), won({ 0, 2, -16 }, 3), won({ 127, 0, 0 }, 3) });
    EXPECT_EQ(campaign->getStageInfo(0, 1, 0)->m_stars, 0);
    EXPECT_EQ(campaign->getStageInfo(1, 0, 0)->m_stars, 0);
}

TEST_F(ProgressTest, OneOfTheNewlyOpenedMapsIsAnnounced)
{
    // The choice isn't simply the last map opened: 0-1, 0-2 and 1-9 announce 0-2, while 0-6 and
    // 0-11 announce 0-11. Map 0-12 alone gives no tip.
    struct {
        std::vector<std::pair<int, int>> opened;
        const char* announced;
    } cases[] = {
        { { { 0, 7 }, { 1, 0 } }, "Map 1-0" },
        { { { 0, 1 }, { 0, 2 }, { 1, 9 } }, "Map 0-2" },
        { { { 0, 6 }, { 0, 11 } }, "Map 0-11" },
        { { { 0, 12 } }, nullptr },
        { {}, nullptr },
    };
    for (auto& [opened, announced] : cases) {
        forgetProgress();
        // The baseline has to be told before the maps are opened, because a map is new only in
        // comparison with it.
        tell(progress);
        for (auto [chapter, map] : opened)
            open(chapter, { map });
        tellOpened();
        EXPECT_EQ(takeTip(), announced ? StringManager::Format(kTextNewMapOpen, announced) : "");
    }
}

TEST_F(ProgressTest, TheCampaignGoesOnWhenTheServersFlagsGrow)
{
    auto whole = chapterTable;
    chapterTable.mutable_sections()->DeleteSubrange(1, 2);
    useTables();
    forgetProgress(1);
    tell(progress);
    EXPECT_TRUE(campaign->clearMapFirstInFlag(0, 0));

    ZQCMD_CSC_USEREXPLORE_RES_SYNSC tables;
    tables.chapters = update(2, 0, pack(whole.SerializeAsString()));
    tell(tables);
    EXPECT_EQ(campaign->getAllSectionInfoArray().size(), 1u) << "the flags don't cover the new chapters yet";

    forgetProgress();
    // 3 sets bits 0 and 1, so the flags now reach chapter 1.
    progress.section_flags = { 3 };
    open(1, { 0 });
    tell(progress);
    ASSERT_NE(campaign->getStageInfo(1, 0, 0), nullptr);
    EXPECT_TRUE(campaign->getStageInfo(1, 0, 0)->m_firstIn);
    EXPECT_TRUE(campaign->getMapInfo(1, 0)->m_firstIn);
    EXPECT_FALSE(campaign->getMapInfo(0, 0)->m_firstIn);
}

TEST_F(ProgressTest, TheServersRecordDecidesOnSpecialStages)
{
    // A recorded 0 locks the stage even if it's finished, and 1 settles it. With 2 the finished
    // mark decides between open and finished, and a finished stage with 9 reads the same as with
    // 2.
    struct {
        bool finished;
        int recorded;
        PveStageState state;
    } cases[] = { { false, 0, kStageLocked }, { true, 0, kStageLocked }, { true, 1, kStageSettled },
        { false, 2, kStageOpen }, { true, 2, kStageFinished }, { true, 9, kStageFinished } };
    for (auto [finished, recorded, state] : cases) {
        forgetProgress();
        if (finished)
            finish(0, 0, { kHidden });
        progress.hidden_stages = { typed(kHidden, kState, recorded) };
        tell(progress);
        EXPECT_EQ(stageAt(kHidden).m_state, state) << finished << recorded;
    }

    progress.hidden_stages.clear();
    progress.elite_stages = { typed(kElite, kFights, 0, { 1, 5, -2 }) };
    progress.boss_stages = { typed(kBoss, kFights, 0, { 2, 5, 3 }) };
    tell(progress);
    // The order of these two checks matters. Reading m_stages directly finds the state as it was
    // stored; the lookup through stageAt is what brings it in line with the missing record.
    EXPECT_EQ(campaign->getMapInfo(0, 0)->m_stages[kChest].m_state, kStageOpen) << "until it's asked for";
    EXPECT_EQ(stageAt(kChest).m_state, kStageLocked);
    EXPECT_EQ(stageAt(kHidden).m_state, kStageLocked);
    // The record's -2 fights left are raised to 0.
    EXPECT_EQ(fightsOf(stageAt(kElite)), (std::array { 1, 5, 0 }));
    EXPECT_EQ(fightsOf(stageAt(kBoss)), (std::array { 2, -1, 3 })) << "its table knows no limit";
}

TEST_F(ProgressTest, RecordsAreAddedChangedAndRemoved)
{
    tell(progress);
    auto elite = [](uint8_t present, int8_t used, uint8_t remove = 0) {
        return changeOf(typed(kElite, present, 2, { used, 4, 1 }), SpecialStage::elite, remove);
    };
    // The removal comes first and finds no record, so it has no effect. Of the two additions, the
    // one with 1 fight used wins.
    tellChanges({ elite(kFights, 9, 1), elite(kFights, 1), elite(kFights, 2) });
    EXPECT_EQ(fightsOf(stageAt(kElite)), (std::array { 1, 4, 1 })) << "of two new ones the first counts";
    tellChanges({ elite(kFights, 3) });
    EXPECT_EQ(stageAt(kElite).m_fightsUsed, 3);
    // This record carries a state but no fights, and it replaces the former one whole: the 3 used
    // don't linger, and the maximum goes from 4 to 3.
    tellChanges({ elite(kState, 0) });
    EXPECT_EQ(stageAt(kElite).m_state, kStageOpen);
    EXPECT_EQ(fightsOf(stageAt(kElite)), (std::array { 0, 3, 0 })) << "only what the last change told is shown";

    tellChanges({ changeOf(typed(kChest, kState, 2), SpecialStage::award) });
    EXPECT_EQ(stageAt(kChest).m_state, kStageOpen);
    tellChanges({ changeOf(typed(kChest, 0, 0), SpecialStage::award, 1) });
    EXPECT_EQ(stageAt(kChest).m_state, kStageLocked);
}

TEST_F(ProgressTest, ANewDayAndANewVipLevelChangeTheFightsOfAKind)
{
    vip::vip_add_list privileges;
    for (int id : { 10, 11 }) {
        auto* privilege = privileges.add_vip_addition_list();
        privilege->set_vip_add_id(id);
        // Level n gives n * (id - 9): 1, 2, 3 for id 10 and 2, 4, 6 for id 11.
        for (int level = 1; level <= 3; ++level)
            privilege->add_vip()->set_content(level * (id - 9));
    }
    privileges.set_version(1);
    download("vip.proto.dat", privileges);
    VipManager::Instance()->readLocalData();
    progress.elite_stages = { typed(kElite, kFights, 0, { 4, 5, 1 }) };
    progress.boss_stages = { typed(kBoss, kFights, 0, { 1, 5, 4 }) };
    tell(progress);
    auto& view = openMapView();

    // Level 0 adds nothing to the 1 and 4 fights left. Level 2 adds 2 and 4, making 3 and 8. Level
    // 4 has no entry, so the numbers stay as they were.
    for (auto [level, elite, boss] : { std::array { 0, 1, 4 }, { 2, 3, 8 }, { 4, 3, 8 } }) {
        ZQCMD_CSC_USERINFO_SYNSC info;
        info.present = { 1 << 5 };
        info.viplevel = decltype(info.viplevel)(level);
        tell(info);
        EXPECT_EQ(std::pair(stageAt(kElite).m_fightsLeft, stageAt(kBoss).m_fightsLeft), std::pair(elite, boss))
            << level;
    }

    ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC batch;
    for (int kind : { 2, 200, 0 }) {
        batch.kind = SpecialStage(kind);
        tell(batch);
    }
    // The elite fights go from 4 used back to 0, while the boss keeps its 1.
    EXPECT_EQ(std::pair(stageAt(kElite).m_fightsUsed, stageAt(kBoss).m_fightsUsed), std::pair(0, 1));
    EXPECT_EQ(view.syncs, 0);
}

TEST_F(ProgressTest, WhatThePlayerHasSeenStaysSeen)
{
    tell(progress);
    EXPECT_TRUE(campaign->clearMapNewBrandFlag(0, 0));
    EXPECT_TRUE(campaign->clearStageFirstInFlag(0, 0, kTale));
    EXPECT_FALSE(campaign->clearStageFirstInFlag(0, 0, 16));
    EXPECT_FALSE(campaign->clearMapFirstInFlag(3, 0));
    EXPECT_FALSE(campaign->clearSectionFirstFinishFlag(0)) << "with fewer than 20 flags";
    EXPECT_FALSE(campaign->getSectionInfo(0)->m_firstFinish);
    // Three bytes make 24 flags, which passes the 20 needed for the first-finish flag.
    progress.section_flags = { 1, 0, 0 };
    tell(progress);
    EXPECT_FALSE(campaign->getMapInfo(0, 0)->m_isNew);
    EXPECT_TRUE(stageAt(kPlain).m_firstIn);
    EXPECT_FALSE(stageAt(kTale).m_firstIn);
    EXPECT_TRUE(campaign->getSectionInfo(0)->m_firstFinish);

    EXPECT_TRUE(campaign->clearSectionFirstFinishFlag(0));
    tell(progress);
    EXPECT_FALSE(campaign->getSectionInfo(0)->m_firstFinish);
}

TEST_F(ProgressTest, TheTreeOutlastsAReconnectButNoLogout)
{
    tell(progress);
    campaign->setCurrentLocation(1, 2, 3);
    // InitData resets the location but keeps the tree, whereas logIn empties the tree.
    game->InitData();
    EXPECT_NE(campaign->getMapInfo(0, 0), nullptr);
    EXPECT_EQ(campaign->getCurrentLocation(), PveLocation {});
    logIn();
    EXPECT_EQ(campaign->getMapInfo(0, 0), nullptr);
}

TEST_F(ProgressTest, TheServerReplacesTablesOrMergesRowsIntoThem)
{
    // Adds a battle with one fight and one npc, whose id is 10000 plus the formation. The check of
    // battle 30 relies on this with 10003.
    auto addBattle = [](stage::stagelist& table, uint32_t id, int formation) {
        auto* fight = table.add_battles()->add_fights();
        fight->set_id(id);
        fight->set_array_id(formation);
        fight->add_npcs()->set_npc_id(10000 + formation);
    };
    addBattle(stageTable, 10, 1);
    stageTable.add_battles();
    addBattle(stageTable, 30, 3);
    useTables();
    tell(progress);
    auto& view = openMapView();
    auto* stages = campaign->getPveStageManager();

    stage::stagelist rows;
    rows.set_version(0);
    for (uint32_t id : { 1, 50 }) {
        rows.add_stages()->set_id(id);
        rows.mutable_stages()->rbegin()->set_stage_type(kBossStage);
    }
    rows.add_awards()->set_id(uint32_t(-1));
    addBattle(rows, 40, 4);
    ZQCMD_CSC_USEREXPLORE_RES_SYNSC tables;
    // This block has the form for merging, so its bytes are passed over, yet its version 7 is the
    // one expected below.
    tables.chapters = update(7, 1, "only whole ones count");
    tables.stages = update(8, 1, pack(rows.SerializeAsString(), kZlib));
    tell(tables);
    EXPECT_EQ(view.syncs, 1);
    EXPECT_EQ(stageAt(kPlain).m_type, kBossStage);
    EXPECT_TRUE(campaign->getStageById(2) && campaign->getStageById(50));
    EXPECT_EQ(campaign->getAwardById(-1), nullptr);
    // Battle 40 comes first among the new rows and takes the place of battle 10, while battle 30
    // in third place stays.
    EXPECT_EQ(stages->getNpcArrayID(10, 0), -1) << "battles are replaced by position";
    EXPECT_EQ(stages->getNpcArrayID(40, 0), 4);
    EXPECT_EQ(stages->getNpcPosInfo(30, 0, 0)->npc_id(), 10003);
    EXPECT_FALSE(stages->getNpcPosInfo(30, 1, 0) || stages->getNpcPosInfo(30, 0, 1));
    EXPECT_EQ(stages->getStageVersion(), 8);
    EXPECT_EQ(VersionManager::Instance()->getVersion_static(4), 7u);

    // With form 0 the two stage rows would replace the whole table. Stage 2 surviving shows that
    // damaged chapters hold up the stages too.
    tables.stages.form = 0;
    for (auto& damaged : { std::string("no stream"), pack(std::string(65 << 20, '\0')) }) {
        tables.chapters = update(9, 0, damaged);
        campaign->parseDymic_syncData(tables);
        EXPECT_NE(campaign->getStageById(2), nullptr) << "nothing of a damaged message is taken";
    }
    // This block unpacks but isn't a valid table. The old chapters stay, while the stages are
    // replaced, which leaves map 0-0 with just the stage of id 1.
    tables.chapters = update(9, 0, pack("\xff\xff"));
    tell(tables);
    EXPECT_NE(campaign->fetchMapStatic(2, 14), nullptr);
    EXPECT_EQ(campaign->getStageById(2), nullptr);
    EXPECT_EQ(campaign->getMapInfo(0, 0)->m_stages.size(), 1u);
}
