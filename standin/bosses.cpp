// The world bosses. They can be fought for two hours after the player first looks at them. After a pause of an hour,
// they return with full health, except for wounds by simulated players. Test commands:
//
//     pass 7200    ends the event
//     weary 60     the player's generals must rest for 60 seconds

#include "Model/battlemap.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/WorldBossMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"

using namespace CProto;
using namespace standin;

namespace {

constexpr int kFirstBoss = 4201, kFirstBossNpc = 10501; // kFirstBoss is also the stage on which this boss is fought
constexpr int kAwakeSeconds = 7200, kAsleepSeconds = 3600, kBossRestSeconds = 60;
// The prices for skipping a rest, and for an extra fight. The second extra fight costs twice as much as the first, the
// third costs three times as much, and so on.
constexpr int kGoldForRest = 10, kGoldForFight = 20;
// How much of its health each boss has already lost when an event begins, in percent. In the next event, each boss gets
// the next value.
constexpr int kWoundsInPercent[] = { 60, 100, 15, 5, 35 };

struct Bosses {
    struct Boss {
        BossItem item;
        std::vector<RankItem> others; // the simulated players with the highest damage, in descending order
        int ownDamage = 0;
    };

    explicit Bosses(Player& player) { wake(player.world); }

    void wake(World& world)
    {
        end = world.now() + kAwakeSeconds;
        bought = 0;
        all.clear();
        // One of the bosses has lost 100 percent of its health, so it's already defeated when the event begins. In
        // each event, it's a different boss.
        const int64_t first = localTime(world.now()) / (kAwakeSeconds + kAsleepSeconds);
        for (int index = 0; index < int(std::size(kWoundsInPercent)); ++index)
            all.push_back(
                woundedBoss(world, index, kWoundsInPercent[size_t(first + index) % std::size(kWoundsInPercent)]));
    }
    static Boss woundedBoss(World& world, int index, int percent)
    {
        Boss boss;
        auto& item = boss.item;
        auto& enemies = world.table<battlemap::battlemaplist>().battlenpcs();
        item.id = uint32_t(kFirstBoss + index);
        item.npc = uint32_t(kFirstBossNpc + index);
        item.name = firstWith(enemies, &battlemap::battlenpcinfo::id, item.npc)->name();
        item.level = uint16_t(40 + 5 * index);
        item.life = item.max_life = 1'000'000 * (index + 1);
        for (int skill : fighterOf(world, int(item.npc)).skills)
            item.skills.push_back(uint32_t(skill));
        item.time_text = "Awake for two hours in three";
        int left = item.max_life / 100 * percent;
        item.life -= left;
        for (auto& person : simulatedPlayers().subspan(size_t(index), 8)) {
            const int damage = boss.others.size() == 7 ? left : left * 2 / 5;
            boss.others.push_back({ person.guid, person.name, damage });
            left -= damage;
        }
        std::ranges::sort(boss.others, std::greater(), &RankItem::damage);
        if (item.life == 0)
            item.killer = boss.others[1].name;
        return boss;
    }
    // Returns how many seconds the event will still last. Between events, returns the seconds until the next event as a
    // negative number, because the list of bosses needs it in this form.
    int timeLeft(World& world)
    {
        if (world.now() >= end + kAsleepSeconds)
            wake(world);
        return int(world.now() < end ? end - world.now() : world.now() - end - kAsleepSeconds);
    }
    int restLeft(World& world) const { return int(std::max<int64_t>(restEnd - world.now(), 0)); }
    int price() const { return kGoldForFight * (bought + 1); }
    Boss* withId(uint32_t id)
    {
        return firstWhere(all, [id](auto& boss) { return boss.item.id == id; });
    }

    std::vector<Boss> all;
    int64_t end = 0, restEnd = 0;
    int bought = 0;
    uint32_t fights = 0;
};

RankList rankingOf(Player& player, const Bosses::Boss& boss)
{
    RankList ranking { int(boss.item.id), boss.ownDamage, -1 };
    auto players = boss.others;
    if (boss.ownDamage > 0) {
        auto behind = std::ranges::find_if(players, [&](auto& one) { return one.damage < boss.ownDamage; });
        ranking.own_rank = int(behind - players.begin()) + 1;
        players.insert(behind, { player.guid, std::string(player.values.name).c_str(), boss.ownDamage });
    }
    ranking.participants = int(players.size());
    for (auto& one : players)
        ranking.players.push_back(one);
    return ranking;
}

// The request names the boss by id, or by the position in the list.
void listBosses(Client& client, const ZQCMD_CSC_BOSS_LISTCS& request)
{
    auto& player = client.player();
    auto& bosses = player.state<Bosses>();
    ZQCMD_CSC_BOSS_LISTSC list;
    list.time_left = bosses.timeLeft(player.world);
    for (auto& boss : bosses.all)
        list.bosses.push_back(boss.item);
    list.fights_used = countsOf(player, kWorldBossAdventure).usedCount;
    list.fights_allowed = countsOf(player, kWorldBossAdventure).totalCount;
    list.rest_time = bosses.restLeft(player.world);
    list.price = bosses.price();
    auto* asked = request.boss < bosses.all.size() ? &bosses.all[request.boss] : bosses.withId(request.boss);
    list.ranking = asked ? rankingOf(player, *asked) : RankList { -1 };
    client.reply(list);
}

// The fight ends after five turns if neither side has fallen.
Battle attackBoss(Player& player, const BossItem& boss, uint32_t seed)
{
    auto side = sideOfStage(player.world, int(boss.id));
    auto& fighter = side.waves[0].fighters[0];
    fighter.attributes = { boss.max_life, 15 * boss.level, 4 * boss.level, 10 * boss.level, 5 * boss.level };
    fighter.health = std::max(1, int(int64_t(boss.life) * 100 / boss.max_life));
    return fight(player.world, sideOf(player), side,
        { .type = eBattleType::worldBoss,
            .stage = int(boss.id),
            .seed = seed,
            .turns = 5,
            .whenTimeIsUp = Terms::Lose });
}

void fightBoss(Client& client, const ZQCMD_CSC_BOSS_BATTLECS& request)
{
    auto& player = client.player();
    auto& bosses = player.state<Bosses>();
    if (bosses.timeLeft(player.world) <= 0)
        return client.refuse("The bosses are asleep.");
    auto* boss = bosses.withId(request.boss);
    if (!boss || boss->item.life <= 0)
        return client.refuse("Somebody was quicker.");
    if (bosses.restLeft(player.world) > 0)
        return client.refuse("Your generals are still resting.");
    if (!useAttempt(player, kWorldBossAdventure))
        return client.refuse("You have no fights left today.");

    auto& item = boss->item;
    auto battle = attackBoss(player, item, ++bosses.fights);
    const int damage = battle.won() ? item.life : std::min(int(battle.result.total_damage), item.life - 1);
    item.life -= damage;
    boss->ownDamage += damage;
    if (battle.won())
        item.killer = std::string(player.values.name);
    bosses.restEnd = player.world.now() + kBossRestSeconds;
    payOut(player, fightRewardsOf(player.world, int(item.id), battle.won()), battle.result);

    ZQCMD_CSC_BOSS_BATTLESC reply;
    reply.boss = item.id;
    reply.fights_used = countsOf(player, kWorldBossAdventure).usedCount;
    reply.rest_time = kBossRestSeconds;
    reply.own_damage = boss->ownDamage;
    client.reply(reply);
    battle.tell(client);
}

void buyBossFight(Client& client)
{
    auto& player = client.player();
    auto& bosses = player.state<Bosses>();
    if (!player.pay({ { Kind::Gold, bosses.price() } }))
        return client.refuse("You are short of gold.");
    ++bosses.bought;
    ZQCMD_CSC_BOSS_CNTSC reply;
    reply.fights_allowed = ++editCounts(player, kWorldBossAdventure).totalCount;
    reply.price = bosses.price();
    client.reply(reply);
}

void skipBossRest(Client& client)
{
    auto& player = client.player();
    auto& bosses = player.state<Bosses>();
    if (bosses.restLeft(player.world) > 0 && !player.pay({ { Kind::Gold, kGoldForRest } }))
        return client.refuse("You are short of gold.");
    bosses.restEnd = 0;
    ZQCMD_CSC_BOSS_REST_CLEARSC reply;
    client.reply(reply);
}

}

void standin::addBosses(Rules& rules)
{
    rules.order("weary", [](World& world, const std::string& seconds) {
        for (auto* client : world.playing())
            client->player().state<Bosses>().restEnd = world.now() + std::stoi(seconds);
    });
    rules.answer(listBosses);
    rules.answer(fightBoss);
    rules.answer(ZQCMD_CSC_BOSS_CNT, buyBossFight);
    rules.answer(ZQCMD_CSC_BOSS_REST_CLEAR, skipBossRest);
}
