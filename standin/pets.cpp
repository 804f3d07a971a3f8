// Pets, and the souls with which players call them.

#include "standin/pets.h"

#include "Model/global.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PetMessages.h"
#include "standin/client.h"
#include "standin/generals.h"
#include "standin/missions.h"
#include "standin/simulated_players.h"
#include "standin/skills.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using namespace CProto;
using namespace standin;

namespace {

// Takes the place of pet_id when a pet is lost. Searches by a pet's id then pass over the entry,
// but searches by grid_id or state still find it and must test for this value.
constexpr int kGonePet = -1;

// Returns the first row that fits. Throws if the table has none.
const auto& petRow(const auto& rows, auto fits)
{
    // The result refers to a row of the table itself, not to a copy.
    auto row = std::find_if(rows.begin(), rows.end(), fits);
    if (row == rows.end())
        throw std::runtime_error("The table of pets has no such row");
    return *row;
}

const pet::petBase& baseOfPet(World& world, int id)
{
    return petRow(world.table<pet::petlist>().petbaseinfo(), [id](auto& row) { return row.id() == id; });
}

// The entry at index n describes the step from stage n to stage n + 1.
const auto& evolutionsOfPet(World& world, int id)
{
    auto& rows = world.table<pet::petlist>().jinjiedata();
    return petRow(rows, [id](auto& row) { return int(row.id()) == id; }).jinjie_level();
}

// Returns the skill with the experience that the table gives for its level. upgradeTrick replaces
// that number with the player's real progress.
stSkillData trickAt(World& world, int id, int level)
{
    auto& table = world.table<pet::petlist>();
    auto grade = petRow(table.petskillinfo(), [id](auto& row) { return int(row.id()) == id; }).grade();
    stSkillData trick;
    trick.id = id;
    trick.level = uint8_t(level);
    // `ahead` is 0 for the row of the level itself and 1 for the one after it. For level 4, row 4
    // fills `current` and row 5 fills `next`. At the highest level there's no such next row, and
    // `next` stays as it was created.
    for (auto& row : table.skilllvlup())
        if (int ahead = int(row.level()) - level; int(row.skillid()) == id && (ahead == 0 || ahead == 1)) {
            auto& reached = ahead ? trick.next : trick.current;
            reached = { 1, { int(row.skillnum()) }, 0, int8_t(row.levellimit()) };
        }
    for (auto& row : world.table<skill::skilllist>().skillexplist())
        if (row.quality() == grade && int(row.level()) == level)
            trick.exp = row.petexp();
    return trick;
}

// Returns a pet that has just reached `level`. Each level raises each attribute by the attribute's rate in the table,
// times the pet's growth, divided by 10,000.
PetGrid petAt(World& world, int id, int level = 1, int stage = 0, int trickLevel = 1)
{
    auto& table = world.table<pet::petlist>();
    auto& base = baseOfPet(world, id);
    PetGrid pet;
    pet.pet_id = id;
    pet.level = int16_t(level);
    pet.stage = uint32_t(stage);
    // Stage 0 has the growth from the pet's base row. Stage 2 takes it from entry 1, which is the
    // step that leads there.
    pet.growth = uint32_t(stage ? evolutionsOfPet(world, id)[stage - 1].target_growth_val() : base.growthinit());
    pet.default_skill = trickAt(world, base.defaultskill(), trickLevel);
    // need_exp() is the total experience at which a level ends, so the row before `level` tells
    // where `level` begins.
    for (auto& row : table.lvup())
        if (row.id() == base.class_() && row.level() == level - 1)
            pet.exp = uint32_t(row.need_exp());
    // The order must match the indices of pet_basic_rate(), because the number of attributes added
    // so far serves as the index.
    for (int first :
        { base.healthinit(), base.attackinit(), base.defenceinit(), base.spiritinit(), base.speedinit() }) {
        int64_t rate = base.pet_basic_rate(pet.attributes.size());
        // With a first value of 100, a rate of 500, growth 2000 and level 11, this gives 100 + 500
        // * 2000 * 10 / 10000 = 1100. At level 1 the first value remains. The 64-bit rate keeps
        // the product from overflowing before the division.
        pet.attributes.push_back(uint32_t(first + rate * pet.growth * (level - 1) / 10'000));
    }
    return pet;
}

// Lost pets stay in the list and are marked as gone, so that the client learns about them.
struct Pets {
    explicit Pets(Player& player);
    void tell(Client& client);
    // The reference is valid only until the next add(), which may move the vector's contents.
    PetGrid& add(PetGrid pet);

    // Entries are never erased, because add() derives grid_id from the size.
    std::vector<PetGrid> grids;
    std::map<int, int> souls; // by the pet's id
};

// The pets of an advanced account. The fox fights, and the sheep guards. The otter can evolve or be reborn. The
// salamander and the mouse can be called. There are also souls to feed to pets.
Pets::Pets(Player& player)
{
    enum { Button = 1, Biscuit, Grumble, Puddle, Thimble, Nimbus, Truffle, Cinder, Barley };
    if (!player.isAdvanced)
        return;
    add(petAt(player.world, Biscuit, 24, 1, 4)).state = petFighting;
    add(petAt(player.world, Nimbus, 15, 1, 2)).state = petGuarding;
    add(petAt(player.world, Puddle, 21, 1, 2));
    add(petAt(player.world, Button, 4));
    // Puts each pet a little way into its level: 5000 becomes 5100. The level itself isn't worked
    // out again here.
    for (auto& pet : grids)
        pet.exp += pet.exp / 50;
    souls = { { Button, 23 }, { Biscuit, 3 }, { Grumble, 12 }, { Puddle, 9 }, { Thimble, 14 }, { Truffle, 11 },
        { Cinder, 42 }, { Barley, 7 } };
}

PetGrid& Pets::add(PetGrid pet)
{
    // Ids count from 1 and stay unique, because lost pets keep their entries.
    pet.grid_id = uint32_t(grids.size() + 1);
    return grids.emplace_back(std::move(pet));
}

// Sends the full list, including lost pets and kinds of souls of which none are left.
void Pets::tell(Client& client)
{
    auto list = std::make_unique<ZQCMD_SC_PET_LISTSC>();
    for (auto& pet : grids)
        list->pets.push_back(pet);
    for (auto [id, count] : souls)
        list->souls.push_back({ uint32_t(id), count });
    client.push(*list);
}

// Returns 0 or 1: a lost pet no longer has its id, and changePets never adds a second pet of the
// same kind.
int64_t countPets(Player& player, int id)
{
    return std::ranges::count(player.state<Pets>().grids, id, &PetGrid::pet_id);
}

// Gives or takes a pet. A player who already has the pet gets souls instead, as many as calling the pet costs.
void changePets(Player& player, int id, int by)
{
    auto& pets = player.edit<Pets>();
    player.edit<Generals>(); // updates the generals, because another pet may strengthen them now
    auto owned = std::ranges::find(pets.grids, id, &PetGrid::pet_id);
    // Taking requires that the player owns the pet, since `owned` is used without a test. Its
    // state isn't reset, which is why petOnDuty looks at pet_id too.
    if (by < 0) {
        owned->pet_id = kGonePet;
        return;
    }
    if (by > 0 && owned == pets.grids.end()) {
        // Must be read before the pet is added. Lost pets count as well, so a player who has lost
        // the only pet doesn't get another "first" one.
        const bool isFirst = pets.grids.empty();
        // The player's first pet fights immediately.
        pets.add(petAt(player.world, id)).state = isFirst ? petFighting : petIdle;
        --by;
    }
    auto& souls = player.world.table<pet::petlist>().petsoulinfo();
    // What is left of `by` becomes souls. If a new player gets three of a pet that costs 10 souls,
    // one becomes the pet and the other two become 20 souls.
    pets.souls[id] += by * petRow(souls, [id](auto& row) { return row.petid() == id; }).count();
}

// Confirms a request about pets with a reply that needs no content. Call it last, after the pet
// has changed, so that the generals are updated from the new values.
template <class Reply>
void grantPetsWish(Client& client)
{
    client.player().edit<Generals>(); // updates the generals, because their attributes depend on the fighting pet
    Reply reply;
    client.reply(reply);
}

void callPet(Client& client, const ZQCMD_CSC_PET_CALLCS& request)
{
    auto& player = client.player();
    auto& table = client.world.table<pet::petlist>();
    const int id = int(request.pet_id);
    // Throws if the table has no pet with the requested id.
    auto& base = baseOfPet(client.world, id);
    const int souls = petRow(table.petsoulinfo(), [id](auto& row) { return row.petid() == id; }).count();
    // With this test passed, the award below brings the pet itself and not souls in its place.
    if (player.owned(Kind::Pet, id))
        return client.refuse(base.name() + " is with you already.");
    // A pet whose price is no souls at all can't be called. This is tested before the payment,
    // which would otherwise cost nothing.
    if (souls <= 0 || player.values.level < base.level())
        return client.refuse(base.name() + " won't come.");
    if (!player.pay({ { Kind::PetSoul, souls, id } }))
        return client.refuse("More souls are needed.");
    client.award({ { Kind::Pet, 1, id } });
    grantPetsWish<ZQCMD_CSC_PET_CALLSC>(client);
}

void describeOthersPet(Client& client, const ZQCMD_CSC_PET_INFOCS& request)
{
    auto* owner = person(request.guid);
    if (!owner)
        return client.refuse("Nobody of that name is known here.");
    ZQCMD_CSC_PET_INFOSC reply;
    // The pet is made up from the owner's level for each request, and nothing is stored, so the
    // same request gives the same pet.
    reply.pet = petOf(client.world, *owner, int(request.pet));
    client.reply(reply);
}

// Returns the player's pet. If the player has no such pet, refuses the request and returns null.
PetGrid* petToRaise(Client& client, int grid)
{
    // The pointer leads into the player's list, so callers must not add pets while they use it. On
    // null they just return, because the refusal has already been sent.
    auto* pet = firstWith(client.player().edit<Pets>().grids, &PetGrid::grid_id, grid);
    if (pet && pet->pet_id != kGonePet)
        return pet;
    client.refuse("That pet isn't with you.");
    return nullptr;
}

// Copies only what follows from level and stage. Taking over all of `grown` would set the
// experience back to the level's start and the skill back to level 1, and would lose the pet's
// state and grid_id.
void regrowPet(World& world, PetGrid& pet, int level, int stage)
{
    auto grown = petAt(world, pet.pet_id, level, stage);
    pet.level = grown.level;
    pet.stage = grown.stage;
    pet.growth = grown.growth;
    pet.attributes = grown.attributes;
}

// The pet's level can't exceed the player's. Experience beyond that is kept, and counts when the pet is fed after the
// player has grown.
void feedPet(Client& client, const ZQCMD_CSC_PET_LEVELUPCS& request)
{
    auto* pet = petToRaise(client, request.grid_id);
    if (!pet)
        return;
    auto& player = client.player();
    auto& table = client.world.table<pet::petlist>();
    Goods cost;
    int worth = 0;
    for (auto [id, count] : request.souls) {
        // Souls that aren't in the table, and entries with a count other than 1, are skipped: they
        // cost nothing and bring nothing.
        if (auto* soul = firstWith(table.petsoulinfo(), &pet::petSoul::petid, id); soul && count == 1) {
            cost.push_back({ Kind::PetSoul, 1, int(id) });
            worth += soul->exp();
        }
    }
    // The setting is in hundredths of silver per point of experience. With 150, souls worth 205
    // points cost 307.5, rounded up to 308 silver.
    const float ratio = float(client.world.table<global::globallist>().globals(21).intvalue(0)) / 100;
    cost.push_back({ Kind::Silver, int(std::ceil(float(worth) * ratio)) });
    // Without usable souls, the request is refused before pay() is called.
    if (worth == 0 || !player.pay(cost))
        return client.refuse("You are short of silver or of souls.");

    // Finds the row of a level for this pet's class, or null if the level doesn't exist or the
    // player's own level is too low for it.
    auto open = [&, petClass = baseOfPet(client.world, pet->pet_id).class_()](int level) {
        return firstWhere(table.lvup(), [&](auto& row) {
            return row.id() == petClass && row.level() == level && row.need_user_lvl() <= player.values.level;
        });
    };
    int level = pet->level, exp = int(pet->exp) + worth;
    // Experience is a running total and isn't reduced by a new level. If levels 1 and 2 end at 100
    // and 250, a pet with 260 rises from 1 to 3. The last condition stops it at the highest level
    // that is open to the player.
    while (open(level) && exp >= open(level)->need_exp() && open(level + 1))
        ++level;
    // The whole sum is stored, even if the level was held back, so that the surplus counts at the
    // next feeding.
    pet->exp = uint32_t(exp);
    regrowPet(client.world, *pet, level, int(pet->stage));
    countErrand(player, kPetErrand);
    grantPetsWish<ZQCMD_CSC_PET_LEVELUPSC>(client);
}

void evolvePet(Client& client, const ZQCMD_CSC_PET_JINJIECS& request)
{
    auto* pet = petToRaise(client, request.grid_id);
    if (!pet)
        return;
    // `stage` counts the finished steps, so it's also the index of the next one. Past the last
    // step, atIndex gives null.
    auto* step = atIndex(evolutionsOfPet(client.world, pet->pet_id), int(pet->stage));
    if (!step)
        return client.refuse("This pet is fully evolved.");
    if (pet->level < step->pet_lv_need())
        return client.refuse("Feed it to level " + std::to_string(step->pet_lv_need()) + " first.");
    // The whole price goes into one payment, so there's a single answer if any part is short.
    if (!client.player().pay({ { Kind::Silver, step->silver_num() }, { Kind::Item, step->item_num(), step->item_id() },
            { Kind::PetSoul, step->soul_num(), pet->pet_id } }))
        return client.refuse("You are short of what this evolution takes.");
    // The level stays, but the attributes are worked out again with the new stage's growth, as if
    // the pet had grown up with it.
    regrowPet(client.world, *pet, pet->level, int(pet->stage) + 1);
    grantPetsWish<ZQCMD_CSC_PET_JINJIESC>(client);
}

// Returns what the player gets back when the pet is reborn: everything that its evolutions have cost, and souls of the
// cheapest kind for half of its experience. The list begins with the pet's own souls.
Goods returnsOfRebirth(World& world, const PetGrid& pet)
{
    // This entry is there even with a count of 0, so that it's surely the first. rebirthPet
    // removes it if it stays empty.
    Goods returns { { Kind::PetSoul, 0, pet.pet_id } };
    auto add = [&](Amount more) {
        // Adds to an entry of the same kind and id if there is one, so each appears once. Other
        // empty amounts are left out.
        if (auto* same = firstWhere(returns, [&](auto& it) { return it.kind == more.kind && it.id == more.id; }))
            same->count += more.count;
        else if (more.count > 0)
            returns.push_back(more);
    };
    // Adds the souls and items of each finished step. The silver isn't among the returns.
    for (int stage = 0; stage < int(pet.stage); ++stage) {
        auto& step = evolutionsOfPet(world, pet.pet_id)[stage];
        add({ Kind::PetSoul, step.soul_num(), pet.pet_id });
        add({ Kind::Item, step.item_num(), step.item_id() });
    }
    auto& plainest = world.table<pet::petlist>().petsoulinfo(0);
    // Both divisions round down: with 1000 experience and souls worth 30 each, 1000 / 2 / 30 gives
    // 16 souls. If the pet itself is of this kind, they join the first entry.
    add({ Kind::PetSoul, int(pet.exp) / 2 / plainest.exp(), plainest.petid() });
    return returns;
}

void foretellRebirth(Client& client, const ZQCMD_CSC_PET_REBORN_QUERYCS& request)
{
    ZQCMD_CSC_PET_REBORN_QUERYSC reply;
    reply.grid_id = request.grid_id;
    // This only looks at the pet and changes nothing. If the pet is gone or unknown, the reply has
    // its grid_id but no returns.
    auto* pet = firstWith(client.player().state<Pets>().grids, &PetGrid::grid_id, request.grid_id);
    if (pet && pet->pet_id != kGonePet) {
        for (auto [kind, count, id] : returnsOfRebirth(client.world, *pet)) {
            // The pet's own souls have a field of their own in the reply. The rest are items (2)
            // or souls of another pet (16).
            if (kind == Kind::PetSoul && id == pet->pet_id)
                reply.souls = count;
            else
                reply.items.push_back({ uint16_t(kind == Kind::Item ? 2 : 16), uint32_t(id), uint32_t(count) });
        }
    }
    client.reply(reply);
}

void rebirthPet(Client& client, const ZQCMD_CSC_PET_REBORNCS& request)
{
    auto* pet = petToRaise(client, request.grid_id);
    if (!pet)
        return;
    // A pet that fights or guards must be set to idle first.
    if (pet->state != petIdle)
        return client.refuse("Let this pet rest first.");
    if (pet->exp == 0 && pet->stage == 0)
        return client.refuse("This pet is as young as can be.");
    const auto petClass = uint32_t(baseOfPet(client.world, pet->pet_id).class_());
    // The price depends on the pet's class and its present stage, so it must be found before the
    // stage is reset. petRow throws if there's no price for them.
    auto& price = petRow(client.world.table<pet::petlist>().reborncons(),
        [&](auto& row) { return row.pet_grade() == petClass && row.jieshu() == pet->stage; });
    if (!client.player().pay({ { price.money_type() == 2 ? Kind::Gold : Kind::Silver, int(price.money_num()) } }))
        return client.refuse("You can't pay for this rebirth.");
    // Must come before the reset below, because it reads the stage and the experience.
    auto returns = returnsOfRebirth(client.world, *pet);
    std::erase_if(returns, [](auto& amount) { return amount.count == 0; });
    // regrowPet doesn't touch the experience, so it's cleared separately. The level of the pet's
    // skill survives the rebirth.
    pet->exp = 0;
    regrowPet(client.world, *pet, 1, 0);
    client.award(returns);
    grantPetsWish<ZQCMD_CSC_PET_REBORNSC>(client);
}

// Only one pet can fight, and only one can guard.
void setStateOfPet(Client& client, const ZQCMD_CSC_PET_SET_STATECS& request)
{
    if (request.state > petGuarding)
        return client.refuse("No pet knows that order.");
    auto* pet = petToRaise(client, request.grid_id);
    if (!pet)
        return;
    // Whoever held this duty becomes idle before the chosen pet takes it. Lost pets are included,
    // which clears a duty that they still had. For petIdle the loop changes nothing.
    for (auto& other : client.player().state<Pets>().grids)
        if (other.state == request.state)
            other.state = petIdle;
    pet->state = PetStatusCode(request.state);
    grantPetsWish<ZQCMD_CSC_PET_SET_STATESC>(client);
}

void upgradeTrick(Client& client, const ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS& request)
{
    auto* pet = petToRaise(client, int(request.grid_id));
    if (!pet)
        return;
    auto& table = client.world.table<pet::petlist>();
    auto& trick = pet->default_skill;
    if (trick.id != request.skill)
        return client.refuse("This pet has no such skill.");
    auto& info = petRow(table.petskillinfo(), [&](auto& row) { return int(row.id()) == trick.id; });
    Lesson lesson { info.name(), int(info.grade()), true, int(trick.exp), 0 };
    // Finds the highest level that the player's own level allows. If levels 1, 2 and 3 of the
    // skill require 1, 10 and 20, a player at level 12 can take it to 2.
    for (auto& row : table.skilllvlup())
        if (row.skillid() == info.id() && int(row.levellimit()) <= client.player().values.level)
            lesson.highestLevel = std::max(lesson.highestLevel, int(row.level()));
    if (!lesson.learn(client, request.materials))
        return;
    // Builds the skill anew, so that `current` and `next` fit the new level. This also overwrites
    // the experience, so the lesson's value must be put back afterwards.
    trick = trickAt(client.world, trick.id, lesson.level);
    trick.exp = uint32_t(lesson.exp);
    lesson.announce(client);
}

}

// Returns null if no pet has this duty. The pointer leads into the player's list and is valid
// until a pet is added.
const PetGrid* standin::petOnDuty(Player& player, bool guarding)
{
    return firstWhere(player.state<Pets>().grids,
        [=](auto& pet) { return pet.state == (guarding ? petGuarding : petFighting) && pet.pet_id != kGonePet; });
}

// The pet is about as far developed as its owner.
PetGrid standin::petOf(World& world, const Person& person, int id)
{
    // For example, an owner at level 45 has a pet at level 45 and stage 2, with its skill at level
    // 5.
    return petAt(world, id, person.level, person.level / 20, 1 + person.level / 10);
}

// Each gain is a fifth of the pet's attribute, rounded down: 517 gives 103. The order is that of
// petAt, whose five attributes just fill the array. Without a pet on duty, all gains are 0.
std::array<int, 5> standin::gainsFromPet(Player& player)
{
    constexpr int kShares = 5;
    std::array<int, 5> gains {};
    if (auto* pet = petOnDuty(player))
        std::ranges::transform(pet->attributes, gains.begin(), [](auto own) { return int(own) / kShares; });
    return gains;
}

void standin::addPets(Rules& rules)
{
    rules.keep(Kind::Pet, countPets, changePets);
    // Looking up a kind of soul that the player never had creates an entry with 0, so it then
    // appears in the list that tell() sends.
    rules.keep(
        Kind::PetSoul, [](Player& player, int id) { return player.state<Pets>().souls[id]; },
        [](Player& player, int id, int by) { player.edit<Pets>().souls[id] += by; });
    rules.answer(callPet);
    rules.answer(describeOthersPet);
    rules.answer(feedPet);
    rules.answer(evolvePet);
    rules.answer(foretellRebirth);
    rules.answer(rebirthPet);
    rules.answer(setStateOfPet);
    rules.answer(upgradeTrick);
    // Sends the list when a player enters.
    rules.onEnter([](Client& client) { client.player().state<Pets>().tell(client); });
}
