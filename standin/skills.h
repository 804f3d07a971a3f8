#pragma once

#include "network/protocol/SkillMessages.h"

#include <map>
#include <string>
#include <vector>

namespace standin {

class Client;
class Player;
class World;

// Returns a skill that no general wears. The record contains the skill's values at the given level and at the next one.
CProto::stSkill skillAt(World& world, int id, int level);

// Returns the skill that a general is born with. `level` is the level that the skill has through the general's
// practice. Feeding can have raised the skill further.
CProto::stSkillEx bornSkill(Player& player, int general, int id, int level);

// Raises a skill of a general or a pet by feeding it items or other skills.
struct Lesson {
    struct Material {
        bool isItem;
        int index; // the number of the item's slot in the bag, or the index of the skill
    };
    std::string skillName;
    int grade;
    bool ofPet;
    int exp; // the skill's total experience so far
    int highestLevel; // the highest level to which the player can raise the skill at the moment
    int ownIndex = -1; // the index of the skill that is raised, which can't be fed to itself
    int level = 0, gainedLevels = 0, gainedExp = 0; // results of the lesson

    // Takes the materials, and one silver for each point of experience gained. If that isn't possible, refuses the
    // request and returns false.
    template <class Costs>
    bool learn(Client& client, const Costs& costs)
    {
        std::vector<Material> materials;
        for (auto [kind, index] : costs)
            materials.push_back({ kind == 1, int(index) });
        return learnFrom(client, materials);
    }
    bool learnFrom(Client& client, const std::vector<Material>& materials);
    void announce(Client& client) const; // replies, and shows the result in a tip
};

// The skills that a player owns.
struct Skills {
    explicit Skills(Player& player);
    void tell(Client& client);

    void add(CProto::stSkill skill); // uses the first free index; if none is free, the skill goes into `waiting`
    int wornIn(int column) const; // the index of the skill that the general in this column wears; -1: none
    bool hasSpare() const; // whether there is a skill that no general wears
    bool isFull() const;

    std::map<int, CProto::stSkill> byIndex; // a removed skill stays with the id -1 until its index is needed again
    std::vector<CProto::stSkill> waiting; // skills that wait for room in the bag
    size_t toldWaiting = 0;
    std::map<int, int> fedToBornSkills; // experience fed to each general's own skill, by the general's id
};

}
