#pragma once

#include "network/protocol/SkillMessages.h"

#include <map>
#include <string>
#include <vector>

namespace standin {

class Client;
class Player;
class World;

// A skill of the table at a level, with what the server sends about this level and the next. No general wears it.
CProto::stSkill skillAt(World& world, int id, int level);

// The skill that a general is born with. What it was fed raises it above `level`.
CProto::stSkillEx bornSkill(Player& player, int general, int id, int level);

// Feeding a skill, be it a general's or a pet's.
struct Lesson {
    struct Material {
        bool isItem;
        int index; // in the bag, or among the skills
    };
    std::string skillName;
    int grade;
    bool ofPet;
    int exp; // in total, so far
    int highestLevel; // that is open to the player
    int ownIndex = -1; // a skill isn't fed to itself
    int level = 0, gainedLevels = 0, gainedExp = 0; // results of the lesson

    // Takes the materials, and one silver for each point of experience that they give. False: the request was refused.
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

// The skills in the player's bag.
struct Skills {
    explicit Skills(Player& player);
    void tell(Client& client);

    void add(CProto::stSkill skill); // at the first free index; waits while there is none
    int wornIn(int column) const; // the index; -1: none
    bool hasSpare() const; // a skill that no general wears
    bool isFull() const;

    std::map<int, CProto::stSkill> byIndex; // removed ones stay, with the id -1, until their index is needed
    std::vector<CProto::stSkill> waiting; // for room in the bag
    size_t toldWaiting = 0;
    std::map<int, int> fedToBornSkills; // experience, by general
};

}
