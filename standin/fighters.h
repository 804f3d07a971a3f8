#pragma once

#include "ModelManager/Power.h"

#include <cstdint>
#include <map>
#include <vector>

namespace standin {

class Player;
class World;
struct Person;

struct Fighter {
    int id = 0; // the id of a general, or of an enemy; enemies have ids from 10000 on
    int place = 0; // row * 5 + column in the formation; row 0 is nearest to the other side
    int element = 1;
    std::array<int, kBaseAttributes> attributes {};
    int blow = 901; // the id of the plain blow
    std::vector<int> skills = {};
    int learnt = 0; // a learned skill, cast in addition to the usual action; 0: none
    // Skills' strengths in percent, by id; a skill that isn't listed has the table's strength.
    std::map<int, int> strengths = {};
    // What practice adds to the chances of critical hits, parries, ripostes, dodges and hits.
    std::array<int, 5> luck {};
    int assist = -1, assistSkill = -1; // the general who helps when the rescue gauge is full, and that general's skill
    int health = 100; // the health at the start, in percent; below 100 for a boss who was hurt in earlier fights
    struct {
        // Temporary effects in percent. `armour` and `breath` reduce the damage that the fighter takes, `temper` raises
        // the damage that the fighter deals, and `swerve` raises the chance of dodging.
        int armour = 0, temper = 0, swerve = 0, breath = 0;
    } temporaryEffects = {};
};

struct Wave {
    int map = 0;
    std::vector<Fighter> fighters = {};
    std::vector<Fighter> reserves = {}; // replace fighters who fall
};

// One side of a fight.
struct Side {
    uint64_t guid = 0; // the guid of the side's player; 0: the side belongs to no player
    std::vector<Wave> waves = {}; // fought one after the other; only the second side can have several
    int pet = 0;
    int petStrength = 15; // the strength of the pet's effects, in percent, as the pet's skill describes it
    bool callsGod = false; // whether the side calls a god when its rage is full

    int power() const; // the power of the strongest wave
    Side& scale(double factor); // multiplies all attributes
    Side& scaleTo(int wanted) { return scale(double(wanted) / power()); }
};

// These functions throw std::runtime_error for an id that isn't in the tables.

// Returns the player's current formation. `atHome`: the player is attacked, so the guarding pet fights.
Side sideOf(Player& player, bool atHome = false);
// A simulated player's side: always the same generals, as strong as the rankings say.
Side sideOf(World& world, const Person& person);
Side sideOfStage(World& world, int stage);
Side sideOf(World& world, int map, const std::vector<int>& ids, int power); // `ids` are generals or enemies, by column

Fighter fighterOf(World& world, int id); // a general or an enemy at level 1
void giveAssist(World& world, Fighter& fighter, int general);

}
