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

constexpr int kFirstGeneral = 125; // the id of the general whom every player has from the start

// An additional fate that the player has given a general. It raises the general's attack, but only together with
// `partner`: another general in the formation, or a piece of equipment that the general wears.
struct AddedFate {
    std::string name;
    int partner = 0;
    int attack = 0;
};
std::string describeFate(World& world, const AddedFate& fate);

// How far a player has developed a general. The general's attributes follow from this, the table and the formation.
struct General {
    int level = 1;
    int exp = 0; // the experience gained since the last level-up
    int practice = 0;
    int kungfuPoints = 0; // points left to spend on training
    std::array<int, 5> kungfu {}; // what training has added to each attribute
    std::optional<AddedFate> addedFate = {};
    int rebuiltGrowth = 0; // the growth that a paid rebuild has brought; 0: no rebuild since the last practice
};

// A player's generals, and the souls that summon or improve generals, by the general's id. Use Player::pay and give to
// change them.
struct Generals {
    explicit Generals(Player& player);
    void tell(Client& client);

    std::map<int, General> own;
    std::map<int, int> souls;
    std::set<int> lost;
};

CProto::stGeneralData describeGeneral(Player& player, int id); // `id` must be one of the player's generals
std::array<int, 5> luckOfPractice(Player& player, int id); // the chances for Fighter::luck, in percent
const general::generalinfo& generalRow(Player& player, int id); // throws if the id is unknown

int topLevelOfGenerals(Player& player);
int totalExperience(Player& player, int id, const General& general); // the experience since level 1
// Raises the level as far as allowed, and returns how many levels were gained.
int addExperience(Player& player, int id, General& general, int exp);

}
