#pragma once

#include <vector>

namespace standin {

// What a player can have more or less of.
enum class Kind {
    // Among the player's values, without an id
    Experience, // enough of it raises the level
    Silver,
    Gold,
    Crystal,
    Energy,
    Spirit,
    YuanQi,
    Prestige,
    // Kept by features, by the ids of their tables
    Item,
    Equipment,
    General,
    Soul,
    Skill,
    SkillFragment,
    Pet,
    PetSoul,
    Present, // for a general
};

struct Amount {
    Kind kind;
    int count = 1;
    int id = 0;
};

// A price or a reward: { { Kind::Gold, 50 }, { Kind::Item, 3, 4000001 } }
using Goods = std::vector<Amount>;

}
