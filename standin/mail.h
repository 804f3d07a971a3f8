#pragma once

#include <cstdint>
#include <string>

namespace standin {

class Client;
struct Person;

void sendLetter(Client& client, const Person& sender, const std::string& text); // to the player

enum class Attack : uint8_t { Duel, Robbery, Sign }; // as the reports in the mailbox number them

// Somebody comes for the player, who reads of it in his mail, and may hit back if he has lost. False: he has.
bool holdsOff(Client& client, const Person& who, Attack kind);

}
