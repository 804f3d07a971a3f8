// The wandering road. Winning at a place unlocks the next level there, and the first win also unlocks the next place.
// The number of fights a day is limited, but the player can buy back a fight for gold. Test command:
//
//     wandered 3    sets how many of today's fights are used up

#include "Model/stage.pb.h"
#include "Model/yunyou.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/WanderingMessages.h"
#include "standin/client.h"
#include "standin/energy_offer.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"

using namespace CProto;
using namespace standin;

namespace {

constexpr int kWanderingStages = 4000, kWanderingsADay = 5, kGoldForRefresh = 20;

struct Wandering {
    explicit Wandering(Player&) { }

    // Each place has a block of ten stage ids and uses three, one for each level: place 2 gets
    // 4021, 4022 and 4023. The state is looked up by the number of levels won there, so that
    // number must stay within 0 to 3.
    YunYou_StageInfo describe(int place) const
    {
        constexpr uint32_t kStates[] = { 2, 4, 8, 1 };
        const int first = kWanderingStages + 10 * place + 1;
        return { uint32_t(place), kStates[levelsWon[place]], first, first + 1, first + 2 };
    }
    bool isOpen(const WanderingChoice& choice) const
    {
        // The place is tested first, because it then serves as an index. Levels already won stay
        // open, and one more is added: after 1 win, levels 1 and 2 are allowed; after 3, the limit
        // stays 3.
        return choice.stage < levelsWon.size() && choice.difficulty >= 1
            && choice.difficulty <= uint32_t(std::min(levelsWon[choice.stage] + 1, 3));
    }
    void tell(Client& client)
    {
        ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC all;
        all.fights = uint16_t(fights);
        all.total = kWanderingsADay;
        for (int place = 0; place < int(levelsWon.size()); ++place)
            all.stages.push_back(describe(place));
        client.push(all);
    }
    void tellOf(Client& client, int place)
    {
        tell(client);
        ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC one;
        one.stage = describe(place);
        client.push(one);
    }

    // Starts with one open place and no win. Only the last element can be 0, since a place is
    // added only when the one before it has a win.
    std::vector<int> levelsWon { 0 }; // for each open place, the number of levels won
    int fights = 0; // the number of fights used today
    uint32_t seed = 0;
};

void wander(Client& client, const ZQCMD_CSC_YUNYOU_PKCS& request)
{
    auto& player = client.player();
    auto& world = player.world;
    auto& road = player.state<Wandering>();
    if (!road.isOpen(request))
        return client.refuse("The way there isn't open yet.");
    if (road.fights >= kWanderingsADay)
        return client.refuse("You have no fights left today.");
    // Relies on isOpen() above, as describe() uses the place as an index. Level 3 at place 2 gives
    // 4021 + 3 - 1 = 4023.
    const int place = int(request.stage), level = int(request.difficulty), id = road.describe(place).stage1 + level - 1;
    auto& stages = world.table<stage::stagelist>();
    auto* row = firstWith(stages.stages(), &stage::stageinfo::id, id);
    auto* cost = firstWith(stages.depletes(), &stage::depleteinfo::id, row->deplete_id());
    if (!player.pay({ { Kind::Energy, int(cost->first_energy()) } }))
        return refuseForEnergy(client);

    // Counts lost fights too, but no refused ones, since all refusals come earlier.
    ++road.fights;
    auto battle = fight(world, sideOf(player), sideOfStage(world, id),
        { .type = eBattleType::wandering, .stage = id, .seed = ++road.seed });
    // Must be computed before levelsWon is raised below, or no win would count as the first.
    const bool isFirstWin = battle.won() && level > road.levelsWon[place];
    payOut(player, battle.won() ? fightRewardsOf(world, row->award_id(), isFirstWin) : FightRewards {}, battle.result);
    if (isFirstWin)
        road.levelsWon[place] = level;
    // Only the last place matters: once a new 0 is appended, further wins at earlier places add
    // nothing. The table's size ends the growth. This comes before tellOf(), so the client hears
    // of the new place at once.
    if (road.levelsWon.back() > 0 && int(road.levelsWon.size()) < world.table<yunyou::yunyoulist>().info_size())
        road.levelsWon.push_back(0);
    client.acknowledge();
    road.tellOf(client, place);
    battle.tell(client);
}

void refreshWandering(Client& client, const ZQCMD_CSC_YUNYOU_REFRESHCS& request)
{
    // The used fights are one count for all places; the requested place is only checked. Refusing
    // at 0 keeps the count from going negative.
    auto& road = client.player().state<Wandering>();
    if (!road.isOpen(request) || road.fights == 0)
        return client.refuse("You still have all of today's fights.");
    if (!client.player().pay({ { Kind::Gold, kGoldForRefresh } }))
        return client.refuse("You are short of gold.");
    --client.player().edit<Wandering>().fights;
    client.acknowledge();
}

}

void standin::addWandering(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Wandering>().tell(client); });
    rules.onNewDay([](Client& client) { client.player().edit<Wandering>().fights = 0; });
    rules.order("wandered", [](World& world, const std::string& fights) {
        for (auto* client : world.playing()) {
            auto& road = client->player().state<Wandering>();
            road.fights = std::stoi(fights);
            road.tell(*client);
        }
    });
    rules.answer(wander);
    rules.answer(refreshWandering);
}
