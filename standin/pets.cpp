// Pets and their souls.

#include "standin/pets.h"

#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "network/protocol/PetMessages.h"
#include "standin/cast.h"
#include "standin/client.h"

#include <algorithm>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kGonePet = -1;

// Throws when the table has none.
const auto& petRow(const auto& rows, auto fits)
{
    auto row = std::find_if(rows.begin(), rows.end(), fits);
    if (row == rows.end())
        throw std::runtime_error("The table of pets has no such row");
    return *row;
}

stSkillData trickAt(World& world, int id, int level)
{
    auto& table = world.table<pet::petlist>();
    auto grade = petRow(table.petskillinfo(), [id](auto& row) { return int(row.id()) == id; }).grade();
    stSkillData trick;
    trick.id = id;
    trick.level = uint8_t(level);
    for (auto& row : table.skilllvlup())
        if (int ahead = int(row.level()) - level; int(row.skillid()) == id && (ahead == 0 || ahead == 1))
            (ahead ? trick.next : trick.current) = { 1, { int(row.skillnum()) }, 0, int8_t(row.levellimit()) };
    for (auto& row : world.table<skill::skilllist>().skillexplist())
        if (row.quality() == grade && int(row.level()) == level)
            trick.exp = row.petexp();
    return trick;
}

// At the beginning of that level. Each level adds to an attribute its rate, in ten thousandths, times the pet's growth.
PetGrid petAt(World& world, int id, int level = 1, int stage = 0, int trickLevel = 1)
{
    auto& table = world.table<pet::petlist>();
    auto hasId = [id](auto& row) { return int(row.id()) == id; };
    auto& base = petRow(table.petbaseinfo(), hasId);
    PetGrid pet;
    pet.pet_id = id;
    pet.level = int16_t(level);
    pet.stage = uint32_t(stage);
    pet.growth = uint32_t(
        stage ? petRow(table.jinjiedata(), hasId).jinjie_level(stage - 1).target_growth_val() : base.growthinit());
    pet.default_skill = trickAt(world, base.defaultskill(), trickLevel);
    for (auto& row : table.lvup())
        if (row.id() == base.class_() && row.level() == level - 1)
            pet.exp = uint32_t(row.need_exp());
    for (int first :
        { base.healthinit(), base.attackinit(), base.defenceinit(), base.spiritinit(), base.speedinit() }) {
        int64_t rate = base.pet_basic_rate(pet.attributes.size());
        pet.attributes.push_back(uint32_t(first + rate * pet.growth * (level - 1) / 10'000));
    }
    return pet;
}

// What's gone is told as gone from then on.
struct Pets {
    explicit Pets(Player& player);
    void tell(Client& client);
    PetGrid& add(PetGrid pet);

    std::vector<PetGrid> grids;
    std::map<int, int> souls; // by pet
};

// The old hand's fox fights and the sheep keeps guard. The otter can evolve or be reborn, the salamander and the mouse
// can be called, and there are souls to feed.
Pets::Pets(Player& player)
{
    enum { Button = 1, Biscuit, Grumble, Puddle, Thimble, Nimbus, Truffle, Cinder, Barley };
    if (!player.isOldHand)
        return;
    add(petAt(player.world, Biscuit, 24, 1, 4)).state = petFighting;
    add(petAt(player.world, Nimbus, 15, 1, 2)).state = petGuarding;
    add(petAt(player.world, Puddle, 21, 1, 2));
    add(petAt(player.world, Button, 4));
    for (auto& pet : grids)
        pet.exp += pet.exp / 50;
    souls = { { Button, 23 }, { Biscuit, 3 }, { Grumble, 12 }, { Puddle, 9 }, { Thimble, 14 }, { Truffle, 11 },
        { Cinder, 42 }, { Barley, 7 } };
}

PetGrid& Pets::add(PetGrid pet)
{
    pet.grid_id = uint32_t(grids.size() + 1);
    return grids.emplace_back(std::move(pet));
}

void Pets::tell(Client& client)
{
    auto list = std::make_unique<ZQCMD_SC_PET_LISTSC>();
    list->pets.assign(grids.data(), grids.size());
    for (auto [id, count] : souls)
        list->souls.push_back({ uint32_t(id), count });
    client.push(*list);
}

int64_t countPets(Player& player, int id)
{
    return std::ranges::count(player.state<Pets>().grids, id, &PetGrid::pet_id);
}

// Nobody has a pet twice: another of it comes as the souls that would call it.
void changePets(Player& player, int id, int by)
{
    auto& pets = player.edit<Pets>();
    auto owned = std::ranges::find(pets.grids, id, &PetGrid::pet_id);
    if (by < 0) {
        owned->pet_id = kGonePet;
        return;
    }
    if (by > 0 && owned == pets.grids.end()) {
        pets.add(petAt(player.world, id));
        --by;
    }
    auto& souls = player.world.table<pet::petlist>().petsoulinfo();
    pets.souls[id] += by * petRow(souls, [id](auto& row) { return row.petid() == id; }).count();
}

void callPet(Client& client, const ZQCMD_CSC_PET_CALLCS& request)
{
    auto& player = client.player();
    auto& table = client.world.table<pet::petlist>();
    const int id = int(request.pet_id);
    auto& base = petRow(table.petbaseinfo(), [id](auto& row) { return int(row.id()) == id; });
    const int souls = petRow(table.petsoulinfo(), [id](auto& row) { return row.petid() == id; }).count();
    if (player.owned(Kind::Pet, id))
        return client.refuse(base.name() + " is with you already.");
    if (souls <= 0 || player.values.level < base.level())
        return client.refuse(base.name() + " won't come.");
    if (!player.pay({ { Kind::PetSoul, souls, id } }))
        return client.refuse("More souls are needed.");
    client.award({ { Kind::Pet, 1, id } });
    client.tellChanges();
    ZQCMD_CSC_PET_CALLSC reply;
    client.reply(reply);
}

// Each of the cast has every pet, about as far as they are themselves.
void describeOthersPet(Client& client, const ZQCMD_CSC_PET_INFOCS& request)
{
    auto* owner = person(request.guid);
    if (!owner)
        return client.refuse("Nobody of that name is known here.");
    ZQCMD_CSC_PET_INFOSC reply;
    reply.pet = petAt(client.world, int(request.pet), owner->level, owner->level / 20, 1 + owner->level / 10);
    client.reply(reply);
}

}

int standin::fightingPet(Player& player)
{
    for (auto& pet : player.state<Pets>().grids)
        if (pet.state == petFighting && pet.pet_id != kGonePet)
            return pet.pet_id;
    return 0;
}

void standin::addPets(Rules& rules)
{
    rules.keep(Kind::Pet, countPets, changePets);
    rules.keep(
        Kind::PetSoul, [](Player& player, int id) { return player.state<Pets>().souls[id]; },
        [](Player& player, int id, int by) { player.edit<Pets>().souls[id] += by; });
    rules.answer(callPet);
    rules.answer(describeOthersPet);
    rules.onEnter([](Client& client) { client.player().state<Pets>().tell(client); });
}
