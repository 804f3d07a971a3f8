// The player's progress through the campaign: fights, sweeps and chests. The test command "reach 0 5 5" takes all
// players in the game to that stage (chapter, map and stage, counted from 0), as if they had won all earlier ones.

#include "standin/campaign.h"

#include "Model/explore.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PveMessages.h"
#include "standin/client.h"
#include "standin/energy_offer.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/guide.h"
#include "standin/missions.h"
#include "standin/rankings.h"

#include <sstream>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kAllStages = 16, kAllStars = 3;

// The progress on one map.
struct Visit {
    enum Chest { Closed, Waiting, Emptied };
    int chapter, map;
    int won; // how many stages the player has won, from the map's first stage on
    Chest chest = Closed; // can't be opened until every stage has been won with all stars
};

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
};

StageAddress stageAt(int chapter, int map, int stage)
{
    return { int8_t(chapter), int8_t(map), int8_t(stage) };
}

// Stores which stages a player has won, and computes from this which stages are open.
class Campaign {
public:
    struct Record {
        bool finished = false;
        int stars = 0;
        int fightsToday = 0;
    };

    explicit Campaign(Player& player)
        : m_player(player)
    {
        if (player.isAdvanced)
            for (auto& visit : kWeeksOfVisits)
                add(visit);
    }

    void add(const Visit& visit)
    {
        for (int index = 0; auto* stage = row(stageAt(visit.chapter, visit.map, index)); ++index) {
            auto& record = of(stageAt(visit.chapter, visit.map, index));
            if (stage->stage_type() == kAwardStage)
                record.finished = visit.chest == Visit::Emptied;
            else if (index < visit.won)
                record = { true, index == 1 && visit.chest == Visit::Closed ? 2 : kAllStars, 1 };
        }
    }
    void forget() { m_records.clear(); }
    void beginDay()
    {
        for (auto& [slot, record] : m_records)
            record.fightsToday = 0;
    }

    Record& of(StageAddress at) { return m_records[slotOf(at)]; }
    const stage::stageinfo* row(StageAddress at) const // null: there is no such stage
    {
        auto* chapter = atIndex(table().sections(), at.chapter);
        auto* map = chapter ? atIndex(table().maps(), numberAt(chapter->map_id(), at.map)) : nullptr;
        if (!map || at.stage >= map->stage_num())
            return nullptr;
        auto& stages = m_player.world.table<stage::stagelist>().stages();
        return firstWith(stages, &stage::stageinfo::id, numberAt(map->stage_id(), at.stage));
    }

    bool isOpen(StageAddress at)
    {
        auto* stage = row(at);
        if (!stage || !isMapOpen(at.chapter, at.map))
            return false;
        if (stage->stage_type() == kAwardStage)
            return hasEverywhere(at.chapter, at.map, kAllStars) && !of(at).finished;
        return at.stage == 0 || of(stageAt(at.chapter, at.map, at.stage - 1)).finished;
    }

    bool hasEverywhere(int chapter, int map, int stars)
    {
        for (int index = 0; auto* stage = row(stageAt(chapter, map, index)); ++index)
            if (stage->stage_type() != kAwardStage && of(stageAt(chapter, map, index)).stars < stars)
                return false;
        return true;
    }

    int countStars() const
    {
        int stars = 0;
        for (auto& [slot, record] : m_records)
            stars += record.stars;
        return stars;
    }

    // Returns the daily limit of fights on the stage, including the extra fights of the player's VIP level. Negative:
    // no limit.
    int fightsADay(const stage::stageinfo& stage) const
    {
        const int limit = stage.max_fight_times();
        return limit < 0 ? limit : limit + m_player.privilege(stage.stage_type() == kEliteStage ? 10 : 11);
    }

    void tell(Client& client)
    {
        ZQCMD_CSC_USEREXPLORE_FULLDATASC all;
        all.stages.setsize(table().sections_size() * 32);
        all.stars.setsize(table().sections_size() * 256);
        describeMaps(all);
        for (auto& stage : describeOpenStages()) {
            if (stage.finished)
                raise(all.stages, slotOf(stage));
            all.stars[slotOf(stage)] = int8_t(stage.stars);
            auto* list = stage.kind == SpecialStage::elite ? &all.elite_stages
                : stage.kind == SpecialStage::boss         ? &all.boss_stages
                : stage.kind == SpecialStage::hidden       ? &all.hidden_stages
                : stage.kind == SpecialStage::award        ? &all.award_stages
                                                           : nullptr;
            if (list)
                list->push_back({ StageAddress(stage), SpecialStageState(stage) });
        }
        client.push(all);
    }

    // Sends only the stages with a limit. If the message contained the whole state, the client would switch from the
    // elite maps to the normal ones.
    void tellDailyFights(Client& client)
    {
        ZQCMD_CSC_USEREXPLORE_SYNSC change;
        change.changed = { 0b100 };
        for (auto& stage : describeOpenStages())
            if (bit(stage.present, kFightsPresent))
                change.stages.push_back(stage);
        client.push(change);
    }

    // Sends what a fight on stage `at` may have changed: the stages of its map, and the stages of all maps on which the
    // player hasn't won a fight yet, because this fight may have opened them.
    void tellChange(Client& client, StageAddress at)
    {
        ZQCMD_CSC_USEREXPLORE_SYNSC change;
        change.changed = { 0b111 };
        describeMaps(change);
        for (auto& stage : describeOpenStages())
            if ((stage.chapter == at.chapter && stage.map == at.map)
                || !of(stageAt(stage.chapter, stage.map, 0)).finished)
                change.stages.push_back(stage);
        client.push(change);
    }

private:
    // The bits in a stage's record that say which fields are present
    static constexpr int kStatePresent = 0, kFightsPresent = 2;

    static int slotOf(StageAddress at) { return at.chapter * 256 + at.map * 16 + at.stage; }
    static void raise(auto& flags, int flag) { flags[flag / 8] |= uint8_t(1 << flag % 8); }
    const explore::explorelist& table() const { return m_player.world.table<explore::explorelist>(); }

    // A chapter's first elite map opens when the chapter's third main map is won.
    bool isMapOpen(int chapter, int map)
    {
        if (!row(stageAt(chapter, map, 0)))
            return false;
        if (map == 0)
            return chapter == 0 || hasEverywhere(chapter - 1, kMainMaps - 1, 1);
        return hasEverywhere(chapter, map == kFirstEliteMap ? 2 : map - 1, 1);
    }

    void eachOpenMap(auto visit)
    {
        for (int chapter = 0; chapter < table().sections_size(); ++chapter)
            for (int map = 0; map < kMapsOfChapter; ++map)
                if (isMapOpen(chapter, map))
                    visit(chapter, map);
    }

    void describeMaps(auto& message)
    {
        constexpr int kChapterBytes = 3; // 24 flags; the client repeats the celebration of a chapter that has no flag
        message.section_flags.setsize(kChapterBytes);
        message.map_flags.setsize(table().sections_size() * 2);
        eachOpenMap([&](int chapter, int map) {
            raise(message.section_flags, chapter);
            raise(message.map_flags, chapter * 16 + map);
        });
    }

    std::vector<stExploreStageSynData> describeOpenStages()
    {
        std::vector<stExploreStageSynData> stages;
        eachOpenMap([&](int chapter, int map) {
            for (int index = 0; auto* stage = row(stageAt(chapter, map, index)); ++index)
                stages.push_back(describe(stageAt(chapter, map, index), *stage));
        });
        return stages;
    }

    stExploreStageSynData describe(StageAddress at, const stage::stageinfo& stage)
    {
        enum : int8_t { kLocked, kSettled, kOpen };
        auto& record = of(at);
        stExploreStageSynData data { at, {}, record.finished, uint8_t(record.stars), SpecialStage(stage.stage_type()) };
        if (data.kind == SpecialStage::award) {
            data.present = { 1 << kStatePresent };
            data.state = record.finished ? kSettled : isOpen(at) ? kOpen : kLocked;
        } else if (data.kind == SpecialStage::hidden) {
            data.present = { 1 << kStatePresent };
            data.state = isOpen(at) ? kOpen : kLocked;
        } else if (stage.max_fight_times() >= 0) {
            data.present = { 1 << kFightsPresent };
            data.fights_used = int8_t(record.fightsToday);
            data.fights_allowed = int8_t(fightsADay(stage));
            data.fights_left = int8_t(fightsADay(stage) - record.fightsToday);
        }
        return data;
    }

    Player& m_player;
    std::map<int, Record> m_records; // by the number that slotOf() returns for a stage
};

int energyFor(Player& player, const stage::stageinfo& stage, bool firstTime)
{
    auto& cost =
        *firstWith(player.world.table<stage::stagelist>().depletes(), &stage::depleteinfo::id, stage.deplete_id());
    return firstTime ? cost.first_energy() : cost.energy();
}

void openChest(Client& client, StageAddress at)
{
    auto& player = client.player();
    auto& campaign = player.state<Campaign>();
    const int id = campaign.row(at)->award_id();
    auto& award = *firstWith(player.world.table<stage::stagelist>().awards(), &stage::awardinfo::id, id);
    player.give({ { Kind::Gold, int(award.gold()) }, { Kind::Energy, int(award.energy()) },
        { Kind::Spirit, int(award.spirit()) } });
    BattleOutcome untold;
    payOut(player, fightRewardsOf(player.world, id, true), untold);
    campaign.of(at).finished = true;
    ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC opened;
    client.reply(opened);
    campaign.tellChange(client, at);
}

// The result of a story or a sweep, which have no fight to show.
Battle unfought(eBattleType type, const stage::stageinfo& stage)
{
    Battle battle;
    battle.record.type = battle.result.type = type;
    battle.record.field.stage = battle.result.stage = stage.id();
    battle.result.result = kAllStars;
    return battle;
}

// While the forced guides lead a new player, every fight is won with all stars, so that the first chest opens.
Battle fightOn(Player& player, const stage::stageinfo& stage)
{
    if (stage.stage_type() == kStoryStage)
        return unfought(eBattleType::story, stage);
    const bool guided = player.guideProgress <= kLastForcedGuide;
    const int id = int(stage.id());
    auto battle = fight(player.world, sideOf(player), sideOfStage(player.world, id),
        { .stage = id,
            .seed = uint32_t(id + player.values.exp + player.values.energy),
            .verdict = guided ? Terms::Win : Terms::Fair });
    if (guided && battle.won())
        battle.result.result = kAllStars;
    return battle;
}

// Sends the battle record first, so that the client already shows the battle, not the map, when the result arrives.
void tellFight(Client& client, Battle& battle, StageAddress at)
{
    client.reply(battle.record);
    client.push(battle.result);
    client.player().state<Campaign>().tellChange(client, at);
}

// A defeat costs energy, but doesn't count towards the day's limit of fights.
void challenge(Client& client, const ZQCMD_CSC_USEREXPLORE_CHALLENGECS& at)
{
    auto& player = client.player();
    auto& campaign = player.state<Campaign>();
    if (!campaign.isOpen(at)
        || player.values.level < int(player.world.table<explore::explorelist>().sections(at.chapter).limit_level()))
        return client.refuse("This isn't open to you.");
    auto& stage = *campaign.row(at);
    if (stage.stage_type() == kAwardStage)
        return openChest(client, at);
    auto& record = campaign.of(at);
    if (const int limit = campaign.fightsADay(stage); limit >= 0 && record.fightsToday >= limit)
        return client.refuse("That's enough of this stage for today.");
    if (!player.pay({ { Kind::Energy, energyFor(player, stage, !record.finished) } }))
        return refuseForEnergy(client);

    auto battle = fightOn(player, stage);
    payOut(player, battle.won() ? fightRewardsOf(player.world, stage.award_id(), !record.finished) : FightRewards {},
        battle.result);
    if (battle.won())
        record = { true, std::max<int>(record.stars, battle.result.result), record.fightsToday + 1 };
    countErrand(player, kFightErrand);
    tellFight(client, battle, at);
    tellPlaceAmongFriends(client);
}

// A sweep fights a stage several times with one request: as often as the stage's detail screen offers, unless fewer
// fights are left today. The player can pay gold to skip the waiting time between two sweeps.
void sweep(Client& client, const ZQCMD_CSC_USEREXPLORE_CHALLENGE_BATCS& at)
{
    constexpr int kUnlimitedSweep = 10, kRestSeconds = 120, kGold = 10; // kGold is the price on the sweep button
    auto& player = client.player();
    auto& campaign = player.state<Campaign>();
    if (!campaign.isOpen(at) || campaign.of(at).stars < kAllStars)
        return client.refuse("Win this stage with three stars first.");
    auto& stage = *campaign.row(at);
    const int limit = campaign.fightsADay(stage), left = limit - campaign.of(at).fightsToday;
    if (limit >= 0 && left <= 0)
        return client.refuse("That's enough of this stage for today.");
    const int times = limit < 0 ? kUnlimitedSweep : std::min(left, stage.max_fight_times());
    const int energy = times * energyFor(player, stage, false);
    const bool resting = player.values.challengetime > player.world.now();
    if (player.values.energy < energy)
        return refuseForEnergy(client);
    if (!player.pay({ { Kind::Energy, energy }, { Kind::Gold, resting ? kGold : 0 } }))
        return client.refuse("This sweep costs " + std::to_string(kGold) + " gold.");

    FightRewards rewards;
    for (int i = 0; i < times; ++i)
        rewards += fightRewardsOf(player.world, stage.award_id(), false);
    auto battle = unfought(eBattleType::sweep, stage);
    payOut(player, rewards, battle.result);
    campaign.of(at).fightsToday += times;
    countErrand(player, kFightErrand, times);
    player.values.challengetime = int32_t(player.world.now() + kRestSeconds);
    tellFight(client, battle, at);
}

void orderReach(World& world, const std::string& place)
{
    int chapter = 0, map = 0, stage = 0;
    if (!(std::istringstream(place) >> chapter >> map >> stage) || map < 0 || map >= kMainMaps || chapter < 0
        || chapter >= world.table<explore::explorelist>().sections_size())
        throw std::runtime_error("usage: reach CHAPTER MAP STAGE, where the first chapter and map are 0");
    for (auto* client : world.playing()) {
        auto& campaign = client->player().edit<Campaign>();
        campaign.forget();
        for (int before = 0; before < chapter * kMainMaps + map; ++before)
            campaign.add({ before / kMainMaps, before % kMainMaps, kAllStages, Visit::Emptied });
        campaign.add({ chapter, map, stage, Visit::Waiting });
    }
}

}

bool standin::hasFinished(Player& player, int chapter, int map, int stage)
{
    return player.state<Campaign>().of(stageAt(chapter, map, stage)).finished;
}

bool standin::hasWonMap(Player& player, int chapter, int map)
{
    return player.state<Campaign>().hasEverywhere(chapter, map, 1);
}

int standin::starsWon(Player& player)
{
    return player.state<Campaign>().countStars();
}

void standin::tellDailyFights(Client& client)
{
    client.player().state<Campaign>().tellDailyFights(client);
}

void standin::addCampaign(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Campaign>().tell(client); });
    rules.onNewDay([](Client& client) {
        client.player().state<Campaign>().beginDay();
        tellDailyFights(client);
    });
    rules.answer(challenge);
    rules.answer(sweep);
    rules.order("reach", orderReach);
}
