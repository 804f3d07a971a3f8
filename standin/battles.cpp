/*
 * Builds battles from a name or a number and has them fought. A Setup holds two sides and the
 * terms of the battle; a row of kPrepared or one of the functions near the end adjusts them, then
 * fought() passes them to fight() and adds rewards to a won battle. Many steps overwrite earlier
 * ones: fillFormations() replaces both sides, show() sets the turns and what happens when time is
 * up, and an assignment to `terms` replaces all of them. So the general steps have to come first,
 * and the exceptions after them.
 */
#include "standin/battles.h"

#include "Model/stage.pb.h"
#include "ModelManager/Lookup.h"
#include "standin/battle_recorder.h"
#include "standin/client.h"
#include "standin/simulated_players.h"

#include <random>
#include <sstream>
#include <stdexcept>

using namespace CProto;

namespace standin {

namespace {

// Ids of pets, for Side::pet. Grumble follows Biscuit and is therefore 3.
enum { Biscuit = 2, Grumble, Cinder = 8, Lumen = 10 };
// Stages with different backgrounds
constexpr int kLane = 101, kField = 606, kFens = 701, kManor = 1206, kSnow = 1301, kHall = 1806;
constexpr int kPowerOfEach = 3000;

// The conditions of a prepared battle. By default, three generals fight against three weaker enemies.
struct Setup {
    Setup(World& home, uint64_t guid)
        : world(home)
        , viewer(guid)
    {
    }

    // The strength is per fighter, so a larger side is also stronger in total: three fighters get
    // 9000 with strength 1, and 6300 with 0.7.
    Side side(int map, const std::vector<int>& ids, double strength = 1) const
    {
        return sideOf(world, map, ids, int(strength * kPowerOfEach * double(ids.size())));
    }
    // Replaces both sides and the stage. Pets, assists, waves or health given to the sides before
    // this call are lost.
    void fillFormations(double enemies = 0.9)
    {
        first = side(3, { 11, 125, 85, 95, 15 });
        second = side(6, { 10206, 10204, 10207, 10202, 10205 }, enemies);
        terms.stage = kFens;
    }
    // Puts the wave in front of the others, so waves have to be added from the last to the first.
    // Afterwards waves[0] is the new wave, and toughen() no longer reaches the old one.
    void addWave(const Side& before) { second.waves.insert(second.waves.begin(), before.waves[0]); }
    // Multiplies the health attribute in the first wave of both sides; reserves and other waves
    // keep theirs. Repeated calls multiply again: 3 and then 2 gives six times the health.
    void toughen(int times)
    {
        for (auto* party : { &first, &second })
            for (auto& fighter : party->waves[0].fighters)
                fighter.attributes[kAttrHealth] *= times;
    }
    // Makes the battle consist of only these moves, after which the viewer has won.
    void show(std::vector<Terms::Move> moves)
    {
        // A battle that needs more turns or another ending must set them after show(), as
        // "effects" and "joint" do.
        terms.script = std::move(moves);
        terms.turns = 1;
        terms.whenTimeIsUp = Terms::Win;
    }
    Battle fought();

    // `world` must stay declared before the sides, because their initializers call side(), which
    // uses it, and members are initialized in the order of their declaration.
    World& world;
    uint64_t viewer;
    Side first = side(0, { 95, 125, 85 }), second = side(20, { 10102, 10104, 10105 }, 0.7);
    Terms terms { .stage = kLane, .verdict = Terms::Win };
    List<DropItem> drops;
};

// Only the viewer's side gets the viewer's guid, and this must happen before the fight. The other
// side keeps the guid that it has.
Battle Setup::fought()
{
    (terms.viewerIsSecond ? second : first).guid = viewer;
    auto battle = fight(world, first, second, terms);
    // A battle that isn't won gets no drops, experience or money.
    if (!battle.won())
        return battle;
    auto& result = battle.result;
    result.drops = drops;
    result.reward_exp = 120;
    result.reward_money = 1500;
    result.general_exp_add = 240;
    result.player_level = { 40, 55, 30, 0 };
    for (auto& fighter : (terms.viewerIsSecond ? second : first).waves[0].fighters)
        result.generals.push_back({ uint16_t(fighter.id), { 30, 70, 25, 0 }, 0, {} });
    return battle;
}

void dropOfEachKind(Setup& s)
{
    // Replaces any drops set before.
    s.drops = { { eRewardItem, 4445001, 7 }, { eRewardGeneralSoul, 16, 2 }, { eRewardSkill, 232, 1 },
        { eRewardGeneral, 32, 1 }, { eRewardPetSoul, 4, 1 }, { eRewardPet, 5, 1 },
        { eRewardSkillFragment, 212 * 8 + 1, 1 } };
    // The id of a piece of equipment comes from the first award that contains one. If there is
    // none, the other drops remain without equipment.
    for (auto& award : s.world.table<stage::stagelist>().awards())
        if (auto* piece = firstWith(award.ex_first(), &stage::award_ex_info::type, eRewardEquipment))
            return s.drops.push_back({ eRewardEquipment, piece->id(), 1 });
}

// Two players' full formations, with everything that fighters can have.
void duel(Setup& s)
{
    s.fillFormations();
    // Generals of a player take the place of the enemies from fillFormations(), whose other
    // settings stay.
    s.second = s.side(7, { 12, 121, 103, 13, 84 });
    for (auto [party, assist] : { std::pair { &s.first, 22 }, { &s.second, 16 } }) {
        party->callsGod = true;
        giveAssist(s.world, party->waves[0].fighters[2], assist);
    }
    // Both sides get the guid of a simulated player, because it's still open which side the viewer
    // takes. fought() then overwrites one of them.
    s.first.guid = s.second.guid = simulatedPlayers()[0].guid;
    s.first.pet = Biscuit;
    s.second.pet = Grumble;
    s.terms.type = eBattleType::friendDuel;
    s.terms.rage = 60;
}

void everything(Setup& s)
{
    s.fillFormations();
    s.second = s.side(6, { 10306, 10305, 10307, 10304, 10303 });
    // Comes before addWave(), so it strengthens the wave of five that ends up second, and not the
    // weaker one in front of it.
    s.toughen(3);
    s.addWave(s.side(5, { 10301, 10302, 10205, 10206, 10301 }, 0.6));
    // waves[0] is now the added wave, so the reserve belongs to that one.
    s.second.waves[0].reserves = s.side(0, { 10302 }, 0.6).waves[0].fighters;
    // The assists go to the five generals in the order in which fillFormations() lists them: 13 to
    // the first, 14 to the last.
    for (int column = 0; int assist : { 13, 121, 22, 103, 14 })
        giveAssist(s.world, s.first.waves[0].fighters[column++], assist);
    s.first.pet = Lumen;
    s.second.pet = Cinder;
    s.first.callsGod = s.second.callsGod = true;
    // Replaces all terms, also the stage from fillFormations(). Terms not named here return to
    // their defaults.
    s.terms = { .stage = kHall, .seed = 3, .verdict = Terms::Win, .turns = 4, .odds = { 50, 20, 12, 25, 25, 25 } };
    dropOfEachKind(s);
}

using M = BattleRecorder;

// Positions in the battles below: the three generals stand at 6, 2 and 8, and their enemies at 21, 17 and 23. Full
// formations stand at 5, 1, 7, 3, 9 and at 15, 26, 17, 28, 19.
constexpr struct {
    const char* name;
    // A plain function pointer, so the lambdas below can't capture anything; whatever they need
    // has to come through Setup.
    void (*prepare)(Setup&);
} kPrepared[] = {
    { "plain",
        [](Setup& s) {
            s.terms.odds = { 0, 0, 0, 0, 0, 0 };
        } },
    { "blows",
        [](Setup& s) {
            s.toughen(3);
            // Each move names the position of the fighter who acts and then the skill. An optional
            // third value contains marks, as in "reactions".
            s.show({ { 2, 901 }, { 21, 902 }, { 6, 903 }, { 23, 904 }, { 8, 905 }, { 17, 906 }, { 8, 907 }, { 2, 908 },
                { 23, 909 }, { 21, 910 }, { 2, 731 } });
        } },
    { "reactions",
        [](Setup& s) {
            s.toughen(4);
            s.show({ { 2, 901, M::Critical }, { 17, 906, M::Dodges }, { 6, 902, M::Dodges }, { 2, 901, M::StrikesBack },
                { 23, 904, M::StrikesBack }, { 8, 907, M::Sweeps }, { 6, 902, M::Sweeps }, { 2, 221, M::Parries },
                { 17, 224, M::Parries }, { 6, 222, M::Critical }, { 21, 234, M::Dodges } });
        } },
    { "skills",
        [](Setup& s) {
            s.fillFormations();
            s.toughen(3);
            s.show({ { 1, 65 }, { 17, 86 }, { 3, 125 }, { 15, 730 }, { 7, 28 }, { 19, 254 }, { 9, 213 } });
        } },
    { "heals",
        [](Setup& s) {
            for (auto* party : { &s.first, &s.second })
                for (auto& fighter : party->waves[0].fighters)
                    fighter.health = 15;
            // All six fighters start at 15 percent, so there is health to restore.
            s.show({ { 6, 216 }, { 17, 231 }, { 2, 211 }, { 8, 252 } });
        } },
    { "effects",
        [](Setup& s) {
            s.toughen(3);
            s.show({ { 2, 202 }, { 17, 250 }, { 8, 108 }, { 21, 233 }, { 6, 236 }, { 23, 252 }, { 6, 217 } });
            // Has to follow show(), which sets a single turn.
            s.terms.turns = 2;
        } },
    { "waves",
        [](Setup& s) {
            // This wave of five is the last one. The calls below put four enemies in front of it,
            // and then three in front of those, so the waves have 3, 4 and 5 enemies.
            s.second = s.side(6, { 10101, 10106, 10107, 10104, 10105 }, 0.5);
            s.addWave(s.side(21, { 10103, 10101, 10105, 10102 }, 0.4));
            s.addWave(s.side(20, { 10102, 10103, 10101 }, 0.4));
            s.terms.stage = kField;
        } },
    { "sneak",
        [](Setup& s) {
            s.fillFormations(0.6);
            s.terms.sneak = true;
            s.terms.stage = kManor;
        } },
    { "joint",
        [](Setup& s) {
            s.fillFormations();
            s.show({ { 1, 901 }, { 17, 904 } });
            // Overrides the victory that show() has set for the end of the time.
            s.terms.whenTimeIsUp = Terms::Fair;
        } },
    { "super",
        [](Setup& s) {
            s.fillFormations();
            // Two of these generals have the element fire, so the side calls the god of fire.
            s.first = s.side(3, { 11, 125, 85, 95, 13 });
            s.first.callsGod = s.second.callsGod = true;
            s.terms.rage = 95;
            s.show({ { 1, 901 }, { 7, 994 }, { 17, 992 } });
        } },
    { "pets",
        [](Setup& s) {
            s.first.pet = Biscuit;
            s.second.pet = Grumble;
            s.show({ { 2, 901 } });
        } },
    { "assists",
        [](Setup& s) {
            s.toughen(2);
            // The second fighters of the sides stand at 2 and 17, and these are the ones who act
            // in the script below.
            giveAssist(s.world, s.first.waves[0].fighters[1], 121);
            giveAssist(s.world, s.second.waves[0].fighters[1], 13);
            s.show({ { 2, 901 }, { 17, 906 }, { 2, 901 }, { 17, 906 }, { 2, 901 }, { 17, 906 } });
            s.terms.turns = 2;
        } },
    { "reserves",
        [](Setup& s) {
            // side() serves only to create the two fighters; the rest of that side is dropped.
            s.second.waves[0].reserves = s.side(0, { 10106, 10101 }, 0.5).waves[0].fighters;
        } },
    { "revival",
        [](Setup& s) {
            s.first.pet = Lumen;
            s.second.pet = Cinder;
            // The fighters at 2 and 17 begin with 5 percent of their health.
            s.first.waves[0].fighters[1].health = s.second.waves[0].fighters[1].health = 5;
            s.show({ { 17, 906 }, { 2, 901 } });
        } },
    { "drops", dropOfEachKind },
    { "story", // the client shows the stage's story only if the player has started this fight from the campaign
        [](Setup& s) {
            auto& stages = s.world.table<stage::stagelist>().stages();
            // If no stage has such a story, the default battle is fought.
            if (auto* told = firstWhere(stages, [](auto& row) { return !row.story_id_during_battle().empty(); })) {
                s.terms.stage = int(told->id());
                // Scales the stage's enemies to three quarters of the power of the viewer's side,
                // whatever the stage's own level.
                s.second = sideOfStage(s.world, s.terms.stage).scaleTo(s.first.power() * 3 / 4);
            }
        } },
    { "mirrored",
        [](Setup& s) {
            duel(s);
            s.toughen(2);
            // fought() now gives the viewer's guid and the rewards to the second side, while the
            // first keeps the simulated player's guid.
            s.terms.viewerIsSecond = true;
            s.terms.turns = 2;
        } },
    { "defeat",
        [](Setup& s) {
            s.second = s.side(20, { 10301, 10303, 10302 }, 1.5);
            s.terms = { .stage = kSnow, .verdict = Terms::Lose };
        } },
    { "full", everything },
};

}

std::vector<std::string> preparedBattleNames()
{
    std::vector<std::string> names;
    for (auto& row : kPrepared)
        names.push_back(row.name);
    return names;
}

Battle preparedBattle(World& world, const std::string& name, uint64_t viewer)
{
    // Prepared names come first, then a bare number, then a word with a number.
    if (auto* row = firstWhere(kPrepared, [&](auto& it) { return it.name == name; })) {
        Setup setup(world, viewer);
        row->prepare(setup);
        return setup.fought();
    }
    std::string kind;
    int number = 0;
    // For "skill 213" this fails at the first letter, and a new stream below reads the word and
    // the number. A number above INT_MAX fails in both places and leads to the error.
    if (std::istringstream(name) >> number)
        return seededBattle(world, uint32_t(number), viewer);
    if (std::istringstream(name) >> kind >> number && (kind == "skill" || kind == "turns"))
        return (kind == "skill" ? skillBattle : longBattle)(world, number, viewer);
    std::string known;
    for (auto& row : kPrepared)
        known += std::string(row.name) + ", ";
    throw std::runtime_error("Unknown battle \"" + name + "\"; there are: " + known + "SEED, skill ID, turns COUNT");
}

Battle seededBattle(World& world, uint32_t seed, uint64_t viewer)
{
    // All random choices come from this generator, so a seed gives the same choices each time. An
    // additional draw, or another order of draws, changes the battles of existing seeds.
    std::mt19937 dice(seed);
    auto anyOf = [&](const auto& list) -> auto&
    {
        // The list must not be empty, because the remainder of a division by zero is undefined.
        return list[int(dice() % std::size(list))];
    };
    Setup s(world, viewer);
    auto& stages = world.table<stage::stagelist>().stages();
    auto* stage = &anyOf(stages);
    // Draws again until the stage has a battle. At least one stage must have one, or the loop
    // doesn't end.
    while (!stage->has_stage_battle_id())
        stage = &anyOf(stages);
    s.terms = { .stage = int(stage->id()), .seed = seed, .turns = 3 + int(dice() % 6) };
    s.first = sideOf(world, anyOf(simulatedPlayers()));
    // Every third seed is a duel, in which the viewer is second if the seed is even: 6 gives the
    // second side, 9 the first. Seed 17 gives a stage's enemies, no sneak attack, and two pieces
    // of the item, as 17 % 4 is 1.
    if (seed % 3 == 0) {
        s.second = sideOf(world, anyOf(simulatedPlayers()));
        s.terms.type = eBattleType::friendDuel;
        s.terms.viewerIsSecond = seed % 2 == 0;
    } else {
        s.second = sideOfStage(world, s.terms.stage);
        s.terms.sneak = seed % 5 == 0;
        s.drops = { { eRewardItem, 4445001, uint8_t(1 + seed % 4) } };
    }
    // The second side gets 70 to 109 percent of the first side's power. This must come last, when
    // both sides are chosen.
    s.second.scaleTo(s.first.power() * int(70 + dice() % 40) / 100);
    return s.fought();
}

Battle skillBattle(World& world, int skill, uint64_t viewer)
{
    Setup s(world, viewer);
    s.fillFormations();
    s.toughen(3);
    // In full formations, 7 and 17 are the positions of the third fighter on each side.
    s.show({ { 7, skill }, { 17, skill } });
    return s.fought();
}

Battle longBattle(World& world, int turns, uint64_t viewer)
{
    Setup s(world, viewer);
    s.fillFormations();
    // Limits the number before toughen() uses it, so 0 or a negative number gives one turn.
    s.terms.turns = std::clamp(turns, 1, 5000);
    s.terms.whenTimeIsUp = Terms::Win;
    // The health grows with the length of the battle: 40 turns give 120 times the usual health.
    s.toughen(3 * s.terms.turns);
    return s.fought();
}

void addBattles(Rules& rules)
{
    rules.order("battle", [](World& world, const std::string& name) {
        if (world.playing().empty())
            throw std::runtime_error("No player is in the game to watch the battle");
        // The battle is prepared separately for each client, because the guid of the viewer is
        // part of it. An unknown name throws at the first client, before anything is sent.
        for (auto* client : world.playing())
            preparedBattle(world, name, client->player().guid).tell(*client);
    });
}

}
