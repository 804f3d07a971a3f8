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
    int id = 0; // a general's; from 10000 on an enemy's
    int place = 0; // row * 5 + column in the formation; row 0 faces the other side
    int element = 1;
    std::array<int, kBaseAttributes> attributes {};
    int blow = 901; // the id of the plain blow
    std::vector<int> skills = {};
    int learnt = 0; // an extra skill, used on top of the usual action; 0: none
    std::map<int, int> strengths = {}; // of skills, in percent, as their texts say; others have the table's
    std::array<int, 5> luck {}; // what practice adds to the odds of critical hits, parries, ripostes, dodges and hits
    int assist = -1, assistSkill = -1; // a general who steps in when the rescue gauge is full
    int health = 100; // at the start, in percent: a boss may bear the wounds of earlier fights
    struct {
        int armour = 0, temper = 0, swerve = 0, breath = 0;
    } lent = {}; // in percent: damage that it's spared, extra damage, extra dodging, and how much of each wound heals
};

struct Wave {
    int map = 0;
    std::vector<Fighter> fighters = {};
    std::vector<Fighter> reserves = {}; // take the places of those who fall
};

// One party of a fight.
struct Side {
    uint64_t guid = 0; // 0: no player
    std::vector<Wave> waves = {}; // one after the other; only the second side can have several
    int pet = 0;
    int petStrength = 15; // in percent, as its skill's text says
    bool callsGod = false; // when its rage is full

    int power() const; // of its strongest wave
    Side& scale(double factor); // multiplies all attributes
    Side& scaleTo(int wanted) { return scale(double(wanted) / power()); }
};

// All of these throw std::runtime_error for an id that the tables lack.
Side sideOf(Player& player, bool atHome = false); // the current formation; at home with the guarding pet
Side sideOf(World& world, const Person& person); // always the same generals, as strong as the rankings say
Side sideOfStage(World& world, int stage);
Side sideOf(World& world, int map, const std::vector<int>& ids, int power); // generals or enemies, by column

Fighter fighterOf(World& world, int id); // at level 1
void giveAssist(World& world, Fighter& fighter, int general);

}
