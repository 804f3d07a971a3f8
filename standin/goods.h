#pragma once

#include <vector>

namespace standin {

// All that a price or a reward can consist of.
enum class Kind {
    // Plain values of the player, without an id
    Experience, // enough of it raises the player's level
    Silver,
    Gold,
    Crystal,
    Energy,
    Spirit,
    YuanQi,
    Prestige,
    // Things, each with an id from a table. Each kind belongs to a feature, which registers functions to count the
    // player's things and to change their number (Rules::keep).
    Item,
    Equipment,
    General,
    Soul,
    Skill,
    SkillFragment,
    Pet,
    PetSoul,
    Present, // a gift for a general
};

struct Amount {
    Kind kind;
    int count = 1;
    int id = 0;
};

// A price or a reward: { { Kind::Gold, 50 }, { Kind::Item, 3, 4000001 } }
using Goods = std::vector<Amount>;

}
