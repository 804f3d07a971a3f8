#pragma once

#include "network/protocol/PlayerSummaryMessages.h"

#include <string>

namespace standin {

class Player;
class World;
struct Person;

// What the client is told about a simulated player
CProto::stFriendDataProto describePerson(World& world, const Person& who); // includes the person's fighting generals
CProto::stBasicLeagueProto leagueOf(Player& player, uint64_t guid); // the league of the person with this guid

// Removes the name or guid at the beginning of a test command, and returns the simulated player whom it means. Throws
// std::runtime_error if there is none.
const Person& takePerson(std::string& order);
// Expands the escapes in a test command's text: "\xFF" is a byte, and "{200*ab}" is "ab" 200 times.
std::string spelledOut(std::string text);

}
