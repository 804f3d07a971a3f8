#include "engine/base/format.h"
#include "Model/battlemap.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Power.h"
#include "standin/battle_recorder.h"
#include "standin/battles.h"
#include "standin/simulated_players.h"
#include "standin/skills.h"
#include "standin/world.h"
#include "tests/paths.h"

#include <gtest/gtest.h>
#include <regex>
#include <set>

using namespace CProto;
using namespace standin;

namespace {

constexpr uint64_t kViewer = 1001;

// Encode takes the length by reference: the room in the buffer goes in, and the length of the
// result comes out. There is room for 65,536 bytes.
std::vector<unsigned char> bytesOf(PackBody& body)
{
    std::vector<unsigned char> bytes(1 << 16);
    auto length = unsigned(bytes.size());
    body.Encode(bytes.data(), length);
    bytes.resize(length);
    return bytes;
}

// Follows a battle record as the client does. Fails the test on impossible steps, and notes what a player could see.
class Referee {
public:
    // The whole replay happens here, so the battle may be a temporary as long as only `seen` is
    // used afterwards.
    Referee(World& world, const Battle& battle)
        : m_world(world)
        , m_field(battle.record.field)
    {
        // The nodes give the order of events. Each has a kind and an index into the list of that
        // kind. For rounds and turns, only the existence of the entry is checked.
        for (auto [kind, index] : m_field.nodes) {
            switch (kind) {
            case ProtoBattleFightNode::fight: wave(at(m_field.fights, index)); break;
            case ProtoBattleFightNode::skill: step(at(m_field.skills, index)); break;
            case ProtoBattleFightNode::round: at(m_field.rounds, index); break;
            case ProtoBattleFightNode::turn: at(m_field.turns, index); break;
            case ProtoBattleFightNode::attackOrder: order(at(m_field.attack_orders, index)); break;
            case ProtoBattleFightNode::jointAttack: joint(at(m_field.joint_attacks, index)); break;
            }
        }
        EXPECT_EQ(finalHealth(battle.record), m_health);
        for (auto& general : m_field.result.generals)
            EXPECT_EQ(at(m_field.generals, general.general).position, general.position);
        for (auto& act : m_field.pets.actions) {
            // The acts of pets are steps with negative skill numbers, which step() accepts without
            // a row in the skill table.
            EXPECT_LT(at(m_field.skills, act.skill).skill, 0);
            note("pet");
        }
        note("sneak", battleFlag(m_field.flags, 1));
        note("waves", m_field.fights.size() > 1);
        note("drops", !battle.result.drops.empty());
        note("second camp", m_field.camps[1].guids[0] == kViewer);
        note(battle.won() ? "victory" : "defeat");
    }

    std::set<std::string> seen;

private:
    // Turns an index outside the list into an exception, which ends the test with a failure
    // instead of reading beyond the list.
    template <class Entry>
    static const Entry& at(const proto_vector<Entry>& list, int index)
    {
        auto* entry = atIndex(list, index);
        return entry ? *entry : throw std::out_of_range("An index beyond its list");
    }
    void note(const char* what, bool happened = true)
    {
        if (happened)
            seen.insert(what);
    }
    void expectAlive(int position) { EXPECT_GT(valueAt(m_health, position), 0) << "at " << position; }

    // Slots 0 to 14 belong to the first side, and those from 15 on to the second. Slot 22, for
    // example, is place 7 of side 1.
    void wave(const ProtoBattleFightInfo& wave)
    {
        // A new wave replaces the second side, while the first side stays. Fighters of the first
        // side who appear again must have exactly the health that they had left, which the
        // comparison below checks.
        m_health.erase(m_health.lower_bound(15), m_health.end());
        m_effects.clear();
        for (int index : wave.generals) {
            auto& general = at(m_field.generals, index);
            if (m_health.contains(general.position)) {
                EXPECT_EQ(general.health, m_health[general.position]);
            }
            m_health[general.position] = general.health;
            auto& map = *firstWith(m_world.table<battlemap::battlemaplist>().battlemaps(),
                &battlemap::battlemapinfo::id, at(wave.maps, general.position / 15));
            EXPECT_TRUE(firstWith(map.battlepos(), &battlemap::battleposinfo::index, general.position % 15));
        }
    }

    void order(const ProtoBattleAttackOrderInfo& order)
    {
        EXPECT_LE(order.positions.size(), 10);
        for (int position : order.positions)
            expectAlive(position);
    }

    void joint(const ProtoBattleJointAttackInfo& joint)
    {
        note("joint");
        for (auto& clash : joint.steps) {
            // Setting the health to 0 at once makes a second knockout of the same fighter fail.
            for (int position : clash.knocked_out) {
                expectAlive(position);
                m_health[position] = 0;
            }
            EXPECT_GE(std::min(at(clash.bars, 0), at(clash.bars, 1)), 0);
        }
    }

    void step(const ProtoBattleSkillInfo& step)
    {
        auto* skill = firstWith(m_world.table<skill::skilllist>().skillinfolist(), &skill::skillinfo::id, step.skill);
        EXPECT_EQ(skill != nullptr, step.skill >= 0);
        // A step with a row in the table needs both attackers and defenders. A step without a row
        // must lack at least one of them.
        EXPECT_EQ(step.attackers.empty() || step.defenders.empty(), !skill);
        note("super", skill && skill->attacktype() == 3);
        for (auto& attacker : step.attackers)
            expectAlive(attacker.position);
        // The same bit means different things in different lists: bit 4 is a riposte for a
        // defender and an assist for an attacker. The bit for a revival is 6, 5 or 1, so each list
        // passes its own to follow().
        for (auto& [position, state] : step.defenders) {
            follow(position, state, 6);
            for (auto [flag, name] :
                { std::pair { 0, "critical" }, { 2, "dodge" }, { 3, "parry" }, { 4, "riposte" }, { 7, "burst" } })
                note(name, battleFlag(state.flags, flag));
        }
        for (auto& [position, state] : step.attackers) {
            follow(position, state, 5);
            note("combo", battleFlag(state.flags, 0));
            note("assist", battleFlag(state.flags, 4));
        }
        for (auto& impacter : step.impacters) {
            // follow() demands a living fighter, so entries that change no health skip it and only
            // have their effects checked.
            if (impacter.state.hp_change != 0)
                follow(impacter.position, impacter.state, 1);
            for (int id : impacter.impacts)
                impact({ impacter.position, id }, impacter.operation);
        }
        for (int index : step.summoned) { // fighters may be summoned only into slots where nobody is alive
            auto& general = at(m_field.generals, index);
            // Looking up an unknown slot creates it with 0, so a place that was never filled
            // passes like that of a fallen fighter.
            EXPECT_EQ(m_health[general.position], 0);
            m_health[general.position] = general.health;
            note("reserve");
        }
    }

    // Keeps the set of effects in force. Taking off and working need an effect that was put on
    // before. Any other operation puts one on, and repeating it changes nothing, because the set
    // holds each pair once.
    void impact(std::pair<int, int> effect, int operation)
    {
        if (operation == BattleRecorder::TakeOff || operation == BattleRecorder::TakeOffAtOnce) {
            EXPECT_EQ(m_effects.erase(effect), 1u);
            note("effect ends");
        } else if (operation == BattleRecorder::Work) {
            EXPECT_TRUE(m_effects.contains(effect));
            note("effect works");
        } else {
            m_effects.insert(effect);
        }
    }

    // Applies one state to the replayed health, which is a percentage. The fighter must be alive
    // before the change, so a further entry for someone already at 0 fails.
    void follow(int position, const ProtoBattleState& state, int reviveFlag)
    {
        expectAlive(position);
        int before = std::exchange(m_health[position], state.health);
        EXPECT_TRUE(state.health >= 0 && state.health <= 100 && state.rescue >= 0 && state.rescue <= 100);
        note("heal", state.hp_change > 0);
        // For a revival, the check of the direction below is left out. It counts as seen only if
        // the fighter has health afterwards.
        if (battleFlag(state.flags, reviveFlag))
            return note("revival", state.health > 0);
        // The percentage may stay the same although health changed, because small changes vanish
        // in rounding. If it moves, it must follow the sign of `hp_change`: after a loss, 80 may
        // become 70 but not 85.
        EXPECT_TRUE(state.health == before || (state.hp_change && (state.health < before) == (state.hp_change < 0)))
            << before << " to " << state.health << " by " << state.hp_change;
    }

    World& m_world;
    const ProtoBattleField& m_field;
    std::map<int, int> m_health;
    std::set<std::pair<int, int>> m_effects; // position and impact id
};

class FightTest : public testing::Test {
protected:
    // Returns a percentage: the victories in 300 battles, divided by 3 and rounded down. Only 300
    // victories give 100, and 299 give 99. The seeds are the same in each call, so the results of
    // two calls can be compared.
    int winsOfFirst(const Side& first, const Side& second, Terms::Odds odds = {})
    {
        int wins = 0;
        for (uint32_t seed = 0; seed < 300; ++seed)
            wins += fight(world, first, second, { .seed = seed, .odds = odds }).won();
        return wins / 3;
    }
    // The first lasting effect of a battle. `turns` is how many turns it lasts, including the turn in which it begins.
    struct Lasting {
        std::string word; // what the effect changes, such as "attack"
        bool weakens = false;
        int turns = 0;
    };
    // Follows the first entry with impacts until a TakeOff at the same position. The result is
    // empty, with 0 turns, if no effect begins or if the record ends before the effect is taken
    // off.
    Lasting lastingEffect(const ProtoBattleField& field)
    {
        constexpr const char* kWords[] { "health", "attack", "defence", "spirit", "speed", "Critical", "Parry",
            "Riposte" };
        constexpr int kWeakening = 10; // icons from this number on belong to weakening effects
        const ProtoBattleImpacter* first = nullptr;
        Lasting found;
        for (auto& [kind, index] : field.nodes) {
            // Counts turns only after the effect has begun. As the count starts at 1, two further
            // turns before the end give 3.
            found.turns += first && kind == ProtoBattleFightNode::turn;
            if (kind != ProtoBattleFightNode::skill)
                continue;
            for (auto& now : field.skills[index].impacters) {
                if (!first && !now.impacts.empty()) {
                    first = &now;
                    auto* row = firstWith(
                        world.table<skill::skilllist>().impactinfolist(), &skill::impactinfo::id, now.impacts[0]);
                    // The last digit of the icon chooses the word. Icon 11 gives index 1, which is
                    // "attack", and since it isn't below 10, the effect weakens.
                    found = { kWords[row->impact_icon() % kWeakening], row->impact_icon() >= kWeakening, 1 };
                }
                if (first && now.operation == BattleRecorder::TakeOff && now.position == first->position)
                    return found;
            }
        }
        return {};
    }
    Side friends(int power) { return sideOf(world, 3, { 11, 125, 85, 95, 15 }, power); }

    // GoogleTest builds the fixture anew for each test, so changes to the world, such as orders,
    // don't reach the next test.
    World world { bundlePath() };
};

TEST_F(FightTest, PreparedBattlesShowWhatTheyAreFor)
{
    const std::map<std::string, std::vector<std::string>> wanted {
        { "reactions", { "critical", "dodge", "parry", "riposte", "combo" } },
        { "heals", { "heal" } },
        { "effects", { "effect works", "effect ends" } },
        { "waves", { "waves" } },
        { "sneak", { "sneak" } },
        { "joint", { "joint" } },
        { "super", { "super" } },
        { "pets", { "pet" } },
        { "assists", { "assist" } },
        { "reserves", { "reserve" } },
        { "revival", { "revival", "burst" } },
        { "drops", { "drops" } },
        { "mirrored", { "second camp", "pet", "joint" } },
        { "full",
            { "waves", "joint", "super", "pet", "assist", "reserve", "revival", "burst", "heal", "effect works",
                "effect ends", "critical", "dodge", "parry", "riposte", "combo", "drops" } },
    };
    for (auto& name : preparedBattleNames()) {
        SCOPED_TRACE(name);
        auto seen = Referee(world, preparedBattle(world, name, kViewer)).seen;
        EXPECT_TRUE(seen.contains(name == "defeat" ? "defeat" : "victory"));
        for (auto& sight : valueAt(wanted, name))
            EXPECT_TRUE(seen.contains(sight)) << sight;
    }
    EXPECT_THROW(preparedBattle(world, "pillow", kViewer), std::runtime_error);
}

TEST_F(FightTest, TheElementThatMostShareDecidesWhoIsCalled)
{
    constexpr int kMixed = -1, kEarth = 3, kFire = 5; // the elements' ids in records
    constexpr int kLastRound = 997, kHill = 995, kLantern = 994;
    // Some cases differ in a single general. Replacing 15 with 13 in the first turns a mixed side
    // into one of fire, and replacing 16 with 11 in the third turns earth into mixed.
    const std::tuple<std::vector<int>, int, int> kCases[] = { { { 11, 125, 85, 95, 15 }, kMixed, kLastRound },
        { { 11, 125, 85, 95, 13 }, kFire, kLantern }, { { 125, 13, 85, 84, 16 }, kEarth, kHill },
        { { 11, 22, 125, 13, 85 }, kMixed, kLastRound }, { { 125, 13, 85, 84, 11 }, kMixed, kLastRound } };
    for (auto& [ids, element, god] : kCases) {
        auto side = sideOf(world, 3, ids, 10000);
        side.callsGod = true;
        // Both sides are the same and begin with a rage of 100, and the call has to be the first
        // step of the record.
        auto field = fight(world, side, side, { .rage = 100 }).record.field;
        EXPECT_EQ(field.fights[0].elements[0], element);
        EXPECT_EQ(field.skills[0].skill, god);
    }
}

TEST_F(FightTest, SeededBattlesMakeSenseAndComeAgain)
{
    std::set<std::vector<unsigned char>> all;
    for (uint32_t seed = 0; seed < 300; ++seed) {
        SCOPED_TRACE(seed);
        // A prepared battle with a number as its name must be the same as the seeded battle of
        // that number.
        auto battle = seededBattle(world, seed, kViewer), again = preparedBattle(world, std::to_string(seed), kViewer);
        Referee(world, battle);
        auto bytes = bytesOf(battle.record);
        ASSERT_EQ(bytes, bytesOf(again.record));
        all.insert(bytes);

        ZQCMD_SC_BATTLESC decoded;
        auto left = unsigned(bytes.size());
        decoded.Decode(bytes.data(), left);
        ASSERT_EQ(bytesOf(decoded), bytes);

        // Only the winner's side has fighters left. The viewer's side always has the slots 0 to 14.
        for (int side : { 0, 1 }) {
            bool stands =
                std::ranges::any_of(battle.health, [=](auto it) { return it.first / 15 == side && it.second; });
            // On victory, side 0 must stand and side 1 must not, and on defeat the reverse. So no
            // battle may end with both sides standing or both fallen.
            EXPECT_EQ(stands, battle.won() == (side == 0));
        }
    }
    EXPECT_EQ(all.size(), 300u);
}

TEST_F(FightTest, HealthIsWhatTheChangesLeave)
{
    auto first = friends(5000), second = friends(5200);
    std::map<int, std::pair<int, int>> hp; // by slot: the health left, and the full health
    for (int start = 0; auto* side : { &first, &second }) {
        for (auto& one : side->waves[0].fighters)
            hp[start + one.place] = { one.attributes[kAttrHealth], one.attributes[kAttrHealth] };
        start += 15;
    }
    int64_t dealt = 0;
    auto follow = [&](auto& entries) {
        for (auto& entry : entries) {
            auto& [left, full] = hp.at(entry.position);
            left = std::clamp(left + entry.state.hp_change, 0, full);
            // Rounds up, so that a living fighter never shows 0. With 1 of 3000 left, (100 + 2999)
            // / 3000 gives 1, while nothing left gives 0.
            EXPECT_EQ(entry.state.health, (left * 100 + full - 1) / full);
            // Counts the losses of the second side in full, including what exceeds the health
            // left, because it uses the change and not the clamped result.
            dealt -= entry.position >= 15 ? std::min(0, entry.state.hp_change) : 0;
        }
    };
    auto battle = fight(world, first, second, { .odds = { 40, 20, 20, 20, 20, 0 } });
    // The order of the lists matters, because clamping makes the result depend on whether losses
    // or gains come first.
    for (auto& step : battle.record.field.skills) {
        follow(step.defenders);
        follow(step.attackers);
        follow(step.impacters);
    }
    EXPECT_EQ(battle.result.total_damage, dealt);
}

TEST_F(FightTest, TheStrongerMostlyWins)
{
    EXPECT_GE(winsOfFirst(friends(6000), friends(5000)), 80);
    EXPECT_LE(winsOfFirst(friends(5000), friends(6000)), 20);
    EXPECT_NEAR(winsOfFirst(friends(5000), friends(5000)), 50, 25);
    EXPECT_GE(winsOfFirst(sideOf(world, simulatedPlayers()[3]), sideOf(world, simulatedPlayers()[7])), 95);
}

TEST_F(FightTest, SkillEffectsMatchTheirDescriptions)
{
    constexpr int kAttribute = 1000, kActor = 7, kLevel = 4, kTopLevel = 10;
    const std::map<std::string, size_t> kTargets { { "one", 1 }, { "the", 1 }, { "three", 3 }, { "all", 5 } };
    // In kSaid, the third group holds the word for the targets. "Hits all" and "Raises the attack
    // of all" both give "all", which kTargets turns into 5.
    const std::regex kSaid("(Hits|Heals|(Raises|Lowers) the \\w+ of) (\\w+)"), kAmount("(\\d+)% of (attack|spirit)"),
        kEffect("([Rr]aises|[Ll]owers) (the|its|their) (\\w+)"), kTurns("(\\d+) turns");
    auto side = friends(5000);
    for (auto& fighter : side.waves[0].fighters) {
        // Equal attributes make the expected amount the same for attack and spirit. The fighters
        // start below their full health, so that healing has room to show.
        fighter.attributes.fill(kAttribute);
        fighter.attributes[kAttrHealth] = 100 * kAttribute;
        fighter.health = 50;
    }
    for (auto& row : world.table<skill::skilllist>().skillinfolist()) {
        if (!row.canlevelup())
            continue;
        for (int level = 1; level < kTopLevel; ++level)
            EXPECT_GT(skillAt(world, row.id(), level).next.desc_values[0],
                skillAt(world, row.id(), level).current.desc_values[0])
                << row.name() << " gains nothing after level " << level;
        const auto told = skillAt(world, row.id(), kLevel).current.desc_values;
        const auto words = engine::format(row.shortdesc(), told[0], told[1]);
        SCOPED_TRACE(words);
        // The fight gets the same strength that the sentence names, so the two can be compared.
        for (auto& fighter : side.waves[0].fighters)
            fighter.strengths[row.id()] = told[0];
        // With all odds at 0, chance events don't disturb the amounts, and the script makes the
        // skill the first step.
        const auto field =
            fight(world, side, side, { .odds = { 0, 0, 0, 0, 0, 0 }, .script = { { kActor, row.id() } } }).record.field;
        std::smatch said;
        ASSERT_TRUE(std::regex_search(words, said, kSaid));
        // The targets have to be read before the next search, which overwrites the groups.
        EXPECT_EQ(field.skills[0].defenders.size(), kTargets.at(said[3]));
        for (auto& [position, state] : field.skills[0].defenders)
            if (std::regex_search(words, said, kAmount)) {
                // For 120%, the amount must be 1200, give or take 121.
                EXPECT_NEAR(std::abs(state.hp_change), std::stoi(said[1]) * kAttribute / 100, std::stoi(said[1]) + 1);
            }
        const auto effect = lastingEffect(field);
        const bool leavesSomething = words.find(", and") != std::string::npos;
        // The sentence may give the number of turns. Without it, ", and" stands for an effect of
        // the usual length, and otherwise the turns must be 0.
        EXPECT_EQ(effect.turns,
            std::regex_search(words, said, kTurns) ? std::stoi(said[1])
                : leavesSomething                  ? kTurnsOfEffects
                                                   : 0);
        if (std::regex_search(words, said, kEffect)) {
            EXPECT_EQ(effect.word, said[3]);
            EXPECT_EQ(effect.weakens, said[1].str().ends_with("owers"));
        }
    }
}

TEST_F(FightTest, PetsDoWhatTheirWordsSay)
{
    auto side = friends(5000);
    // Ten times the health makes the battle last longer, so that effects can end before it does.
    for (auto& fighter : side.waves[0].fighters)
        fighter.attributes[kAttrHealth] *= 10;
    for (auto& row : world.table<pet::petlist>().skilllvlup()) {
        SCOPED_TRACE(row.desc());
        EXPECT_NE(row.desc().find(std::to_string(row.skillnum()) + '%'), std::string::npos);
        side.pet = int(row.skillid());
        const auto effect = lastingEffect(fight(world, side, side, { .odds = { 0, 0, 0, 0, 0, 0 } }).record.field);
        EXPECT_EQ(effect.turns, row.desc().find("two turns") == std::string::npos ? 0 : 2)
            << "kPetTricks in standin/fight.cpp has the effects of all pets";
        if (effect.turns > 0 && effect.word != "health") {
            const auto words = effect.word + (effect.weakens ? " -" : " +");
            // Skips the first letter, whose case may differ. For a raised attack, the description
            // must continue with "ttack +".
            EXPECT_EQ(words.substr(1), row.desc().substr(1, words.size() - 1));
        }
    }
}

TEST_F(FightTest, EachAttributeCountsEvenWithoutHealers)
{
    const auto side = sideOf(world, 3, { 20, 22, 21, 30, 31 }, 5000);
    // The rate of two equal sides. Doubling any one attribute must bring more than 10 percentage
    // points on top of it.
    const int usual = winsOfFirst(side, side);
    for (int attribute = 0; attribute < kBaseAttributes; ++attribute) {
        auto grown = side;
        for (auto& fighter : grown.waves[0].fighters)
            fighter.attributes[size_t(attribute)] *= 2;
        EXPECT_GT(winsOfFirst(grown, side), usual + 10) << attribute;
    }
}

TEST_F(FightTest, WhatSkillsPracticeAndPetsHaveLearnedCounts)
{
    // Both sides start as copies with the same pet, and only the first one learns, so a higher
    // rate comes from what it has learnt.
    auto winsWith = [&](auto learn) {
        auto side = friends(5000), other = side;
        side.pet = other.pet = 5; // a pet that raises the attack, so a higher `petStrength` should bring more wins
        learn(side);
        return winsOfFirst(side, other);
    };
    const int untaught = winsWith([](Side&) {});
    EXPECT_GT(winsWith([](Side& side) { side.petStrength = 40; }), untaught + 10);
    EXPECT_GT(winsWith([this](Side& side) {
        for (auto& fighter : side.waves[0].fighters)
            fighter.strengths[fighter.skills.at(0)] = skillAt(world, fighter.skills[0], 10).current.desc_values[0];
    }),
        untaught + 10);
    EXPECT_GT(winsWith([](Side& side) {
        for (auto& fighter : side.waves[0].fighters)
            fighter.luck = { 2, 4, 6, 8, 10 };
    }),
        untaught + 10);
    EXPECT_GT(winsWith([](Side& side) { // each fighter also has a learnt skill
        for (auto& fighter : side.waves[0].fighters)
            fighter.learnt = 254;
    }),
        untaught + 10);
}

TEST_F(FightTest, AWeakerEffectLeavesAStrongerOneAlone)
{
    // The first skill raises the actor's own attack by 40%. The second raises the attack of the whole side by 28%.
    constexpr int kActor = 7, kExtraPepper = 249, kLightTheLamps = 202;
    const auto side = friends(5000);
    const Terms terms { .script = { { kActor, kExtraPepper }, { kActor, kLightTheLamps } } };
    const auto field = fight(world, side, side, terms).record.field;
    // The actor already has the stronger effect, so only the other four of the side's five
    // fighters get the second one.
    EXPECT_EQ(field.skills[1].impacters.size(), 4);
}

TEST_F(FightTest, TheQuickAreHarderToHit)
{
    constexpr int kDodge = 2;
    // Counts dodges over 100 battles, and only in slots of the second side, since only its speed
    // is changed.
    auto dodgesOfSecond = [this](int speed) {
        auto side = friends(5000);
        for (auto& fighter : side.waves[0].fighters)
            fighter.attributes[kAttrSpeed] = speed;
        int dodges = 0;
        for (uint32_t seed = 0; seed < 100; ++seed)
            for (auto& step : fight(world, friends(5000), side, { .seed = seed }).record.field.skills)
                for (auto& [position, state] : step.defenders)
                    dodges += position >= BattleRecorder::kPlaces && battleFlag(state.flags, kDodge);
        return dodges;
    };
    EXPECT_GT(dodgesOfSecond(1000), 1.3 * dodgesOfSecond(100));
}

// The game's automatic formation puts the strongest general in front, which mustn't be a disadvantage.
TEST_F(FightTest, TheStrongestMayStandInFront)
{
    auto wins = [this](bool inFront) {
        auto side = friends(5000);
        auto& fighters = side.waves[0].fighters;
        for (int& attribute : fighters[1].attributes)
            attribute *= 2;
        if (!inFront)
            std::swap(fighters[1].place, fighters[2].place);
        return winsOfFirst(side, friends(6500));
    };
    // Standing in front may cost less than 10 percentage points, so that small differences don't
    // fail the test.
    EXPECT_GT(wins(true), wins(false) - 10);
}

TEST_F(FightTest, NoSkillCostsVictories)
{
    constexpr int kErrandBoy = 241, kWorthIt = 5;
    auto with = [](Side side, auto give) {
        for (auto& fighter : side.waves[0].fighters)
            give(fighter);
        return side;
    };
    const auto side = friends(5000);
    const int without = winsOfFirst(side, side);
    for (auto& row : world.table<skill::skilllist>().skillinfolist())
        if (row.canlevelup()) {
            const auto taught = with(side, [&](auto& it) { it.learnt = row.id(); });
            // The learnt skill gets odds of 100 here, and has to bring more than 5 points over
            // sides without one.
            EXPECT_GT(winsOfFirst(taught, side, { .learnt = 100 }), without + kWorthIt) << row.name();
        }
    const auto assisted = with(side, [](auto& it) { it.assist = 10, it.assistSkill = kErrandBoy; });
    EXPECT_GT(winsOfFirst(assisted, side), without + kWorthIt);
    // To measure a single inborn skill, both sides first lose theirs, and the usual rate is
    // measured anew.
    const auto unskilled = with(side, [](auto& it) { it.skills.clear(); });
    const auto born = with(side, [](auto& it) { it.skills = { kErrandBoy }; });
    EXPECT_GT(winsOfFirst(born, unskilled), winsOfFirst(unskilled, unskilled) + kWorthIt);
}

TEST_F(FightTest, OrdersDecideTheNextFightOnly)
{
    for (bool second : { false, true }) {
        // `own` is the power of the viewer's side wherever it stands, so the arguments swap when
        // the viewer is second. The result counts from the viewer's point of view.
        auto viewerWins = [&](int own, int other) {
            Terms terms { .viewerIsSecond = second };
            return fight(world, friends(second ? other : own), friends(second ? own : other), terms).won();
        };
        // The powers are so far apart that the outcome without an order is clear. The first fight
        // goes against it and uses up the order, and the second shows the natural outcome.
        world.obey("win");
        EXPECT_TRUE(viewerWins(100, 900'000));
        EXPECT_FALSE(viewerWins(100, 900'000));
        world.obey("lose");
        EXPECT_FALSE(viewerWins(900'000, 100));
        EXPECT_TRUE(viewerWins(900'000, 100));
    }
}

TEST_F(FightTest, EachFormationBringsMoreThanThoseBeforeIt)
{
    std::map<int, int> gains; // the combat power that each formation adds, by the player level that unlocks it
    for (auto& map : world.table<battlemap::battlemaplist>().battlemaps())
        if (map.needlevel() > 0)
            gains[int(map.needlevel())] =
                weightedPower(std::array { map.health(), map.attack(), map.defence(), map.spirit(), map.speed() });
    // The map sorts by level, so each gain is compared with that of the level before. The first
    // one only has to be above 0.
    for (int before = 0; auto [level, gain] : gains)
        EXPECT_GT(gain, std::exchange(before, gain)) << level;
}

TEST_F(FightTest, PlayersFightAsTheirFormationsStand)
{
    auto side = sideOf(world.player("Old hand"));
    auto& fighters = side.waves.at(0).fighters;
    ASSERT_EQ(fighters.size(), 5u);
    EXPECT_EQ(std::tuple(fighters[1].id, fighters[1].place, fighters[1].assist, fighters[1].learnt, side.pet),
        std::tuple(125, 1, 13, 254, 2));
    EXPECT_TRUE(side.callsGod);
    EXPECT_EQ(sideOf(world.player("Old hand"), true).pet, 6);

    auto beginner = sideOf(world.newcomer("New"));
    EXPECT_FALSE(beginner.callsGod);
    // This means all 300 battles, as 299 victories would already give 99.
    EXPECT_EQ(winsOfFirst(beginner, sideOfStage(world, 101)), 100);
}

TEST_F(FightTest, EveryStageAndEverybodyOfTheCastCanBeFought)
{
    auto own = sideOf(world.player("Old hand"));
    for (auto& stage : world.table<stage::stagelist>().stages()) {
        if (!stage.has_stage_battle_id())
            continue;
        SCOPED_TRACE(stage.id());
        auto enemies = sideOfStage(world, int(stage.id()));
        // Allows 20 points and 1%, so an enemy power of 5000 may differ from the table by 70.
        EXPECT_NEAR(enemies.power(), stage.npc_fight_ability(), 20 + enemies.power() / 100);
        Referee(world, fight(world, own, enemies, { .stage = int(stage.id()) }));
    }
    for (auto& person : simulatedPlayers()) {
        SCOPED_TRACE(person.name);
        auto rival = sideOf(world, person);
        EXPECT_NEAR(rival.power(), person.power, 20 + person.power / 100);
        Referee(world, fight(world, own, rival));
    }
}

TEST_F(FightTest, ALongBattleLastsItsTurns)
{
    for (int turns : { 1, 20, 200 }) {
        auto battle = longBattle(world, turns, kViewer);
        Referee(world, battle);
        EXPECT_EQ(battle.record.field.turns.size(), turns);
        // A battle of 200 turns needs at least 2000 steps.
        EXPECT_GE(battle.record.field.skills.size(), 10 * turns);
    }
}

}
