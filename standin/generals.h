#pragma once

#include "network/protocol/GeneralRecords.h"

#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>

namespace general {
class generalinfo;
}

namespace standin {

class Client;
class Player;
class World;

constexpr int kFirstGeneral = 125; // everybody has him

// A fate that the player has tied. It raises the attack beside that general, or with that piece of equipment on.
struct AddedFate {
    std::string name;
    int partner = 0;
    int attack = 0;
};
std::string describeFate(World& world, const AddedFate& fate);

// What a player has made of a general. Its attributes follow from this, the table and the formation.
struct General {
    int level = 1;
    int exp = 0; // within the level
    int practice = 0;
    int kungfuPoints = 0; // yet to be spent on training
    std::array<int, 5> kungfu {}; // what training has added
    std::optional<AddedFate> addedFate = {};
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
std::array<int, 5> luckOfPractice(Player& player, int id); // in percent, as its steps tell
const general::generalinfo& generalRow(Player& player, int id); // throws for an unknown one

int topLevelOfGenerals(Player& player);
int totalExperience(Player& player, int id, const General& general); // since level 1
// Raises his level as far as it may go; gives the levels gained.
int addExperience(Player& player, int id, General& general, int exp);

}
