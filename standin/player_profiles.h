#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <string>

namespace standin {

class Player;
class World;
struct Person;

// How members of the cast appear to the player
CProto::stFriendDataProto describePerson(World& world, const Person& who); // with their fighting generals
CProto::stBasicLeagueProto leagueOf(Player& player, uint64_t guid); // may be the player's own league

// For orders: removes the name or number that the order begins with, and returns the member of the cast whom it names.
// Throws std::runtime_error if there is none.
const Person& takePerson(std::string& order);
// Expands the escapes in an order's text: "\xFF" is a byte, and "{200*ab}" is "ab" 200 times.
std::string spelledOut(std::string text);

}
