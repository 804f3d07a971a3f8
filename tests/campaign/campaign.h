/*
 * Provides the fixtures for tests of a player's progress. ServedTest logs a player in and hands
 * server messages to the game, and CampaignTest adds small tables of chapters, maps and stages and
 * a progress message to fill in. A test changes the tables and calls useTables, marks progress
 * with open and finish, passes it on with tell, and then asks the manager. This order matters,
 * since useTables makes the manager drop what it held. MapView counts the notifications that a map
 * screen gets.
 */
#pragma once

#include "Framework/ViewIds.h"
#include "Model/explore.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/PveMessages.h"
#include "tests/command/server.h"
#include "tests/managers/device.h"

// A player who has just logged in. The test sends the server's messages itself.
class ServedTest : public CommandTest, protected Device {
protected:
    static constexpr uint64_t kPlayer = 77;

    ServedTest()
    {
        for (unsigned id : { kStoryView, kPrizeView, kSweepResultView, kBatchUseView })
            ViewRegistry::add(id, TestView::create);
        logIn();
    }

    void logIn()
    {
        // The old player's data goes first, and the new id is set before the data is loaded again.
        // Tests also call this in the middle, to load a table just downloaded or to see that a
        // manager forgets.
        game->ReleaseData();
        UserManager::Instance()->setGuid(kPlayer);
        game->InitData();
    }

    template <class Message>
    void tell(Message message)
    {
        hear(message);
        // Lets the game handle the message, so its effects can be checked as soon as this returns.
        tick();
    }

    bool nothingWasSent()
    {
        std::vector<unsigned char> frame;
        // A frame without content also counts as nothing.
        return !packets->NextFrame(frame) || frame.empty();
    }
};

struct MapView : TestView, PveMapListener {
    static MapView* create() { return engine::make<MapView>(); }
    void notifySyncData() override { ++syncs; }
    void notifyNewMapFinish() override { ++storiesOver; }
    void setPveMapViewAllowTouch(bool allow) override { setAllowTouch(allow); }
    int syncs = 0, storiesOver = 0;
};

// In these tests, every map has the same six stages, one of each kind, in these slots. A stage's id is its slot + 1.
enum { kPlain, kTale, kElite, kBoss, kHidden, kChest, kStages };

class CampaignTest : public ServedTest {
protected:
    static constexpr int kChapters = 3;

    CampaignTest()
    {
        stageTable.set_version(1);
        // The order must match the slots of the enum above. The id is the table's size after the
        // row was added, so the ids run from 1 to 6.
        for (auto type : { kPlainStage, kStoryStage, kEliteStage, kBossStage, kHiddenStage, kAwardStage }) {
            auto* row = stageTable.add_stages();
            row->set_id(uint32_t(stageTable.stages_size()));
            row->set_stage_type(type);
            row->set_max_fight_times(type == kEliteStage ? 3 : -1);
            row->set_deplete_id(1);
        }
        stageTable.add_depletes()->set_id(1);

        chapterTable.set_version(1);
        for (int chapter = 0; chapter < kChapters; ++chapter) {
            auto* row = chapterTable.add_sections();
            row->set_id(uint32_t(chapter));
            // The chapters ask for levels 0, 10 and 20. The character gets level 60 below, so a
            // level closes a chapter only where a test lowers it.
            row->set_limit_level(uint32_t(10 * chapter));
            row->set_map_num(kMapsOfChapter);
            for (int map = 0; map < kMapsOfChapter; ++map) {
                // Refers to the map by its place in the table, not by its id. The size is read
                // before addMap appends the row, so the two calls must stay in this order.
                row->add_map_id(chapterTable.maps_size());
                addMap(chapter, map);
            }
        }
        useTables();
        forgetProgress();
        Character::Instance()->setLevel(60);
        ViewRegistry::add(kCampaignMapView, MapView::create);
    }

    void addMap(int chapter, int map)
    {
        auto* row = chapterTable.add_maps();
        // Chapter 1, map 3 gets the id 1103.
        row->set_id(uint32_t(1000 + 100 * chapter + map));
        row->set_name_on_section(engine::format("Map %d-%d", chapter, map));
        // Three stars for each of the five stages before the chest, 15 in all.
        row->set_max_star_num(3 * kChest);
        row->set_stage_num(kStages);
        // The first six entries are the slots of the enum, -1 leaves a place empty, and the last
        // entry names the chest again. Without that last entry a map has no chest to show.
        for (int id : { 1, 2, 3, 4, 5, 6, -1, -1, -1, -1, 6 })
            row->add_stage_id(id);
    }

    void useTables()
    {
        download("section.proto.dat", chapterTable);
        download("stage.proto.dat", stageTable);
        // The tables have to be downloaded by now. The manager lets go of its old rows and then
        // reads the new ones.
        campaign->ReleaseData();
        campaign->readLocalData();
        campaign->setElit(false);
    }

    // Resets `progress`, a message that tests fill in and then pass to the game, as if the server had sent it.
    void forgetProgress(int chapters = kChapters)
    {
        progress = {};
        // A chapter has room for 16 maps of 16 stages. That makes 256 stage flags, or 32 bytes, a
        // whole byte of stars for each stage, and 16 map flags, or 2 bytes.
        progress.stages.setsize(32 * chapters);
        progress.stars.setsize(256 * chapters);
        progress.section_flags = { 1 };
        progress.map_flags.setsize(2 * chapters);
        // The first map of the first chapter is open in every test, on top of what the test opens
        // itself.
        open(0, { 0 });
    }
    // The lowest bit of a byte comes first: flag 20 is bit 4 of byte 2.
    static void raise(auto& flags, int flag) { flags[flag / 8] |= uint8_t(1 << flag % 8); }
    void open(int chapter, std::initializer_list<int> maps)
    {
        for (int map : maps)
            raise(progress.map_flags, chapter * 16 + map);
    }
    void finish(int chapter, int map, std::initializer_list<int> stages, int stars = 3)
    {
        // Chapter 1, map 2, stage 3 has the number 256 + 32 + 3 = 291, which is both the number of
        // its flag and the index of its stars.
        for (int stage : stages) {
            raise(progress.stages, chapter * 256 + map * 16 + stage);
            progress.stars[chapter * 256 + map * 16 + stage] = int8_t(stars);
        }
    }

    enum Present : uint8_t { kState = 1, kFights = 4 };
    // The stage lies in the first map of the first chapter. The bits in present say which of the
    // values that follow are meant to be read.
    static CProto::stExploreStageDataEx typed(int stage, uint8_t present, int state, std::array<int8_t, 3> fights = {})
    {
        return { { 0, 0, int8_t(stage) }, { { present }, int8_t(state), 0, fights[0], fights[1], fights[2] } };
    }

    // Tells the game which chapters and maps are open, as the server does when this changes.
    void tellOpened()
    {
        CProto::ZQCMD_CSC_USEREXPLORE_SYNSC sync;
        // Bits 0 and 1 announce the two lists of flags sent here; bit 2, the default in
        // tellChanges, announces stages.
        sync.changed = { 3 };
        sync.section_flags = progress.section_flags;
        sync.map_flags = progress.map_flags;
        tell(sync);
    }
    void tellChanges(std::initializer_list<CProto::stExploreStageSynData> changes, uint8_t mask = 4)
    {
        CProto::ZQCMD_CSC_USEREXPLORE_SYNSC sync;
        sync.changed = { mask };
        sync.stages = changes;
        tell(sync);
    }
    static CProto::stExploreStageSynData won(CProto::StageAddress at, uint8_t stars)
    {
        return { at, {}, 1, stars, CProto::SpecialStage(2) };
    }

    ZQStageInfo& stageAt(int stage) { return *campaign->getStageInfo(0, 0, stage); }
    MapView& openMapView()
    {
        game->ChangeView(kGameScene, kCampaignMapView);
        return *engine::as<MapView>(game->GetViewByID(kCampaignMapView));
    }

    explore::explorelist chapterTable;
    stage::stagelist stageTable;
    CProto::ZQCMD_CSC_USEREXPLORE_FULLDATASC progress;
    PveManager* campaign = PveManager::Instance();
};
