// Robberies. The player robs gangs and simulated players to get fragments of skills. Test commands:
//     booty 3          the third robbery won from now on brings the fragment; the first two don't
//     victims 2        from now on, always offers the third list of victims (lists count from 0)
//     push victims     tells the client that its list of victims is out of date

#include "Model/battlemap.pb.h"
#include "Model/global.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/FragmentMessages.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/fragments.h"
#include "standin/missions.h"
#include "standin/odds.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

constexpr int kRobberyStage = 4100, kAmbushMap = 20;

struct Robberies {
    explicit Robberies(Player&) { }

    List<stVictimProfile> victims; // the victims among whom the player can choose now
    std::minstd_rand dice;
    int lists = 0;
    std::optional<int> onlyList;
    int winsUntilBooty = 0; // how many more robberies the player must win to get the fragment; 0: random
};

// Returns a gang of three enemies from one chapter of the campaign. Winning against a stronger gang is more likely to
// bring the fragment.
stVictimProfile gangOf(Player& player, int number)
{
    const int chief = 10101 + number / 6 % 3 * 100, rate = 1 + number % 4;
    stVictimProfile gang { .victimType = eVictimType::npc };
    for (int i : { 1, 0, 2 })
        gang.lineup.push_back(chief + (number + i) % 6);
    gang.npcId = uint16_t(gang.lineup[1]);
    gang.level = uint16_t(std::max(1, player.values.level - 5 + rate));
    gang.rate = uint16_t(rate);
    auto& enemies = player.world.table<battlemap::battlemaplist>().battlenpcs();
    gang.name = firstWith(enemies, &battlemap::battlenpcinfo::id, gang.npcId)->name() + " & Co.";
    return gang;
}

stVictimProfile victimOf(World& world, const Person& person)
{
    stVictimProfile victim { .victimType = eVictimType::player };
    victim.guid = person.guid;
    victim.vipLevel = uint8_t(person.vip);
    victim.level = uint16_t(person.level);
    victim.name = std::string(person.name);
    const auto side = sideOf(world, person);
    for (auto& fighter : side.waves[0].fighters)
        victim.lineup.push_back(fighter.id);
    return victim;
}

// Lists whom the player can rob: gangs, and simulated players of about the same level as the player.
void listVictims(Client& client, const ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTCS& request)
{
    constexpr int kOfEach = 6;
    auto& player = client.player();
    auto& robberies = player.state<Robberies>();
    const auto near = simulatedPlayersNear(player.values.level);
    const int list = robberies.onlyList ? *robberies.onlyList : robberies.lists++;
    robberies.victims.clear();
    for (int i = 0; i < kOfEach; ++i) {
        robberies.victims.push_back(gangOf(player, list * kOfEach + i));
        robberies.victims.push_back(victimOf(player.world, near[(list + i) % (2 * kOfEach)]));
    }
    ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC reply;
    reply.fragmentId = request.fragmentId;
    reply.victims = robberies.victims;
    client.reply(reply);
}

bool payForRobbery(Player& player)
{
    return player.pay({ { Kind::Spirit, player.world.table<global::globallist>().globals(3).intvalue(0) } });
}

// Checks whether the player may rob this victim, and deducts the spirit points that the first fight costs. Refuses the
// request and returns null if the player may not, or has too few points.
const stVictimProfile* setOut(Client& client, const FragmentRobbery& request)
{
    auto& player = client.player();
    auto* victim = firstWhere(player.state<Robberies>().victims, [&](auto& one) {
        return one.victimType == request.victimType && one.npcId == request.npcId && one.guid == request.guid;
    });
    if (!victim)
        client.refuse("They have moved on.");
    else if (player.owned(Kind::SkillFragment, request.fragmentId) > 0)
        client.refuse("You have this piece already.");
    else if (!payForRobbery(player))
        client.refuse("You have no spirit left.");
    else
        return victim;
    return nullptr;
}

Battle fightVictim(Player& player, const stVictimProfile& victim, eBattleType type)
{
    auto& world = player.world;
    auto own = sideOf(player);
    auto other = victim.victimType == eVictimType::player
        ? sideOf(world, *person(victim.guid))
        : sideOf(
            world, kAmbushMap, { victim.lineup.begin(), victim.lineup.end() }, own.power() * (3 + victim.rate) / 12);
    return fight(world, own, other,
        { .type = type, .stage = kRobberyStage, .seed = uint32_t(player.state<Robberies>().dice()) });
}

FightRewards bootyOf(Player& player, const stVictimProfile& victim, int fragment)
{
    auto& robberies = player.state<Robberies>();
    auto rewards = fightRewardsOf(player.world, kRobberyStage, false);
    if (robberies.winsUntilBooty > 0 ? --robberies.winsUntilBooty == 0
                                     : int(robberies.dice() % 100) < kOddsOfRobbery[victim.rate])
        rewards.drops.push_back({ eRewardSkillFragment, uint32_t(fragment), 1 });
    return rewards;
}

void robOnce(Client& client, const ZQCMD_CSC_FRAGMENT_ROBBERYCS& request)
{
    auto& player = client.player();
    auto* victim = setOut(client, request);
    if (!victim)
        return;
    if (victim->victimType == eVictimType::player)
        player.state<Fragments>().truceEnd = 0;
    auto battle = fightVictim(player, *victim, eBattleType::robbery);
    payOut(player, battle.won() ? bootyOf(player, *victim, request.fragmentId) : FightRewards {}, battle.result);
    countErrand(player, kRobberyErrand);
    ZQCMD_CSC_FRAGMENT_ROBBERYSC reply;
    client.reply(reply);
    battle.tell(client);
}

// Robs the victim up to ten times. Stops when the fragment is won or the spirit runs out. These fights aren't shown,
// and all count as won.
void robTenTimes(Client& client, const ZQCMD_CSC_FRAGMENT_ROBBERY_BATCS& request)
{
    auto& player = client.player();
    auto* victim = setOut(client, request);
    if (!victim)
        return;
    ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC reply;
    FightRewards rewards;
    do {
        rewards += bootyOf(player, *victim, request.fragmentId);
        reply.fragmentWon = firstWith(rewards.drops, &DropItem::kind, eRewardSkillFragment) != nullptr;
    } while (++reply.fightsDone < 10 && !reply.fragmentWon && payForRobbery(player));
    countErrand(player, kRobberyErrand, reply.fightsDone);
    auto battle = fightVictim(player, *victim, eBattleType::robberySweep);
    battle.result.result = 3;
    payOut(player, rewards, battle.result);
    client.reply(reply); // before the battle's result, because the window of the result also shows the reply's content
    battle.tell(client);
}

}

void standin::addRobbery(Rules& rules)
{
    rules.answer(listVictims);
    rules.answer(robOnce);
    rules.answer(robTenTimes);
    rules.push<ZQCMD_SC_FRAGMENT_ROBBERY_DO_REFRESHSC>("victims", [](Client& client, const Rules::Values&) {
        ZQCMD_SC_FRAGMENT_ROBBERY_DO_REFRESHSC outOfDate;
        client.push(outOfDate);
    });
    rules.order("victims", [](World& world, const std::string& list) {
        for (auto* client : world.playing())
            client->player().state<Robberies>().onlyList = std::stoi(list);
    });
    rules.order("booty", [](World& world, const std::string& wins) {
        for (auto* client : world.playing())
            client->player().state<Robberies>().winsUntilBooty = std::atoi(wins.c_str());
    });
}
