#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <string>

namespace standin {

class Player;
class World;
struct Person;

// How the client sees simulated players
CProto::stFriendDataProto describePerson(World& world, const Person& who); // with the generals who fight for them
CProto::stBasicLeagueProto leagueOf(Player& player, uint64_t guid); // may be the player's own league

// Removes the name or guid at the beginning of a test order, and returns the simulated player whom it means. Throws
// std::runtime_error if there is none.
const Person& takePerson(std::string& order);
// Expands the escapes in a test order's text: "\xFF" is a byte, and "{200*ab}" is "ab" 200 times.
std::string spelledOut(std::string text);

}
