#pragma once

#include "network/protocol/SkillMessages.h"

#include <map>

namespace standin {

class Client;
class Player;
class World;

// A skill of the table at a level, with what the server tells of this level and the next. Nobody wears it.
CProto::stSkill skillAt(World& world, int id, int level);

// The skills in the player's bag.
struct Skills {
    explicit Skills(Player& player);
    void tell(Client& client);

    void add(CProto::stSkill skill); // at the first free index; lost when there's none
    int wornIn(int column) const; // the index; -1: none

    std::map<int, CProto::stSkill> byIndex; // one that's gone stays, with the id -1, until its index is needed
};

}
