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

constexpr int kFirstGeneral = 125; // every player has him

// A fate that the player has added to a general. It raises the attack beside its partner, or while the partner, a piece
// of equipment, is worn.
struct AddedFate {
    std::string name;
    int partner = 0;
    int attack = 0;
};
std::string describeFate(World& world, const AddedFate& fate);

// How far a player has developed a general. The attributes follow from this, the table and the formation.
struct General {
    int level = 1;
    int exp = 0; // within the level
    int practice = 0;
    int kungfuPoints = 0; // yet to be spent on training
    std::array<int, 5> kungfu {}; // what training has added
    std::optional<AddedFate> addedFate = {};
    int rebuiltGrowth = 0; // 0: that of the current step of practice
};

// A player's generals and souls, by id. Rules pay and give both as goods.
struct Generals {
    explicit Generals(Player& player);
    void tell(Client& client);

    std::map<int, General> own;
    std::map<int, int> souls;
    std::set<int> lost;
};

CProto::stGeneralData describeGeneral(Player& player, int id); // `id`: one of the player's generals
std::array<int, 5> luckOfPractice(Player& player, int id); // in percent, summed over the steps of practice
const general::generalinfo& generalRow(Player& player, int id); // throws for an unknown one

int topLevelOfGenerals(Player& player);
int totalExperience(Player& player, int id, const General& general); // since level 1
// Raises the level as far as allowed, and returns the levels gained.
int addExperience(Player& player, int id, General& general, int exp);

}
