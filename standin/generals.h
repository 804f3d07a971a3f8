#pragma once

#include "network/protocol/GeneralRecords.h"

#include <array>
#include <map>
#include <set>
#include <vector>

namespace general {
class generalinfo;
}

namespace standin {

class Client;
class Player;

constexpr int kFirstGeneral = 125; // everybody has him

// What a player has made of a general. Its attributes follow from this, the table and the formation.
struct General {
    int level = 1;
    int exp = 0; // within the level
    int practice = 0;
    int kungfuPoints = 0; // yet to be spent on training
    std::array<int, 5> kungfu {}; // what training has added
    std::vector<CProto::stGeneralFateAddition> addedFates = {};
    int rebuiltGrowth = 0; // 0: that of his step of practice
};

// A player's generals and souls, by id. Rules pay and give both as goods.
struct Generals {
    explicit Generals(Player& player);
    void tell(Client& client);

    std::map<int, General> own;
    std::map<int, int> souls;
    std::set<int> lost;
};

CProto::stGeneralData describeGeneral(Player& player, int id); // one of the player's own
const general::generalinfo& generalRow(Player& player, int id); // throws for an unknown one

int topLevelOfGenerals(Player& player);
int totalExperience(Player& player, int id, const General& general); // since level 1
// Raises his level as far as it may go; gives the levels gained.
int addExperience(Player& player, int id, General& general, int exp);

}
