// Three adventures with a daily limit: earth veins, trial cave and treasure bowl. Each fight costs energy and one of
// the day's attempts, even if the player loses.

#include "Model/activity.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/EnergyStageMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/energy_offer.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/requests.h"

using namespace CProto;
using namespace standin;

namespace {

// Runs the fights of three adventures and pays their rewards. Earth veins and trial cave share two
// templates, one to show the difficulties and one to fight, and differ only in the constants
// passed as mode. The treasure bowl has its own pair of handlers, since it pays by damage and not
// by victory. Every fight first goes through admitToDailyFight, which takes the energy and the
// attempt; then come the battle, payOut, the record as the reply and the result as a push.
struct EnergyStages {
    int activity;
    eBattleType type;
    int firstStage;
    std::array<int, 4> levels; // the player's level that unlocks each difficulty
};
// The empty list fills the levels with zeros, so no difficulty waits for a higher level.
constexpr EnergyStages kEarthVeins { kEarthVeinsAdventure, eBattleType::adventure, 7101, {} };
// A player of level 30 can enter difficulties 0 and 1, but not 2, which needs 34.
constexpr EnergyStages kTrialCave { kTrialCaveAdventure, eBattleType::otherAdventure, 7201, { 0, 26, 34, 44 } };
constexpr int kBowlStage = 7301;

const stage::stageinfo& dailyStage(World& world, int id)
{
    auto* row = firstWith(world.table<stage::stagelist>().stages(), &stage::stageinfo::id, id);
    // Stage ids come from the constants above, so a missing row means that the tables don't fit
    // this code. That is an error, not a refusal to the player.
    if (!row)
        throw std::runtime_error("There is no stage " + std::to_string(id));
    return *row;
}

int energyOfDailyStage(World& world, int id)
{
    auto& costs = world.table<stage::stagelist>().depletes();
    // The stage doesn't hold its price itself but names a row of the cost table.
    return int(firstWith(costs, &stage::depleteinfo::id, dailyStage(world, id).deplete_id())->energy());
}

// Checks the conditions of a fight. If one isn't met, refuses the request and returns false.
bool admitToDailyFight(Client& client, int activity, int stage)
{
    auto& player = client.player();
    auto& day = countsOf(player, activity);
    // The attempts are checked before the payment, so a player who has none left loses no energy.
    if (day.usedCount >= day.totalCount)
        client.refuse("No fights are left here today.");
    else if (!player.pay({ { Kind::Energy, energyOfDailyStage(client.world, stage) } }))
        refuseForEnergy(client);
    else
        return useAttempt(player, activity);
    return false;
}

template <class Reply, const EnergyStages& mode>
void openEnergyStages(Client& client)
{
    auto& day = countsOf(client.player(), mode.activity);
    Reply reply;
    reply.usedCount = int8_t(day.usedCount);
    reply.totalCount = int8_t(day.totalCount);
    for (int level : mode.levels)
        reply.difficulties.push_back(client.player().values.level >= level);
    // The reply has one figure for all difficulties, that of the first stage. A fight is charged
    // by its own stage.
    reply.energy = uint32_t(energyOfDailyStage(client.world, mode.firstStage));
    client.reply(reply);
}

template <class Request, const EnergyStages& mode>
void fightEnergyStage(Client& client, const Request& request)
{
    auto& player = client.player();
    // A difficulty outside the list gives null and is refused like a locked one.
    auto* level = atIndex(mode.levels, request.difficulty);
    if (!level || player.values.level < *level)
        return client.refuse("This isn't open to you.");
    // Stages of an adventure have consecutive ids: difficulty 2 of the trial cave is 7201 + 2 =
    // 7203.
    const int id = mode.firstStage + request.difficulty;
    if (!admitToDailyFight(client, mode.activity, id))
        return;
    // The seed is the day's count of used attempts, read after admission.
    auto battle = fight(client.world, sideOf(player), sideOfStage(client.world, id),
        { .type = mode.type, .stage = id, .seed = countsOf(player, mode.activity).usedCount });
    const int award = dailyStage(client.world, id).award_id();
    // A defeat passes empty rewards, but payOut still runs. It gets the result before that is sent
    // to the client.
    payOut(player, battle.won() ? fightRewardsOf(client.world, award, false) : FightRewards {}, battle.result);
    client.reply(battle.record);
    client.push(battle.result);
}

void openBowl(Client& client)
{
    auto& day = countsOf(client.player(), kTreasureBowlAdventure);
    ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC reply;
    reply.alreadyCount = day.usedCount;
    reply.totalCount = day.totalCount;
    reply.stageId = kBowlStage;
    client.reply(reply);
}

// Returns the silver for hitting the treasure bowl. The table lists steps of damage. The highest step reached brings a
// fixed bonus, and each point of damage above that step brings a little more.
int silverOfBowl(World& world, int64_t damage)
{
    // Stays 0 if the damage doesn't reach the first step. The loop doesn't stop at a match, so the
    // last row that fits wins and the table must list its steps in rising order. With a step at
    // 1000 damage, a bonus of 500 and a rate of 20, damage of 1250 brings 500 + 250 * 20 / 100 =
    // 550.
    int64_t silver = 0;
    for (auto& step : world.table<activity::activitylist>().jbpbonus())
        if (damage >= step.damage())
            silver = step.basebonus() + (damage - step.damage()) * step.extrarate() / 100;
    return int(silver);
}

// The treasure bowl hardly hits back, and has too much health to be defeated.
void hitBowl(Client& client)
{
    constexpr int kHealth = 0, kAttack = 1, kEndless = 5'000'000;
    auto& player = client.player();
    if (!admitToDailyFight(client, kTreasureBowlAdventure, kBowlStage))
        return;
    auto bowl = sideOfStage(client.world, kBowlStage);
    // The bowl is the fighter at index 1 of the first wave. A stage without it makes at() throw.
    auto& keeper = bowl.waves.at(0).fighters.at(1);
    keeper.attributes[kHealth] = kEndless;
    keeper.attributes[kAttack] = 1;
    // The fight is cut off after four turns, and running out of time counts as a win.
    auto battle = fight(client.world, sideOf(player), bowl,
        { .type = eBattleType::treasureBowl,
            .stage = kBowlStage,
            .seed = countsOf(player, kTreasureBowlAdventure).usedCount,
            .turns = 4,
            .whenTimeIsUp = Terms::Win });
    // The silver depends on the damage alone, so the outcome isn't checked here.
    payOut(player, { .silver = silverOfBowl(client.world, battle.result.total_damage) }, battle.result);
    client.reply(battle.record);
    client.push(battle.result);
}

}

void standin::addDailyFights(Rules& rules)
{
    // Requests to open a screen are registered by command, because their handlers take no request.
    // The fights are known by their request type.
    rules.answer(ZQCMD_CSC_DIMAI_OPEN, openEnergyStages<ZQCMD_CSC_DIMAI_OPENSC, kEarthVeins>);
    rules.answer(fightEnergyStage<ZQCMD_CSC_DIMAI_CHALLENGECS, kEarthVeins>);
    rules.answer(ZQCMD_CSC_TORMAVEN_OPEN, openEnergyStages<ZQCMD_CSC_TORMAVEN_OPENSC, kTrialCave>);
    rules.answer(fightEnergyStage<ZQCMD_CSC_TORMAVEN_CHALLENGECS, kTrialCave>);
    rules.answer(ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFO, openBowl);
    rules.answer(ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHT, hitBowl);
}
