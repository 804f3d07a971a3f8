// Everything that makes a player stronger must have an effect in fights. The tests send the same requests as the
// client.

#include "network/protocol/AffectionMessages.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/SkillMessages.h"
#include "network/protocol/TitleMessages.h"
#include "standin/bag.h"
#include "standin/client.h"
#include "standin/fighters.h"
#include "standin/formation.h"
#include "standin/skills.h"
#include "tests/paths.h"

#include <gtest/gtest.h>
#include <numeric>
#include <set>

using namespace CProto;
using namespace standin;

namespace {

// Plain enums, so that the ids turn into int where gridOf() and lineUp() take them. ask() converts
// its arguments to int itself.
enum { Whetstone = 4411001, Notebook = 4441003, Treat = 4441013, Tale = 4445001, Sword = 1000050, Ring = 1000250 };
enum { Cormac = 12, Linnet = 14, Garrick = 15, Barnaby = 85, Wren = 95, Aster = 125 };
enum { Biscuit = 2, Cake = 1, kFirstPet = 1, kBuddingFriendship = 1, kAnItem = 1, kLongTable = 3, kHarvestMoon = 10 };

// Fills a message's fields with the given numbers, in order. Each list gets one entry.
struct Filler {
    // The fold over the comma goes from left to right, and nested lists and classes are filled on
    // the spot. So numbers are used up depth first, in the order in which each message names its
    // fields.
    void operator()(auto&... fields) { (fill(fields), ...); }
    template <class Field>
    void fill(Field& field)
    {
        // A list is a class too, so this test has to come before the one for classes. Only the new
        // entry uses up numbers; the length of the list isn't among them.
        if constexpr (requires { field.push_back(field[0]); }) {
            auto entry = field[0];
            fill(entry);
            field.push_back(entry);
        } else if constexpr (std::is_class_v<Field>) {
            field.fields(*this);
        } else {
            // Converts to the field's own type, so one array of int can serve flags, enums and
            // narrow integers alike. ask() has to pass a number for each field, because the count
            // isn't compared.
            field = Field(*next++);
        }
    }

    // The next number to use. It points into the array in ask(), which has to live as long as the
    // filler is in use.
    const int* next;
};

// A player of level 60 with much silver and many materials.
struct Grower {
    Grower(World& world, const char* name)
        : player(world.player(name))
        , client(-1, world)
    {
        client.session = &world.newSession(player);
        client.enterGame();
        // Level and goods are set before strengths() is first called, so they don't count as
        // growth.
        player.values.level = 60;
        player.give({ { Kind::Silver, 50'000'000 }, { Kind::YuanQi, 100'000 }, { Kind::Item, 50, Notebook },
            { Kind::Item, 50, Treat }, { Kind::Item, 50, Whetstone }, { Kind::PetSoul, 50, Biscuit },
            { Kind::Present, 50, Cake } });
    }

    // Builds one request from the values and sends the same object `times` times. For example,
    // ask<ZQCMD_CSC_GENERAL_PRACTICECS, 2>(Aster) fills the first field with 125 and sends the
    // request twice. The arguments are evaluated once, so a grid number that they contain is the
    // same in each repetition.
    template <class Request, int times = 1>
    void ask(auto... values)
    {
        const int numbers[] { int(values)... };
        Request request;
        Filler filler { numbers };
        request.fields(filler);
        for (int i = 0; i < times; ++i)
            send(request);
    }
    // Calls the server's answer to the command directly, without a connection. at() throws if
    // there is no answer for the command, so a request that the server doesn't know fails the test
    // instead of being ignored.
    void send(const auto& request) { client.world.rules.answers.at(request.GetCommandID())(client, &request); }

    // Returns the number of the first grid that holds the thing, looking through the items before
    // the equipment. If the thing is missing, it throws, so that no request goes out with a
    // made-up grid.
    int gridOf(int thing)
    {
        auto& bag = player.state<Bag>();
        for (auto* half : { &bag.items, &bag.equipment })
            for (auto& [number, grid] : half->grids())
                if (int(grid.itemid) == thing)
                    return number;
        throw std::out_of_range("It isn't in the bag");
    }

    // Asks the server to change the formation. The generals stay the same, but the formation map can change, and so can
    // the assistant in the first column.
    void lineUp(int map, int assist = Formation::kLocked)
    {
        // The request describes the whole formation, not just the difference. So each column's
        // general, second skill and equipment are read from the player's present state and sent
        // along unchanged.
        ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS wish;
        wish.map = uint8_t(map);
        for (int column = 0; auto& seat : player.state<Formation>().columns) {
            // Only column 0 gets the `assist` argument; the others repeat the assistant they have.
            // With the default argument, column 0 is sent as locked.
            stBattleArrayGeneral grid { int16_t(seat.general), int16_t(column ? seat.assist : assist),
                int16_t(player.state<Skills>().wornIn(column)), {}, {} };
            for (int slot = 0; slot < Formation::kWornSlots; ++slot)
                grid.equips.push_back({ int16_t(player.state<Bag>().wornGrid(column, false, slot)) });
            wish.formation.grids.push_back(grid);
            ++column;
        }
        send(wish);
    }

    // Returns the values that make the player's side strong, by name.
    std::map<std::string, int64_t> strengths()
    {
        // Measures the side that a fight would get, rather than the player's stored values. That
        // way, growth that is saved but doesn't reach fights shows up as no growth.
        const auto side = sideOf(player);
        std::map<std::string, int64_t> sums { { "attributes", side.power() }, { "pet", side.petStrength } };
        for (auto& fighter : side.waves.at(0).fighters) {
            // Adds up over all fighters of the first wave, so it doesn't matter which general an
            // action improves. Each += also creates its key, even if the sum stays 0, and the test
            // relies on that when it looks up the earlier value with at().
            sums["own skills"] += fighter.strengths.at(fighter.skills.at(0));
            // A fighter without a second skill has 0 in `learnt` and adds nothing.
            sums["second skills"] += fighter.learnt ? fighter.strengths.at(fighter.learnt) : 0;
            sums["luck"] += std::accumulate(fighter.luck.begin(), fighter.luck.end(), 0);
            // Adds 1 for a fighter who has both an assistant and a skill from him, otherwise 0.
            sums["assistants"] += fighter.assist >= 0 && fighter.assistSkill > 0;
        }
        return sums;
    }

    Player& player;
    Client client;
};

const struct {
    const char* action;
    // Has to name each key of strengths() that rises, and no others, because the test compares the
    // sets for equality. A misspelt key therefore fails too.
    std::set<std::string> grows;
    void (*act)(Grower&);
} kActions[] = {
    { "tales", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_ITEM_2_EXPCS>(Tale, Aster, 10); } },
    { "practice", { "attributes", "luck", "own skills" },
        [](Grower& my) { my.ask<ZQCMD_CSC_GENERAL_PRACTICECS, 2>(Aster); } },
    { "rebuilding", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_GENERAL_PRACTICE_REBUILDCS>(Wren); } },
    { "a fate", { "attributes" },
        [](Grower& my) { my.ask<ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS>(Wren, kBuddingFriendship, Barnaby); } },
    { "training", { "attributes" },
        [](Grower& my) {
            // Training takes two requests in this order: the training itself, and then the
            // confirmation.
            my.ask<ZQCMD_CSC_TRAININGCS>(Aster, 1, 10);
            my.ask<ZQCMD_CSC_TRAINING_CONFIRMCS>(1, true);
        } },
    { "teaching", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_KUNGFU_TRANSMITCS>(Cormac, Garrick, 1); } },
    { "equipment", { "attributes" },
        [](Grower& my) { my.ask<ZQCMD_CSC_ITEM_OPERCS>(eItemOperation::wear, 1, 0, my.gridOf(Ring), 1, 4, 0); } },
    { "strengthening", { "attributes" },
        [](Grower& my) { my.ask<ZQCMD_CSC_ITEM_OPERCS>(eItemOperation::strengthen, 1, my.gridOf(Sword), 1, 0); } },
    { "refining", { "attributes" },
        [](Grower& my) {
            // Both grids are looked up before the first of the 40 requests, so all of them refer
            // to the same sword and the same pile of whetstones.
            my.ask<ZQCMD_CSC_ITEM_OPERCS, 40>(eItemOperation::refine, 1, my.gridOf(Sword), 1, my.gridOf(Whetstone), 1);
        } },
    { "lessons for an own skill", { "own skills" },
        [](Grower& my) { my.ask<ZQCMD_CS_ASK_SKILL_LEVELUPCS, 20>(Aster, 65, kAnItem, my.gridOf(Notebook)); } },
    { "a second skill", { "second skills" }, [](Grower& my) { my.ask<ZQCMD_CS_SKILL_ONCS>(4, 4); } },
    { "lessons for a second skill", { "second skills" },
        [](Grower& my) { my.ask<ZQCMD_CS_ASK_SKILL_LEVELUPCS, 20>(-1, 1, kAnItem, my.gridOf(Notebook)); } },
    { "an assistant", { "assistants", "attributes" },
        [](Grower& my) {
            // The place is opened first, and then lineUp() puts Cormac into column 0.
            my.ask<ZQCMD_CS_BATTLEARR_ASSITPOS_OPENCS>(0);
            my.lineUp(kLongTable, Cormac);
        } },
    { "a formation", { "attributes" }, [](Grower& my) { my.lineUp(kHarvestMoon); } },
    { "food for a pet", { "attributes" },
        [](Grower& my) { my.ask<ZQCMD_CSC_PET_LEVELUPCS, 20>(kFirstPet, Biscuit, 1); } },
    { "a pet's evolution", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_PET_JINJIECS>(kFirstPet); } },
    { "treats for a pet", { "pet" },
        [](Grower& my) {
            my.ask<ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS, 20>(kFirstPet, Biscuit, kAnItem, my.gridOf(Treat));
        } },
    { "a ward", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_ENCHANTMENT_LEVELUPCS>(0); } },
    { "a league's beast", { "attributes" },
        [](Grower& my) { my.ask<ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS, 5>(0, 100 * eFirstMonster, 2); } },
    { "a title", { "attributes" },
        [](Grower& my) {
            // The title is given by a command to the server, and only then does the client ask to
            // use it.
            my.client.world.obey("push title id=Champion");
            my.ask<ZQCMD_CSC_TITLE_USECS>(true, 9);
        } },
    { "affection", { "attributes" }, [](Grower& my) { my.ask<ZQCMD_CSC_GENERAL_PRESENTCS, 50>(Linnet, Cake, 0, 0); } },
};

}

TEST(Growth, GoesAlongIntoFights)
{
    World world(bundlePath());
    for (auto& [action, grows, act] : kActions) {
        // Each action gets a player of its own, named after the action. They share the world, but
        // one action's growth can't be mistaken for that of the next.
        Grower player(world, action);
        const auto before = player.strengths();
        act(player);
        std::set<std::string> grown;
        // Only a real increase counts. A value that stays the same or falls is left out of the
        // set.
        for (auto& [what, strength] : player.strengths())
            if (strength > before.at(what))
                grown.insert(what);
        EXPECT_EQ(grown, grows) << action;
    }
}
