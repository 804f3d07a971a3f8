/*
 * Builds the sides of a fight from a player's formation, a simulated person, a stage or a plain
 * list of ids. Each way starts with fighterOf(), which makes a fighter with basic attributes from
 * the tables. For a player, those are then replaced by the general's real values, while the other
 * ways scale whole waves until their power matches a wanted number. Power is measured by
 * powerOf(), so scaling and measuring must keep using the same attributes.
 */
#include "standin/fighters.h"

#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PetMessages.h"
#include "standin/formation.h"
#include "standin/generals.h"
#include "standin/pets.h"
#include "standin/simulated_players.h"
#include "standin/skills.h"
#include "standin/world.h"

#include <cmath>
#include <stdexcept>

namespace standin {

namespace {

constexpr int kFirstEnemy = 10000;
constexpr size_t kFullFormation = 5; // a side can call a god only with this many fighters
// The id of an enemy's skill is one of these numbers plus the number of the enemy's element. Only enemies whose size is
// at least kMasterSize have a master skill.
constexpr int kEnemySkills = 300, kMasterSkills = 310;
constexpr int kMasterSize = 130;
// How many kinds of pets there are, and the level from which simulated players have one.
constexpr int kPets = 10, kLevelWithPet = 25;

// Returns a reference into `rows`, so the table must outlive the result.
const auto& rowWithId(const auto& rows, int id, const char* what)
{
    auto* row = firstWhere(rows, [id](auto& it) { return int(it.id()) == id; });
    if (!row)
        throw std::runtime_error(std::string("There's no ") + what + ' ' + std::to_string(id));
    return *row;
}

const general::generalinfo& heroRow(World& world, int id)
{
    return rowWithId(world.table<general::generallist>().generals(), id, "general");
}

const battlemap::battlemapinfo& formationRow(World& world, int id)
{
    return rowWithId(world.table<battlemap::battlemaplist>().battlemaps(), id, "formation");
}

Fighter generalAsFighter(const general::generalinfo& row)
{
    Fighter fighter { .id = int(row.id()),
        .element = int(row.element()),
        .blow = row.core_point(),
        .skills = { int(row.defaultskill()) } };
    // The row must list at least `kBaseAttributes` values, because copy_n doesn't look at its
    // length.
    std::copy_n(row.attr_basic().begin(), kBaseAttributes, fighter.attributes.begin());
    return fighter;
}

// The table has no attributes for enemies, so they follow from an enemy's class and size. Large enemies have more
// health, and small ones are quicker.
Fighter enemyAsFighter(const battlemap::battlenpcinfo& row)
{
    // Class 3 with a ratio of 120 gives a might of 1.3 and a size of 1.2, hence 850 * 1.3 * 1.44 =
    // 1591 health and 105 * 1.3 / 1.2 = 113 speed. The values are in the order health, attack,
    // defence, spirit, speed.
    double might = 0.85 + 0.15 * row.class_(), size = row.model_ratio() / 100.0;
    Fighter fighter { .id = row.id(),
        .element = row.element_category(),
        .attributes = { int(850 * might * size * size), int(110 * might), int(90 * might * size), int(100 * might),
            int(105 * might / size) },
        .blow = row.core_point() };
    // The two conditions are independent. With element 3, an enemy of class 2 and ratio 130 gets
    // the skills 303 and 313, and one of class 1 and ratio 100 has only its plain blow.
    if (row.class_() > 1)
        fighter.skills.push_back(kEnemySkills + fighter.element);
    if (row.model_ratio() >= kMasterSize)
        fighter.skills.push_back(kMasterSkills + fighter.element);
    return fighter;
}

// Adds up in 64 bits and limits only the total, because several strong fighters together can
// exceed an int. Reserves don't count, though scaleWave() changes them too.
int powerOf(const Wave& wave)
{
    int64_t power = 0;
    for (auto& fighter : wave.fighters)
        power += weightedPower(fighter.attributes);
    return clampToInt(double(power));
}

void bring(Side& side, const CProto::PetGrid& pet)
{
    side.pet = pet.pet_id;
    side.petStrength = pet.default_skill.current.desc_values[0];
}

void scaleWave(Wave& wave, double factor)
{
    constexpr double kMost = 1e8; // keeps a blow's damage within the message's range
    // Reserves are scaled as well, so that they match the fighters they replace.
    for (auto* group : { &wave.fighters, &wave.reserves })
        for (auto& fighter : *group)
            for (int& attribute : fighter.attributes)
                attribute = int(std::clamp(std::round(attribute * factor), 1.0, kMost));
}

}

int Side::power() const
{
    // Starts at 1 because scaleTo() divides by the result, even for a side without fighters.
    int strongest = 1;
    for (auto& wave : waves)
        strongest = std::max(strongest, powerOf(wave));
    return strongest;
}

Side& Side::scale(double factor)
{
    // All waves get the same factor, so they keep their proportions. With a power of 2000,
    // scaleTo(3000) multiplies by 1.5.
    for (auto& wave : waves)
        scaleWave(wave, factor);
    return *this;
}

Fighter fighterOf(World& world, int id)
{
    if (id < kFirstEnemy)
        return generalAsFighter(heroRow(world, id));
    return enemyAsFighter(rowWithId(world.table<battlemap::battlemaplist>().battlenpcs(), id, "enemy"));
}

void giveAssist(World& world, Fighter& fighter, int general)
{
    fighter.assist = general;
    fighter.assistSkill = int(heroRow(world, general).assistskill());
}

Side sideOf(World& world, int map, const std::vector<int>& ids, int power)
{
    Wave wave { map };
    // The number of fighters so far is the index of the next id, so ids fill the spots in the
    // table's order. With three ids and five spots, the last two spots stay empty; surplus ids are
    // ignored.
    for (auto& spot : formationRow(world, map).battlepos())
        if (auto* id = atIndex(ids, int(wave.fighters.size())))
            wave.fighters.emplace_back(fighterOf(world, *id)).place = spot.index();
    // scaleTo() returns a reference to the temporary side, which is copied into the result before
    // the temporary ends.
    return Side { .waves = { wave } }.scaleTo(power);
}

Side sideOf(Player& player, bool atHome)
{
    auto& formation = player.state<Formation>();
    auto& skills = player.state<Skills>();
    auto& map = formationRow(player.world, formation.map);
    Wave wave { formation.map };
    for (auto& spot : map.battlepos()) {
        // A place is row * 5 + column, so place 7 is column 2 in row 1.
        const int column = spot.index() % int(formation.columns.size());
        auto [general, assist] = formation.columns[column];
        if (general < 0)
            continue;
        auto& fighter = wave.fighters.emplace_back(fighterOf(player.world, general));
        fighter.place = spot.index();
        // From here on, the player's own values replace the basic ones from fighterOf(). That's
        // why this side isn't scaled.
        const auto described = describeGeneral(player, general);
        std::ranges::copy(described.attributes, fighter.attributes.begin());
        fighter.strengths[int(described.default_skill.id)] = described.default_skill.current.desc_values[0];
        fighter.luck = luckOfPractice(player, general);
        // `worn` is the skill's index in the player's collection, not its id. It is negative if
        // the column has no skill.
        if (int worn = skills.wornIn(column); worn >= 0) {
            auto& skill = skills.byIndex.at(worn);
            fighter.learnt = skill.id;
            fighter.strengths[skill.id] = skill.current.desc_values[0];
        }
        if (assist >= 0)
            giveAssist(player.world, fighter, assist);
    }
    Side side { .guid = player.guid, .waves = { wave }, .callsGod = wave.fighters.size() == kFullFormation };
    if (auto* pet = petOnDuty(player, atHome))
        bring(side, *pet);
    return side;
}

Side sideOf(World& world, const Person& person)
{
    // Uses the best formation for the player's level. The table lists the best generals first, so players with a higher
    // level have generals from nearer to the top.
    const battlemap::battlemapinfo* map = nullptr;
    // The last suitable row wins, so the table must list better layouts later.
    for (auto& row : world.table<battlemap::battlemaplist>().battlemaps())
        if (row.needlevel() > 0 && int(row.needlevel()) <= person.level)
            map = &row;
    auto& generals = world.table<general::generallist>().generals();
    // With 90 generals and level 20, `choice` is 30 and `first` is 60 * 40 / 60 = 40, so the picks
    // come from rows 40 to 69. From level 60 on they start at row 0. The guid decides where in
    // this range they begin, which gives a person the same generals every time.
    int choice = generals.size() / 3, first = (generals.size() - choice) * std::max(0, 60 - person.level) / 60;
    auto pick = [&](int nth) { return int(generals[first + int((person.guid + nth) % choice)].id()); };
    std::vector<int> ids;
    for (int column = 0; column < map->battlepos_size(); ++column)
        ids.push_back(pick(column));

    auto side = sideOf(world, int(map->id()), ids, person.power);
    side.guid = person.guid;
    side.callsGod = ids.size() == kFullFormation;
    if (person.level >= kLevelWithPet)
        bring(side, petOf(world, person, 1 + int(person.guid % kPets)));
    // One assist for every 20 levels: level 45 gives two. The picks go on after those of the
    // fighters, so with five columns they are numbers 5 and 6. Assists come after the scaling and
    // don't change the side's power.
    for (int column = 0; column < std::min(person.level / 20, int(ids.size())); ++column)
        giveAssist(world, side.waves[0].fighters[column], pick(int(ids.size()) + column));
    return side;
}

Side sideOfStage(World& world, int id)
{
    constexpr double kVanguard = 0.7; // how strong the earlier waves are, compared with the last one
    auto& table = world.table<stage::stagelist>();
    auto& row = rowWithId(table.stages(), id, "stage");
    // A battle has no id of its own here; the id of its first fight identifies it.
    auto* battle =
        firstWhere(table.battles(), [&](auto& it) { return int(it.fights(0).id()) == row.stage_battle_id(); });
    if (!battle)
        throw std::runtime_error("There is no battle on stage " + std::to_string(id));
    Side side;
    for (auto& fight : battle->fights()) {
        auto& wave = side.waves.emplace_back(Wave { fight.array_id() });
        // Entries with a negative position don't take part.
        for (auto& npc : fight.npcs())
            if (npc.npc_pos() >= 0)
                wave.fighters.emplace_back(fighterOf(world, npc.npc_id())).place = npc.npc_pos();
        bool last = int(side.waves.size()) == battle->fights_size();
        // For an ability of 10000, the last wave gets a power of about 10000 and each earlier one
        // about 7000. A wave without fighters has power 0, but this is a floating-point division
        // and there is nothing to scale.
        scaleWave(wave, (last ? 1 : kVanguard) * row.npc_fight_ability() / powerOf(wave));
    }
    return side;
}

}
