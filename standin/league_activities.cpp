// The daily activities of league members: praying, tending the peach tree, and giving spirit to the beasts.

#include "Model/league.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/TipMessages.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/generals.h"
#include "standin/league.h"
#include "standin/missions.h"

#include <algorithm>

using namespace CProto;
using namespace standin;

namespace {

// How often the player can water the tree in a day, and how many peaches the basket holds.
constexpr int kWaterings = 3, kMostPeaches = 3;
// The wait after each watering and after each picking, and the time that a peach needs to ripen.
constexpr int kChoreSeconds = 600, kRipeningSeconds = 7200;
// What the player earns by watering the tree and by driving away monkeys: this many points of contribution, and as many
// of prosperity.
constexpr int kWateringBrings = 10, kMonkeysBring = 30;
constexpr int kMonkeyStage = 7606;
constexpr Amount kPeach { Kind::Energy, 10 };

const league::leaguelist& leagueRows(Player& player)
{
    return player.world.table<league::leaguelist>();
}

// Adds the earnings through edit(), so that the new values are pushed, and shows them to the
// player as a tip.
void earnForLeague(Client& client, int contribution, int prosperity)
{
    client.player().edit<OwnLeague>().earn(contribution, prosperity);
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = "Prosperity +" + std::to_string(prosperity) + ", contribution +" + std::to_string(contribution);
    client.push(tip);
}

// The prayers of one day in one league. inLeague() creates the record when it's first needed, and
// renewActions() drops it on a new day.
struct Prayers {
    explicit Prayers(Player& player)
    {
        for (auto& prayer : leagueRows(player).leagueprayinfos())
            today.prayer_ids.push_back(int16_t(prayer.id()));
        // Up to four members have prayed before the player does. Their prayers use up part of the
        // league's limit: with seven members, `league_prayers` starts at 4. The guid picks the
        // kind of prayer, from 1 to 3: 511 % 3 is 1, which gives prayer 2.
        for (auto& member : player.state<OwnLeague>().members)
            if (today.events.size() < 4)
                add({ member.guid, member.name, member.identity, uint32_t(1 + member.guid % 3) });
    }
    // Counts the prayer for the league only. pray() adds to the player's own count itself.
    void add(const leagueParyEvent& event)
    {
        today.events.push_back(event);
        ++today.league_prayers;
    }

    ZQCMD_CSC_LEAGUE_PRAY_LISTSC today;
};

void listPrayers(Client& client, const ZQCMD_CSC_LEAGUE_PRAY_LISTCS&)
{
    if (requireLeague(client))
        client.reply(inLeague<Prayers>(client.player()).today);
}

void pray(Client& client, const ZQCMD_CSC_LEAGUE_PRAYCS& request)
{
    if (!requireLeague(client))
        return;
    auto& player = client.player();
    auto& own = player.edit<OwnLeague>();
    auto& prayers = inLeague<Prayers>(player);
    auto* prayer = firstWith(leagueRows(player).leagueprayinfos(), &league::leaguePrayInfo::id, int(request.prayer_id));
    // All other conditions are checked before pay(), so that a refused prayer costs nothing.
    if (!prayer || !mayPray(player))
        return client.refuse("The gods have heard enough for today.");
    if (!player.pay({ { prayer->consume_type() == 0 ? Kind::Silver : Kind::Gold, prayer->consume_num() } }))
        return client.refuse("You can't afford that offering.");
    prayers.add({ player.guid, std::string_view(player.values.name), own.info.identity, request.prayer_id });
    countErrand(player, kPrayerErrand);
    ++prayers.today.own_prayers;
    earnForLeague(client, prayer->pray_contribution(), prayer->pray_prosprity());
    client.acknowledge();
    client.push(prayers.today);
}

// The league's peach tree. The player keeps the same basket, and the same limits for the day, after a change of
// leagues.

struct Orchard {
    // describe() sends these numbers to the client, so they must not change.
    enum State : uint16_t { Bare, Monkey, Ripening, Gone = 4 };
    struct Branch {
        State state = Bare;
        // When the monkey eats the peach or the peach is ripe. It means nothing for the other
        // states, where it lies in the past and is sent as 0 seconds.
        int64_t until = 0;
    };

    explicit Orchard(Player& player)
        : world(player.world)
        , branches { { Monkey, world.now() + 1800 }, { Ripening, world.now() + 3725 }, {} }
    {
    }
    // A time in the past gives 0. Without the limit, the negative difference would become a huge
    // unsigned number.
    uint32_t secondsTo(int64_t time) const { return uint32_t(std::max<int64_t>(time - world.now(), 0)); }
    Branch* branchWith(State state) { return firstWith(branches, &Branch::state, state); }
    void startRipening(Branch& branch) { branch = { Ripening, world.now() + kRipeningSeconds }; }

    // Updates the branches. A monkey that isn't chased away in time eats its peach. A ripe peach can be picked.
    Orchard& grow()
    {
        // Nothing runs when a branch's time is up. The change is made up for here, so call grow()
        // before reading the branches or `ripe`.
        for (auto& branch : branches) {
            if (secondsTo(branch.until) > 0)
                continue;
            if (branch.state == Monkey) {
                branch.state = Gone;
            } else if (branch.state == Ripening) {
                branch.state = Bare;
                // A peach that ripens while the basket is full is lost: with 3 in it, the count
                // stays 3, and the branch is bare all the same.
                ripe = std::min(ripe + 1, kMostPeaches);
            }
        }
        return *this;
    }
    ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC describe()
    {
        grow();
        ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC info;
        for (auto& branch : branches)
            info.peaches.push_back({ branch.state, secondsTo(branch.until) });
        info.water_count = uint16_t(watered);
        info.water_limit = kWaterings;
        info.water_seconds = secondsTo(nextWatering);
        info.pick_count = uint16_t(ripe);
        info.pick_limit = kMostPeaches;
        info.pick_seconds = secondsTo(nextPicking);
        return info;
    }

    // Must stay above `branches`: members are initialised in the order of their declaration, and
    // the first values of the branches read the world's time.
    World& world;
    Branch branches[3];
    int watered = 0, ripe = 2;
    // The two waits are independent, so watering doesn't delay picking. 0 means that the player
    // needn't wait.
    int64_t nextWatering = 0, nextPicking = 0;
};

void showTree(Client& client, const ZQCMD_CSC_LEAGUE_MAGICTREE_INFOCS&)
{
    if (!requireLeague(client))
        return;
    auto info = client.player().state<Orchard>().describe();
    client.reply(info);
}

void waterTree(Client& client, const ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATECS&)
{
    if (!requireLeague(client))
        return;
    auto& tree = client.player().state<Orchard>().grow();
    // Both conditions apply: at most three waterings a day, and ten minutes between them. The wait
    // isn't reset on a new day, but the count is.
    if (tree.watered >= kWaterings || tree.secondsTo(tree.nextWatering) > 0)
        return client.refuse("The tree isn't thirsty.");
    tree.nextWatering = client.world.now() + kChoreSeconds;
    // Watering makes a peach grow on the first bare branch. If no branch is bare, it still counts
    // and still earns contribution.
    if (auto* bare = tree.branchWith(Orchard::Bare))
        tree.startRipening(*bare);
    // Removes the tree's badge after the first watering of the day; renewActions() brings it back.
    client.player().edit<OwnLeague>().treeWaits = false;
    earnForLeague(client, kWateringBrings, kWateringBrings);
    ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC reply;
    // Raises the count before describe() is called below, so that the reply and the pushed tree
    // show the same number.
    static_cast<TreeReply&>(reply) = { true, uint16_t(++tree.watered), kChoreSeconds };
    client.reply(reply);
    auto info = tree.describe();
    client.push(info);
}

void pickPeach(Client& client, const ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHCS&)
{
    if (!requireLeague(client))
        return;
    auto& tree = client.player().state<Orchard>().grow();
    // The basket isn't emptied at the end of the day, so peaches from earlier days can be picked,
    // too, one every ten minutes.
    if (tree.ripe == 0 || tree.secondsTo(tree.nextPicking) > 0)
        return client.refuse("No peach is ready.");
    tree.nextPicking = client.world.now() + kChoreSeconds;
    client.award({ kPeach });
    ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC reply;
    static_cast<TreeReply&>(reply) = { true, uint16_t(--tree.ripe), kChoreSeconds };
    client.reply(reply);
}

void chaseMonkey(Client& client, const ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPELCS&)
{
    if (!requireLeague(client))
        return;
    auto& player = client.player();
    // grow() has to come first, so that a monkey whose time is up has already eaten the peach and
    // can't be fought any more.
    auto& tree = player.state<Orchard>().grow();
    auto* branch = tree.branchWith(Orchard::Monkey);
    if (!branch)
        return client.refuse("The monkey has left.");
    const auto own = sideOf(player);
    // The monkeys are scaled to half the player's power, so the fight grows with the player. The
    // seed comes from the monkey's time, so it's the same for each attempt against the same
    // monkey.
    auto battle = fight(client.world, own, sideOfStage(client.world, kMonkeyStage).scaleTo(own.power() / 2),
        { .type = eBattleType::leagueTree, .stage = kMonkeyStage, .seed = uint32_t(branch->until) });
    // After a defeat the branch keeps its monkey, and the player can try again until the time is
    // up.
    if (battle.won()) {
        tree.startRipening(*branch);
        player.edit<OwnLeague>().earn(kMonkeysBring, kMonkeysBring);
    }
    payOut(player, { .silver = battle.won() ? 2000 : 0 }, battle.result);
    client.acknowledge();
    battle.tell(client);
}

void listBeasts(Client& client, const ZQCMD_CSC_LEAGUE_MONSTER_LISTCS&)
{
    if (!requireLeague(client))
        return;
    ZQCMD_CSC_LEAGUE_MONSTER_LISTSC reply;
    reply.monsters = client.player().state<OwnLeague>().beasts;
    client.reply(reply);
}

// Finds the row for the beast at the given level. Null if the table has none, which infuseOnce()
// takes as the end of the beast's growth.
const league::leagueMonsterGrowInfo* growthOf(Player& player, const leagueMonsterInfo& beast, int level)
{
    return firstWhere(leagueRows(player).leaguemonstergrowinfos(),
        [&](auto& step) { return step.id() == beast.id && step.building_level() == level; });
}

// Gives spirit to the beast once, and adds the amount to `given`. Returns null on success, otherwise the
// reason for the failure.
const char* infuseOnce(Client& client, leagueMonsterInfo& beast, int& given)
{
    auto& player = client.player();
    auto& own = player.edit<OwnLeague>();
    auto* next = growthOf(player, beast, beast.level + 1);
    // A beast can't outgrow the building that has the same id: at level 3, it needs that building
    // at level 4 to go on.
    if (!next || beast.level >= own.levelOf(beast.id))
        return "The beast needs a larger garden.";
    if (int(player.values.level) < next->user_level())
        return "Your level is too low.";
    // Contribution is compared before pay() is called, so that no silver is taken if contribution
    // is lacking. After this check, spend() below can't fail.
    if (int(own.contribution) < next->contri_need() || !player.pay({ { Kind::Silver, next->money_need() } }))
        return "You need more contribution or silver.";
    own.spend(next->contri_need());
    beast.spirit += uint32_t(next->sprit_add());
    given += next->sprit_add();
    // Spirit beyond what the level needs is kept: if 100 are needed, 95 + 10 raises the level and
    // leaves 5. One call raises the beast by one level at most.
    if (int(beast.spirit) >= next->sprite_needed()) {
        beast.spirit -= uint32_t(next->sprite_needed());
        ++beast.level;
    }
    return nullptr;
}

void infuse(Client& client, const ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS& request)
{
    if (!requireLeague(client))
        return;
    auto& player = client.player();
    // The requested row only tells which beast is meant, and supplies the name for the tip.
    // infuseOnce() chooses the row that sets the cost by the beast's current level.
    auto* step = firstWith(
        leagueRows(player).leaguemonstergrowinfos(), &league::leagueMonsterGrowInfo::index, int(request.growth_index));
    auto* beast = step ? firstWith(player.state<OwnLeague>().beasts, &leagueMonsterInfo::id, step->id()) : nullptr;
    if (!beast)
        return client.refuse("There is no such beast.");
    const auto level = beast->level;
    int given = 0;
    // Only a failure of the first attempt is refused. Nothing has been spent then.
    if (auto* refusal = infuseOnce(client, *beast, given))
        return client.refuse(refusal);
    // Mode 2 gives spirit up to ten times in all. A later failure just ends the loop, and the
    // player keeps what was given until then; `given` holds the sum for the tip.
    for (int more = request.mode == 2 ? 9 : 0; more > 0 && !infuseOnce(client, *beast, given);)
        --more;
    // Updates the generals, because a beast's bonus depends on its level.
    if (beast->level > level)
        player.edit<Generals>();
    ZQCMD_SC_HIGHLIGHT_TIPSC tip;
    tip.lines = { { 0, {}, 0 }, { 1, {}, 0 } };
    tip.lines[0].message = step->des1() + (beast->level > level ? " grows!" : " purrs");
    tip.lines[1].message = "Spirit +" + std::to_string(given);
    client.push(tip);
    ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC reply;
    reply.monster = *beast;
    client.reply(reply);
}

void renewActions(Client& client)
{
    auto& player = client.player();
    // Drops the records of all leagues, not just the current one. This also resets the player's
    // own count of prayers.
    player.state<ByLeague<Prayers>>().clear();
    // grow() moves a peach that has ripened in the meantime to the basket. Otherwise its branch
    // would still count as ripening below, and no monkey would come.
    auto& tree = player.state<Orchard>().grow();
    tree.watered = 0;
    if (tree.branches[0].state != Orchard::Ripening) // a ripening peach stays, because it belongs to the player
        tree.branches[0] = { Orchard::Monkey, client.world.now() + 1800 };
    auto& own = player.edit<OwnLeague>();
    own.treeWaits = true;
    // The tree has been renewed by now even for a player without a league, so it's ready if they
    // join one today. Only the messages below need a league.
    if (!own.exists())
        return;
    client.push(inLeague<Prayers>(player).today);
    auto info = tree.describe();
    client.push(info);
}

}

bool standin::hasPrayed(Player& player, uint64_t member)
{
    // Searches the day's events by guid. The first four members are found from the start, because
    // the constructor of Prayers enters them.
    return firstWith(inLeague<Prayers>(player).today.events, &leagueParyEvent::guid, member);
}

bool standin::mayPray(Player& player)
{
    // The player's own limit and that of the whole league both apply, and the other members'
    // prayers count towards the second. Both limits depend on the league's level.
    auto& today = inLeague<Prayers>(player).today;
    auto& limits = limitsOfLeague(player.world, player.state<OwnLeague>().info.level);
    return int(today.own_prayers) < limits.user_pray_time_limit()
        && int(today.league_prayers) < limits.league_pray_time_limit();
}

void standin::addGainsOfBeasts(Player& player, std::span<uint32_t> attributes)
{
    for (auto& beast : player.state<OwnLeague>().beasts) {
        auto* step = growthOf(player, beast, beast.level);
        auto& value = attributes[size_t(step->buff_attr_type())];
        // Type 0 adds a fixed number, the others a percentage of the value so far, which includes
        // the bonuses of earlier beasts. Fractions are dropped: 15 percent of 250 adds 37.
        value += uint32_t(step->buff_type() == 0 ? step->buff_num() : int(value) * step->buff_num() / 100);
    }
}

void standin::addLeagueActivities(Rules& rules)
{
    rules.answer(listPrayers);
    rules.answer(pray);
    rules.answer(showTree);
    rules.answer(waterTree);
    rules.answer(pickPeach);
    rules.answer(chaseMonkey);
    rules.answer(listBeasts);
    rules.answer(infuse);
    // The handlers don't look at the date. The day's limits on prayers and waterings are lifted
    // only by this call.
    rules.onNewDay(renewActions);
}
