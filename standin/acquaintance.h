#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <string>

namespace standin {

class Player;
class World;
struct Person;

// The cast as the player meets them.
CProto::stFriendDataProto describePerson(World& world, const Person& who); // with the generals who fight for him
CProto::stBasicLeagueProto leagueOf(Player& player, uint64_t guid); // it may be the player's own

// For orders. Somebody of the cast by the name or number that the order begins with, which is taken away.
// Throws std::runtime_error.
const Person& takePerson(std::string& order);
// The text that an order means, in which "\xFF" is a byte and "{200*ab}" is "ab" so many times.
std::string spelledOut(std::string text);

}
