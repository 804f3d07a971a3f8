// A player's run through the tower (commands 1100 to 1105). Test commands:
//     tower best 9 5               sets the player's best result to floor 9, fight 5; higher floors count as new again
//     tower floor 9                the next run begins on this floor
//     tower events fight chest     sets the events of the next floor; kEventWords lists the words

#include "standin/tower.h"

#include "Model/general.pb.h"
#include "Model/stage.pb.h"
#include "Model/vmk.pb.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/TowerMessages.h"
#include "standin/activities.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/missions.h"
#include "standin/requests.h"
#include "standin/simulated_players.h"

#include <random>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

// The id of a stage in the tower is one of these numbers plus the floor's number.
constexpr int kDoormen = 3000, kChestFight = 3100, kGuardian = 3200;
// The ten ordinary fights that deal() puts on a floor, plus the guardian. meetEnemy() counts the
// guardian as a win too, so a floor with all fights won scores 100 * floor + 11.
constexpr int kFightsOnFloor = 11;
enum TowerAnswer : uint16_t { kAtTheTop = 4, kWrongName = 13, kBeaten = 18, kAvoided = 21 };
constexpr uint16_t kNobodyThere = 23, kGivenUp = 28;

enum class Meeting { nothing, fight, guardian, rival, nobody, stranger, chest, guardedChest, find };
const std::map<std::string, Meeting> kEventWords = { { "nothing", Meeting::nothing }, { "fight", Meeting::fight },
    { "guardian", Meeting::guardian }, { "rival", Meeting::rival }, { "nobody", Meeting::nobody },
    { "stranger", Meeting::stranger }, { "chest", Meeting::chest }, { "guarded", Meeting::guardedChest },
    { "find", Meeting::find } };

struct TowerRun {
    explicit TowerRun(Player& player)
        : best(player.isAdvanced ? Climb { 26, 7 } : Climb {})
    {
    }

    // Compared by score(). enterFloor() raises it as soon as a new floor begins, and meetEnemy()
    // raises it with each win that beats it.
    Climb best;
    // startClimb() adds 1 for each new run. The events of the floors and the seeds of the fights
    // are derived from it.
    uint32_t seed = 0; // different in each run
    // A lost fight in meetEnemy() sets `fallen` and leaves `running` true. meetEvent() then
    // refuses everything until revive() clears `fallen` and decides whether the run goes on.
    bool running = false, fallen = false;
    VmkEvSeq floor;
    // `done` is also the index of the next event in `floor`, and it counts the empty events that
    // were passed.
    int done = 0, fightsWon = 0; // how many of the floor's events are done, and how many of its fights are won
    int revivals = 0;

    // 0: nothing was ordered, so startClimb() begins on floor 1. A run that begins without a skip
    // uses the order up.
    int orderedFloor = 0;
    std::vector<Meeting> orderedEvents;

    // This is also true before the first run, when the floor has no events yet, so callers check
    // `running` as well.
    bool isFloorDone() const { return done >= int(floor.events.size()); }
    // How far the player can skip: up to the last chest reached.
    Climb skip() const { return { best.floor, std::min(best.fights, 10) / 5 * 5 }; }
    // With a best result of floor 26, fight 7, skip() leads to floor 26, fight 5, and the price is
    // 52 gold.
    int skipCost() const { return 2 * best.floor; }
};

// Takes the number of rows as the highest floor, which holds as long as the table numbers its
// floors from 1 without gaps.
int topFloor(World& world)
{
    return world.table<vmk::vmklist>().levelattrs_size();
}

// Deals the events of one floor. The dice are seeded with the run and the floor, such as 307 for
// run 3, floor 7, so floors below 100 don't share a seed with a floor of another run. Rivals
// depend on the player's strength as well as on the dice.
class FloorBuilder {
public:
    FloorBuilder(Player& player, int floor, uint32_t seed)
        : m_player(player)
        , m_floor(floor)
        , m_dice(seed * 100 + floor)
    {
    }

    // An ordered list is used exactly as given. No guardian is added, so the floor ends with
    // whatever event was named last.
    VmkEvSeq build(std::vector<Meeting> meetings)
    {
        VmkEvSeq ring;
        ring.floor = uint8_t(m_floor);
        for (auto meeting : meetings.empty() ? deal() : meetings)
            ring.events.push_back(eventFor(meeting));
        return ring;
    }

    VmkEvPvpData rival()
    {
        // Finds the first simulated player who isn't stronger than the player. The roll below then
        // moves up to two places further down the list, so that the rival isn't the same person
        // each time.
        auto first =
            std::ranges::find_if(simulatedPlayers(), [&](auto& who) { return who.power <= m_player.values.combat; });
        // The limit keeps the index inside the list near its end, and picks the last person if
        // everybody is stronger. The list must have at least one person.
        auto& who = simulatedPlayers()[std::min<size_t>(
            first - simulatedPlayers().begin() + roll(3), simulatedPlayers().size() - 1)];
        VmkEvPvpData rival;
        rival.guid = who.guid;
        rival.general = uint16_t(sideOf(m_player.world, who).waves.at(0).fighters.at(0).id);
        for (char letter : std::string_view(who.name))
            rival.name.push_back(letter);
        return rival;
    }

private:
    uint32_t roll(size_t sides) { return uint32_t(m_dice() % sides); }

    std::vector<Meeting> deal()
    {
        using enum Meeting;
        std::vector meetings(kFightsOnFloor - 1, fight);
        // Six other events go to random places among the ten fights. With the guardian, a dealt
        // floor has 17 events.
        for (auto other : { rival, stranger, chest, guardedChest, find, roll(2) ? nothing : find })
            meetings.insert(meetings.begin() + roll(meetings.size() + 1), other);
        // The guardian is added after the shuffling, so that a dealt floor ends with it.
        meetings.push_back(guardian);
        return meetings;
    }

    VmkEvent eventFor(Meeting meeting)
    {
        using enum TowerEventType;
        switch (meeting) {
        case Meeting::fight:
            // Fights 5 and 10 of a floor use the chest stage, such as 3107 on floor 7; the others
            // use doormen. These are the same two fights to which TowerRun::skip() rounds down.
            return { .type = fight, .fight = enemy(++m_fights % 5 ? doormen() : kChestFight + m_floor) };
        case Meeting::guardian: return { .type = boss, .fight = enemy(kGuardian + m_floor) };
        case Meeting::rival: return { .type = player, .player = rival() };
        case Meeting::nobody: return { .type = player };
        case Meeting::stranger: return { .type = adventure, .adventure = stranger() };
        case Meeting::chest: return { .type = chest, .chest = treasure(false) };
        case Meeting::guardedChest: return { .type = chest, .chest = treasure(true) };
        case Meeting::find: return { .type = award, .award = { 100u * m_floor + 10 * roll(20), 5u * m_floor } };
        default: return {};
        }
    }

    // Returns a random stage with doormen from a nearby floor.
    int doormen() { return kDoormen + std::clamp(m_floor - 3 + int(roll(6)), 1, topFloor(m_player.world)); }
    VmkEvPveData enemy(int stage) { return { uint32_t(stage), 1 + roll(8) }; }

    // Returns a meeting with a general whose name the player must guess. There are four names to choose from.
    VmkEvAdvData stranger()
    {
        auto& generals = m_player.world.table<general::generallist>().generals();
        VmkEvAdvData asked;
        // Takes four neighbours in the table and wraps around at its end: with 10 generals and a
        // first index of 8, the options are 8, 9, 0 and 1. They differ as long as the table has at
        // least four generals.
        for (uint32_t first = roll(generals.size()), option = 0; option < 4; ++option)
            asked.options.push_back(generals[int((first + option) % generals.size())].id());
        asked.general = asked.options[roll(4)];
        asked.award = uint16_t(1 + m_floor / 10);
        // The dialogs come in groups of three: question, right answer, wrong answer. The question
        // is therefore 100, 103, 106 or 109.
        asked.question_dialog = 100 + 3 * roll(4);
        asked.right_dialog = asked.question_dialog + 1;
        asked.wrong_dialog = asked.question_dialog + 2;
        return asked;
    }

    VmkEvTreasureChestData treasure(bool guarded)
    {
        constexpr uint32_t kUseful[] = { 4431001, 4441001, 4442001, 4445001, 4446001 }, kTicket = 4446003;
        VmkEvTreasureChestData chest;
        chest.awards.push_back({ 0, kUseful[roll(std::size(kUseful))], uint8_t(1 + m_floor / 10) });
        // Without a guard, guard_stage keeps its initial value, which openChest() compares with
        // `unguarded`. The tickets are what the shop in tower_exchange.cpp takes as payment, so
        // kTicket must equal kTowerTicket there.
        if (guarded) {
            chest.awards.push_back({ 0, kTicket, 2 });
            chest.guard_stage = doormen();
            chest.guard_dialog = 200 + 2 * roll(2);
            chest.guard_dialog2 = chest.guard_dialog + 1;
        }
        return chest;
    }

    Player& m_player;
    int m_floor, m_fights = 0;
    std::mt19937 m_dice;
};

// Lays out the floor for the player. Returns whether it has a story that the player hasn't seen yet.
bool enterFloor(Player& player, int floor)
{
    auto& run = player.state<TowerRun>();
    // Taking the ordered events out of the run makes the order count for one floor. The floor
    // after it is dealt at random again.
    run.floor = FloorBuilder(player, floor, run.seed).build(std::exchange(run.orderedEvents, {}));
    run.done = run.fightsWon = 0;
    if (floor <= run.best.floor)
        return false;
    // Reaching a floor counts as progress before any fight on it: a best of 26/7 (score 2607)
    // becomes 27/0 (2700). It also means that the floor's story is announced once.
    run.best = { floor, 0 };
    auto* row = firstWith(player.world.table<vmk::vmklist>().levelattrs(), &vmk::levelattrinfo::id, floor);
    return row && row->firsttime_story_id() != 0;
}

// Fights in the tower cost no energy, so they give less experience.
FightRewards towerRewards(World& world, int id)
{
    // The stage must be in the table, because the row is used without a check. The second award is
    // optional, with 0 for none.
    auto* row = firstWith(world.table<stage::stagelist>().stages(), &stage::stageinfo::id, id);
    auto rewards = fightRewardsOf(world, int(row->award_id()), true);
    if (row->ex_award_id())
        rewards += fightRewardsOf(world, int(row->ex_award_id()), true);
    rewards.exp /= 4;
    return rewards;
}

void tellTowerProgress(Client& client)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    // The top guardian's defeat ends the run, so a finished floor in a running climb normally has
    // another one above it. This must happen before the reply is filled in, which describes the
    // new floor.
    if (run.running && run.isFloorDone()) // the player left before requesting the next floor, so it begins now
        enterFloor(player, run.floor.floor + 1);
    auto& counts = countsOf(player, kTowerAdventure);
    ZQCMD_QUERY_PROGRESSSC reply;
    reply.skip = uint8_t(run.skip().floor);
    reply.skip_fights = uint8_t(run.skip().fights);
    reply.skip_cost = run.skipCost();
    reply.runs_allowed = counts.totalCount;
    reply.runs_left = counts.totalCount - counts.usedCount;
    reply.running = run.running;
    reply.progress = { run.floor.floor, uint8_t(run.fightsWon), uint8_t(run.done) };
    reply.revival_pending = run.fallen;
    reply.revivals_used = uint8_t(run.revivals);
    reply.shown_value = uint8_t(run.best.floor);
    reply.shown_value2 = uint8_t(run.best.fights);
    client.reply(reply);
}

// Gives the player the rewards of the guardians of all skipped floors.
void skipFloors(Client& client)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    // startClimb() has checked that the player asked for this floor, so it is at least 1. With a
    // goal of 26/5, the errand counts 25 floors and the guardians of floors 1 to 25 pay out, but
    // not the one on floor 26.
    const auto goal = run.skip();
    countErrand(player, kFloorErrand, goal.floor - 1);
    enterFloor(player, goal.floor);
    // Passes events until enough fights are behind the player. The events between them are passed
    // without their rewards. The last event is left in place even if the floor has too few fights,
    // so the floor can't be finished by skipping.
    while (run.fightsWon < goal.fights && run.done + 1 < int(run.floor.events.size()))
        run.fightsWon += run.floor.events[run.done++].type == TowerEventType::fight;
    FightRewards rewards;
    for (int floor = 1; floor < goal.floor; ++floor)
        rewards += towerRewards(player.world, kGuardian + floor);
    // Puts the entries for the same item next to each other. An item can have several, because one entry counts only up
    // to 255.
    std::ranges::stable_sort(rewards.drops, {}, &DropItem::id);
    ZQCMD_SC_BATTLE_RESULTSC result;
    result.type = eBattleType::towerSweep;
    result.result = 3;
    payOut(player, rewards, result);
    client.push(result);
}

// Chooses new rivals, because the player may have become stronger while away.
void matchRivals(Client& client)
{
    auto& run = client.player().state<TowerRun>();
    // Adding `done` gives other dice than those that dealt the floor. The builder is used for its
    // rivals alone; the rest of the floor stays as it was.
    FloorBuilder builder(client.player(), run.floor.floor, run.seed + run.done);
    ZQCMD_PVPDATA_SYNSC news;
    // Events that are already done keep their rival. The new ones are stored in the run too, since
    // meetRival() fights the person named there.
    for (int place = run.done; place < int(run.floor.events.size()); ++place)
        if (auto& event = run.floor.events[place]; event.type == TowerEventType::player) {
            event.player = builder.rival();
            news.opponents.push_back({ uint8_t(place), event.player });
        }
    if (!news.opponents.empty())
        client.push(news);
}

void startClimb(Client& client, const ZQCMD_LEVEL_STARTCS& request)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    ZQCMD_LEVEL_STARTSC reply;
    if (request.resume && !run.running)
        return client.refuse("That climb is over.");
    if (!request.resume) {
        // The gold is checked before useAttempt(), so that a refused skip doesn't cost one of the
        // day's climbs. The gold itself is taken further down, once the run has begun.
        if (request.skip && (request.skip != run.skip().floor || player.owned(Kind::Gold) < run.skipCost()))
            return client.refuse("More gold is needed.");
        if (!useAttempt(player, kTowerAdventure))
            return client.refuse("No more climbs today.");
        ++run.seed;
        run.running = true;
        run.fallen = false;
        run.revivals = 0;
        if (request.skip && player.pay({ { Kind::Gold, run.skipCost() } }))
            skipFloors(client);
        else
            reply.story = enterFloor(player, std::max(1, std::exchange(run.orderedFloor, 0)));
    }
    reply.position = uint8_t(run.done);
    reply.events = run.floor;
    client.reply(reply);
    // The new rivals are named by their places in the floor's events, so the client needs the
    // reply with these events first.
    if (request.resume)
        matchRivals(client);
}

void climbOn(Client& client)
{
    auto& run = client.player().state<TowerRun>();
    if (!run.running || !run.isFloorDone())
        return client.refuse("The guardian is still in the way.");
    ZQCMD_LEVEL_NEXTSC reply;
    reply.story = enterFloor(client.player(), run.floor.floor + 1);
    reply.events = run.floor;
    client.reply(reply);
}

// The next functions handle the events that the player meets on a floor. Those that return uint16_t return the result
// code for the reply. If there's a fight, its record is sent before the reply.

bool fightInTower(Client& client, const Side& enemy, Terms terms, const FightRewards& rewards)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    // Run 2, floor 7, 4 events done and 1 revival give 207041. The number of revivals is included
    // so that the fight after a revival has a different seed from the one that was lost.
    terms.seed = run.seed * 100'000 + run.floor.floor * 1000 + run.done * 10 + run.revivals;
    auto battle = fight(player.world, sideOf(player), enemy, terms);
    // A lost fight is paid out too, with empty rewards. payOut() works on battle.result, so it
    // comes before the battle is told to the client.
    payOut(player, battle.won() ? rewards : FightRewards {}, battle.result);
    battle.tell(client);
    return battle.won();
}

bool fightTowerStage(Client& client, int stage)
{
    auto& world = client.player().world;
    return fightInTower(
        client, sideOfStage(world, stage), { .type = eBattleType::tower, .stage = stage }, towerRewards(world, stage));
}

uint16_t meetEnemy(Client& client, const VmkEvent& event)
{
    auto& run = client.player().state<TowerRun>();
    run.fallen = !fightTowerStage(client, int(event.fight.stage));
    if (run.fallen)
        return kBeaten;
    // Repeating lower floors doesn't lower the best result: with a best of 26/7 (2607), the fifth
    // win on floor 3 scores just 305, while the eighth on floor 26 scores 2608.
    if (Climb now { run.floor.floor, ++run.fightsWon }; now.score() > run.best.score())
        run.best = now;
    // Beating the guardian of the highest floor ends the run, because climbOn() would have no
    // floor to go to.
    run.running = event.type != TowerEventType::boss || run.floor.floor < topFloor(client.player().world);
    return run.running ? 0 : kAtTheTop;
}

uint16_t meetRival(Client& client, const VmkEvPvpData& rival, uint32_t choice)
{
    auto& world = client.player().world;
    auto* who = person(rival.guid);
    // Choice 1 means to fight. Any other choice, or a request without values, avoids the rival.
    // Both cases count as done in meetEvent().
    if (!who || choice != 1)
        return who ? uint16_t(kAvoided) : kNobodyThere;
    const int stage = kDoormen + client.player().state<TowerRun>().floor.floor;
    // The result is ignored on purpose of the rules here: a defeat by a rival gives no rewards,
    // but the player doesn't fall and the run continues.
    fightInTower(
        client, sideOf(world, *who), { .type = eBattleType::otherTower, .stage = stage }, towerRewards(world, stage));
    return 0;
}

uint16_t meetStranger(Player& player, const VmkEvAdvData& asked, uint32_t choice)
{
    // The choice is an index into the options, not a general's id. It comes from the client, so
    // its range is checked before it is used. A wrong name ends the meeting without a second try.
    if (choice >= uint32_t(asked.options.size()) || asked.options[choice] != asked.general)
        return kWrongName;
    player.give({ { Kind::Soul, asked.award, int(asked.general) } });
    return 0;
}

uint16_t openChest(Client& client, const VmkEvTreasureChestData& chest)
{
    // Losing to the guard costs the chest but not the run: `fallen` stays false, so meetEvent()
    // moves on to the next event.
    if (chest.guard_stage != chest.unguarded && !fightTowerStage(client, chest.guard_stage))
        return kBeaten;
    for (auto& award : chest.awards)
        client.player().give({ { Kind::Item, award.count, int(award.id) } });
    return 0;
}

void meetEvent(Client& client, const ZQCMD_PROCESS_EVENTCS& request)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    int next = run.done; // the client passes empty events without a request, so the loop skips them
    // With 4 events done and events 4 and 5 empty, a request for event 6 moves `next` to 6 and is
    // accepted. If event 4 is a fight, `next` stays 4 and the request is refused, so nothing but
    // empty events can be passed this way.
    while (next < request.event && next < int(run.floor.events.size())
        && run.floor.events[next].type == TowerEventType::empty)
        ++next;
    auto* event = atIndex(run.floor.events, next);
    if (!run.running || run.fallen || !event || request.event != next)
        return client.refuse("You are somewhere else.");

    const uint32_t choice = request.values.empty() ? 0 : request.values[0];
    ZQCMD_PROCESS_EVENTSC reply;
    reply.event = request.event;
    switch (event->type) {
    case TowerEventType::empty: break;
    case TowerEventType::boss:
    case TowerEventType::fight: reply.result = meetEnemy(client, *event); break;
    case TowerEventType::player: reply.result = meetRival(client, event->player, choice); break;
    case TowerEventType::adventure: reply.result = meetStranger(player, event->adventure, choice); break;
    case TowerEventType::chest: reply.result = openChest(client, event->chest); break;
    case TowerEventType::award:
        player.give({ { Kind::Silver, int(event->award.silver) }, { Kind::Experience, int(event->award.exp) } });
    }
    // After a defeat the player stays at this event, so a revival leads to the same fight again.
    // The empty events before it remain passed.
    run.done = run.fallen ? next : next + 1;
    if (event->type == TowerEventType::boss && !run.fallen)
        countErrand(player, kFloorErrand);
    client.reply(reply);
}

// A player who can't pay stays fallen, and is asked again after returning to the tower.
void revive(Client& client, const ZQCMD_RESUSCITATECS& request)
{
    auto& player = client.player();
    auto& run = player.state<TowerRun>();
    if (!run.running || !run.fallen)
        return client.refuse("Nobody has fallen.");
    auto& prices = player.world.table<vmk::vmklist>().resuscitates();
    // The table has a price for each number of earlier revivals in this run. If there is no row
    // for the number, no further revival is for sale, and the request is handled like giving up.
    auto* price = firstWith(prices, &vmk::resuscitateinfo::times, run.revivals);
    const bool getsUp = request.revive && price;
    if (getsUp && !player.pay({ { Kind::Gold, price->gold() } }))
        return client.refuse("More gold is needed.");
    run.revivals += getsUp;
    // Giving up also clears `fallen`, but it stops the run, and the climb that was used for it
    // isn't returned.
    run.fallen = false;
    run.running = getsUp;
    ZQCMD_RESUSCITATESC reply;
    reply.result = getsUp ? 0 : kGivenUp;
    client.reply(reply);
}

void orderTower(World& world, const std::string& rest)
{
    for (auto* client : world.playing()) {
        auto& run = client->player().state<TowerRun>();
        std::istringstream words(rest);
        std::string word;
        words >> word;
        // "floor" stops the current run, so that the player has to start a new one, which begins
        // on that floor. If its number can't be read, the condition fails and the usage error
        // follows. An unknown event word makes at() throw.
        if (word == "best")
            words >> run.best.floor >> run.best.fights;
        else if (word == "floor" && words >> run.orderedFloor)
            run.running = false;
        else if (word == "events")
            for (run.orderedEvents.clear(); words >> word;)
                run.orderedEvents.push_back(kEventWords.at(word));
        else
            throw std::runtime_error("usage: tower best FLOOR FIGHTS | floor FLOOR | events WORD...");
    }
}

}

Climb standin::bestClimbOf(Player& player)
{
    return player.state<TowerRun>().best;
}

Climb standin::bestClimbOf(World& world, const Person& person)
{
    auto& stages = world.table<stage::stagelist>().stages();
    // The person is stuck on the first floor whose guardian is stronger than they are. The fights
    // won there come from the guid and range from 0 to 10: guid 5 gives 35 % 11 = 2. A person who
    // can beat every guardian has finished the top floor.
    for (int floor = 1; floor <= topFloor(world); ++floor)
        if (firstWith(stages, &stage::stageinfo::id, kGuardian + floor)->npc_fight_ability() > person.power)
            return { floor, int(person.guid * 7 % kFightsOnFloor) };
    return { topFloor(world), kFightsOnFloor };
}

void standin::addTower(Rules& rules)
{
    rules.answer(ZQCMD_QUERY_PROGRESS, tellTowerProgress);
    rules.answer(startClimb);
    rules.answer(ZQCMD_LEVEL_NEXT, climbOn);
    rules.answer(meetEvent);
    rules.answer(revive);
    rules.order("tower", orderTower);
}
