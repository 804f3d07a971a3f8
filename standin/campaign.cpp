// The player's way through the campaign.

#include "Model/explore.pb.h"
#include "Model/stage.pb.h"
#include "Model/vip.pb.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PveMessages.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

// How far somebody has come on an open map.
struct Visit {
    enum Chest { Closed, Waiting, Emptied };
    int chapter, map;
    int won; // stages, from the first on
    Chest chest = Closed; // on a won map it stays closed for want of one star
};

constexpr int kAllStages = 16;
constexpr Visit kFirstVisit[] = { { 0, 0, 0 } };
constexpr Visit kWeeksOfVisits[] = {
    { 0, 0, kAllStages, Visit::Emptied },
    { 0, 1, kAllStages, Visit::Emptied },
    { 0, 2, kAllStages },
    { 0, 3, kAllStages, Visit::Emptied },
    { 0, 4, kAllStages, Visit::Emptied },
    { 0, 5, kAllStages, Visit::Emptied },
    { 0, 9, kAllStages, Visit::Waiting },
    { 0, 10, 1 },
    { 1, 0, kAllStages, Visit::Emptied },
    { 1, 1, kAllStages, Visit::Waiting },
    { 1, 2, kAllStages },
    { 1, 3, 2 },
    { 1, 9, 0 },
};

struct Campaign {
    explicit Campaign(Player& player)
    {
        constexpr int kChapterBytes = 3; // with fewer than 20 flags the client celebrates a chapter again and again
        int chapters = player.world.table<explore::explorelist>().sections_size();
        progress.section_flags.setsize(kChapterBytes);
        progress.map_flags.setsize(chapters * 2);
        progress.stages.setsize(chapters * 32);
        progress.stars.setsize(chapters * 256);
        for (auto& visit : player.isOldHand ? std::span<const Visit>(kWeeksOfVisits) : kFirstVisit)
            add(player, visit);
    }

    void tell(Client& client) { client.push(progress); }

    ZQCMD_CSC_USEREXPLORE_FULLDATASC progress;

private:
    static void raise(auto& flags, int flag) { flags[flag / 8] |= uint8_t(1 << flag % 8); }

    void add(Player& player, const Visit& visit)
    {
        auto& chapters = player.world.table<explore::explorelist>();
        auto& map = chapters.maps(chapters.sections(visit.chapter).map_id(visit.map));
        raise(progress.section_flags, visit.chapter);
        raise(progress.map_flags, visit.chapter * 16 + visit.map);
        for (int index = 0; index < map.stage_num(); ++index) {
            auto& stages = player.world.table<stage::stagelist>().stages();
            auto& row = *firstWith(stages, &stage::stageinfo::id, map.stage_id(index));
            StageAddress at { int8_t(visit.chapter), int8_t(visit.map), int8_t(index) };
            if (row.stage_type() == kAwardStage) {
                addChest(at, visit.chest);
                continue;
            }
            bool won = index < visit.won;
            if (won)
                finish(at, index == 1 && visit.chest == Visit::Closed ? 2 : 3);
            if (row.stage_type() == kEliteStage || row.stage_type() == kBossStage)
                addFights(player, at, row, won ? 1 : 0);
        }
    }

    void finish(StageAddress at, int stars)
    {
        int slot = at.chapter * 256 + at.map * 16 + at.stage;
        raise(progress.stages, slot);
        progress.stars[slot] = int8_t(stars);
    }

    void addChest(StageAddress at, Visit::Chest chest)
    {
        constexpr int8_t kSettled = 1, kOpen = 2;
        if (chest == Visit::Emptied)
            finish(at, 0);
        if (chest != Visit::Closed)
            progress.award_stages.push_back({ at, { { 1 }, chest == Visit::Waiting ? kOpen : kSettled } });
    }

    // Those of today
    void addFights(Player& player, StageAddress at, const stage::stageinfo& row, int used)
    {
        bool elite = row.stage_type() == kEliteStage;
        auto& privileges = player.world.table<vip::vip_add_list>().vip_addition_list();
        auto* privilege = firstWith(privileges, &vip::vip_add_info::vip_add_id, elite ? 10 : 11);
        auto* granted = atIndex(privilege->vip(), player.values.viplevel - 1);
        stExploreStageDataEx record { at, { { 1 << 2 } } };
        record.fights_used = int8_t(used);
        record.fights_allowed = int8_t(row.max_fight_times());
        record.fights_left = int8_t(row.max_fight_times() + (granted ? granted->content() : 0) - used);
        (elite ? progress.elite_stages : progress.boss_stages).push_back(record);
    }
};

}

void standin::addCampaign(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Campaign>().tell(client); });
}
