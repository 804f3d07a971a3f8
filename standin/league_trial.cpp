// The league's trial. The members first defeat guards, which angers the boss until he comes out. A trial is already
// under way when the player first looks at it, and other members have done some of the work. Test commands:
//
//     trial in SECONDS    plans the next trial
//     trial boss          makes the boss come out
//     trial beaten        the other members defeat the boss
//     trial won           the player defeats the boss

#include "Model/league_trial.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LeagueTrialMessages.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/league.h"
#include "standin/requests.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kTrialSeconds = 3600, kTrialPause = 23 * 3600;
constexpr int kGuardLife = 100, kGuardWound = 40;
// Each guard gives the boss a bonus of up to this many percent. The bonus shrinks as the guard loses health.
constexpr int kTopEffect = 5;
constexpr int kAngerOfAWin = 20, kAngerOfALoneWin = 34;
// A player can fight `kTrialFights` times against the guards, and as often against the boss.
constexpr int kBossLife = 300'000, kBossStage = 7605, kTrialFights = 3;
constexpr int kCheerSeconds = 30, kTrialRestSeconds = 60;
constexpr Amount kCheerPrice { Kind::Silver, 10'000 }, kAnthemPrice { Kind::Gold, 20 }, kRestPrice { Kind::Gold, 10 };

using TrialTable = league_trial::leaguetriallist;

// There is only one trial a day, even for a player who changes leagues.
struct NextTrial {
    explicit NextTrial(Player&) { }

    int64_t start = 0;
    uint64_t league = 0; // the league for which the player last fought in a trial
    bool isKnown = false; // the player has looked at the trial
};

struct LeagueTrial {
    explicit LeagueTrial(Player& member)
        : player(member)
    {
        plan(player.world.now() - 600);
        if (!isAlone())
            notice = "Bull first";
    }

    int64_t now() const { return player.world.now(); }
    uint32_t secondsTo(int64_t time) const { return uint32_t(std::max<int64_t>(time - now(), 0)); }
    int level() const { return std::max(player.state<OwnLeague>().levelOf(eLeagueTrial), 1); }
    const league_trial::leagueTrialLV& row() const
    {
        return *firstWith(
            player.world.table<TrialTable>().leaguetriallvinfo(), &league_trial::leagueTrialLV::blevel, level());
    }
    bool isOpen() const { return now() >= start && now() < start + kTrialSeconds && round.life > 0; }
    bool isBossOut() const { return round.anger >= 100; }
    bool isAlone() const { return player.state<OwnLeague>().members.empty(); }

    // Plans a trial. When the player first looks at it, other members have already done some of the work.
    void plan(int64_t time)
    {
        start = time;
        round = {};
        if (!isAlone()) {
            round.anger = 60;
            round.wounds = { 0, 60, kGuardLife, 20 };
        }
    }
    // If the trial's time is over, ends the trial and plans the next one. If the boss is out by then, the other members
    // defeat him. The ranking remains until somebody hits the boss of the next trial, or until that trial ends.
    LeagueTrial& upToDate()
    {
        auto& next = player.state<NextTrial>();
        if (next.league != player.state<OwnLeague>().info.guid && start < next.start)
            plan(next.start);
        while (now() >= start + kTrialSeconds) {
            if (isBossOut() && round.life > 0)
                othersHit(true);
            if (round.hits.empty())
                ranking.clear();
            plan(start + kTrialSeconds + kTrialPause);
        }
        return *this;
    }

    void hit(uint64_t guid, std::string_view name, int damage)
    {
        if (round.hits.empty())
            ranking.clear();
        damage = std::min(damage, round.life);
        round.life -= damage;
        round.hits.push_back({ guid, name, uint32_t(damage), round.life });
        auto* rank = firstWith(ranking, &TrialRank::guid, guid);
        (rank ? *rank : ranking.emplace_back(TrialRank { guid, name, 0 })).damage += damage;
        std::ranges::stable_sort(ranking, std::greater(), &TrialRank::damage);
        if (round.life == 0 && ownRank() > 0)
            share += ownRank() == 1 ? 100 : ownRank() <= 3 ? 80 : ownRank() <= 10 ? 60 : 40;
    }
    // Lets the next member hit the boss. While the player has fights left, the members leave the last blow to the
    // player, unless `finish` is set.
    void othersHit(bool finish = false)
    {
        auto& members = player.state<OwnLeague>().members;
        if (members.empty())
            return;
        auto& member = members[round.hits.size() % members.size()];
        const int damage = finish ? round.life : int(member.power / 3);
        if (finish || damage < round.life || round.bossFights >= kTrialFights)
            hit(member.guid, member.name, damage);
    }
    void anger(int by)
    {
        round.anger = std::min(round.anger + by, 100);
        const size_t wanted = std::min<size_t>(player.state<OwnLeague>().members.size(), 4);
        for (size_t hits = round.hits.size(); isBossOut() && hits < wanted; ++hits)
            othersHit(); // does nothing if only the last blow is missing, which is left to the player
    }
    int effectOf(size_t guard) const { return (kGuardLife - round.wounds.at(guard)) * kTopEffect / kGuardLife; }
    uint32_t ownRank() const
    {
        auto* own = firstWith(ranking, &TrialRank::guid, player.guid);
        return own ? uint32_t(own - ranking.data() + 1) : 0;
    }

    struct Round {
        int anger = 0, life = kBossLife;
        std::array<int, 4> wounds {};
        uint32_t guardFights = 0, bossFights = 0, cheer = 0;
        int64_t nextCheer = 0, restsUntil = 0;
        std::vector<TrialLiveItem> hits;
    };

    Player& player;
    int64_t start = 0;
    Round round;
    std::string notice;
    std::vector<TrialRank> ranking;
    uint32_t share = 0; // the player's unclaimed share of the boss's treasure, in percent
};

// Returns the trial of the player's league. If the player has no league, refuses the request and returns null.
LeagueTrial* trialOf(Client& client)
{
    client.player().state<NextTrial>().isKnown = true;
    return requireLeague(client) ? &inLeague<LeagueTrial>(client.player()).upToDate() : nullptr;
}

// Updates the badge on the trial's building, which shows that the player can fight or claim a reward there. Until the
// player has looked at a trial for the first time, the badge is always lit.
void hintAtTrial(Client& client)
{
    auto& player = client.player();
    if (!player.state<OwnLeague>().exists() || !player.state<NextTrial>().isKnown)
        return;
    auto& trial = inLeague<LeagueTrial>(player).upToDate();
    const auto fights = trial.isBossOut() ? trial.round.bossFights : trial.round.guardFights;
    const bool waits = trial.isOpen() ? fights < kTrialFights : trial.share > 0;
    if (waits != player.state<OwnLeague>().trialWaits)
        player.edit<OwnLeague>().trialWaits = waits;
}

void showTrial(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_INFOCS&)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    auto& round = trial->round;
    ZQCMD_CSC_LEAGUE_TRIAL_INFOSC reply;
    const auto untilStart = int(trial->secondsTo(trial->start));
    reply.trial_time = untilStart > 0 ? -untilStart : int(trial->secondsTo(trial->start + kTrialSeconds));
    reply.notice = trial->notice;
    reply.boss = { 100, uint32_t(round.anger), kBossLife, round.life, kTrialFights,
        uint32_t(trial->row().bossrewardid()) };
    for (auto& guard : client.world.table<TrialTable>().leaguetrialguardinfo()) {
        const int wound = round.wounds.at(size_t(guard.guardid() - 1));
        const int effect = 10 * guard.guardid() + trial->effectOf(size_t(guard.guardid() - 1));
        reply.guards.push_back(
            { guard.guardid(), uint32_t(guard.npcid()), uint32_t(effect), uint32_t(wound), kGuardLife });
    }
    reply.guard_fight_limit = kTrialFights;
    reply.level = uint32_t(trial->level());
    reply.player = { round.guardFights, round.bossFights, round.cheer, trial->secondsTo(round.nextCheer),
        trial->secondsTo(round.restsUntil), trial->share == 0, trial->share };
    client.reply(reply);
}

void showHits(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOCS& request)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    if (request.sequence > 0 && trial->isOpen() && trial->isBossOut())
        trial->othersHit();
    auto& hits = trial->round.hits;
    ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC reply;
    reply.sequence = uint32_t(hits.size());
    for (size_t i = std::max<size_t>(request.sequence, std::max<size_t>(hits.size(), 5) - 5); i < hits.size(); ++i)
        reply.hits.push_back(hits[i]);
    for (auto& rank : trial->ranking)
        reply.ranking.push_back(rank);
    reply.own_rank = trial->ownRank();
    reply.own_damage = reply.own_rank ? uint32_t(trial->ranking[reply.own_rank - 1].damage) : 0;
    client.reply(reply);
}

void tellTrialFight(Client& client, Battle& battle, FightRewards rewards)
{
    rewards.exp = rewards.generalExp = 0;
    payOut(client.player(), rewards, battle.result);
    client.player().edit<OwnLeague>().earn(20, 20);
    client.acknowledge();
    battle.tell(client);
}

void fightGuard(Client& client, LeagueTrial& trial, int place)
{
    auto& round = trial.round;
    auto* wound = atIndex(round.wounds, place);
    if (trial.isBossOut() || !wound || *wound >= kGuardLife)
        return client.refuse("That guard has left.");
    if (round.guardFights >= kTrialFights)
        return client.refuse("You have no fights left.");
    const int stage = client.world.table<TrialTable>().leaguetrialguardinfo(place).monsterid();
    const auto own = sideOf(trial.player);
    auto battle = fight(client.world, own, sideOfStage(client.world, stage).scaleTo(own.power() * 2 / 3),
        { .type = eBattleType::leagueBoss, .stage = stage, .seed = ++round.guardFights });
    if (!battle.won())
        return tellTrialFight(client, battle, {});
    *wound = std::min(*wound + kGuardWound, kGuardLife);
    trial.anger(trial.isAlone() ? kAngerOfALoneWin : kAngerOfAWin);
    tellTrialFight(client, battle, fightRewardsOf(client.world, trial.row().guardrewardid(), true));
}

void fightBoss(Client& client, LeagueTrial& trial)
{
    auto& round = trial.round;
    if (!trial.isBossOut() || round.bossFights >= kTrialFights || trial.secondsTo(round.restsUntil) > 0)
        return client.refuse("You can't fight the boss now.");
    auto own = sideOf(trial.player);
    auto lair = sideOfStage(client.world, kBossStage).scaleTo(own.power());
    auto& fighters = lair.waves.back().fighters;
    std::erase_if(fighters, [&](auto& fighter) { return fighter.id != trial.row().bossnpcid(); });
    fighters.at(0).attributes[0] = kBossLife;
    fighters.at(0).health = std::max(round.life * 100 / kBossLife, 1);
    fighters.at(0).temporaryEffects = { trial.effectOf(0), trial.effectOf(1), trial.effectOf(2), trial.effectOf(3) };
    const int cheer = client.world.table<TrialTable>().leagueispireskillinfo(int(round.cheer)).id();
    auto battle = fight(client.world, own.scale((100 + cheer) / 100.0), lair,
        { .type = eBattleType::otherLeagueBoss,
            .stage = kBossStage,
            .seed = ++round.bossFights,
            .turns = 4,
            .whenTimeIsUp = Terms::Lose });
    if (!battle.won())
        battle.result.result = -1; // shows "Almost" instead of "Defeat", because nobody can defeat the boss alone
    trial.hit(trial.player.guid, trial.player.values.name, battle.won() ? round.life : int(battle.result.total_damage));
    round.restsUntil = trial.now() + kTrialRestSeconds;
    tellTrialFight(client, battle, fightRewardsOf(client.world, trial.row().bossrewardid(), false));
}

void fightInTrial(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_BATTALCS& request)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    if (!trial->isOpen())
        return client.refuse("The trial isn't open.");
    auto& next = client.player().state<NextTrial>();
    next.start = trial->start + kTrialSeconds + kTrialPause;
    next.league = client.player().state<OwnLeague>().info.guid;
    request.target < 0 ? fightBoss(client, *trial) : fightGuard(client, *trial, request.target);
}

void cheer(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_ISPIRECS& request)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    auto& round = trial->round;
    const bool isAnthem = request.type == eIspireType::super;
    if (round.cheer >= (isAnthem ? 3 : 2) || trial->secondsTo(round.nextCheer) > 0)
        return client.refuse("They can't sing any louder.");
    if (!client.player().pay({ isAnthem ? kAnthemPrice : kCheerPrice }))
        return client.refuse("You can't afford that.");
    round.cheer = isAnthem ? 3 : round.cheer + 1;
    round.nextCheer = trial->now() + kCheerSeconds;
    ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC reply;
    reply.type = request.type;
    reply.inspire_skill = round.cheer;
    reply.inspire_wait = kCheerSeconds;
    client.reply(reply);
}

void changeTrialNotice(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_NOTICECS& request)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    if (client.player().state<OwnLeague>().info.identity != eIdentity::leader)
        return client.refuse("Only the leader writes here.");
    trial->notice = request.notice;
    ZQCMD_CSC_LEAGUE_TRIAL_NOTICESC reply;
    client.reply(reply);
}

void skipRest(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARCS&)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    if (trial->secondsTo(trial->round.restsUntil) > 0 && !client.player().pay({ kRestPrice }))
        return client.refuse("You need more gold.");
    trial->round.restsUntil = 0;
    ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC reply;
    client.reply(reply);
}

void claimHoard(Client& client, const ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDCS&)
{
    auto* trial = trialOf(client);
    if (!trial)
        return;
    if (trial->share == 0)
        return client.refuse("Nothing waits for you.");
    Goods hoard;
    for (auto& drop : fightRewardsOf(client.world, trial->row().bossrewardid(), true).drops)
        hoard.push_back({ drop.kind == eRewardGeneralSoul ? Kind::Soul : Kind::Item,
            int(drop.count * trial->share / 100), int(drop.id) });
    trial->share = 0;
    client.award(hoard);
    ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARDSC reply;
    client.reply(reply);
}

void steerTrial(World& world, const std::string& how)
{
    for (auto* client : world.playing()) {
        auto& trial = inLeague<LeagueTrial>(client->player());
        if (how.starts_with("in "))
            trial.plan(client->player().state<NextTrial>().start = world.now() + std::stoi(how.substr(3)));
        else if (how == "boss")
            trial.anger(100);
        else if (how == "beaten")
            trial.othersHit(true);
        else if (how == "won")
            trial.hit(trial.player.guid, trial.player.values.name, trial.round.life);
        else
            throw std::runtime_error("usage: trial in SECONDS|boss|beaten|won");
    }
}

}

void standin::addLeagueTrial(Rules& rules)
{
    rules.answer(showTrial);
    rules.answer(showHits);
    rules.answer(fightInTrial);
    rules.answer(cheer);
    rules.answer(changeTrialNotice);
    rules.answer(skipRest);
    rules.answer(claimHoard);
    rules.onGranted([](Client& client, int command) {
        if (command >= ZQCMD_CSC_LEAGUE_TRIAL_INFO && command <= ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARD)
            hintAtTrial(client);
    });
    rules.onPass([](Client& client, int64_t) { hintAtTrial(client); });
    rules.order("trial", steerTrial);
}
