#pragma once

#include <cstdint>
#include <string>

namespace standin {

class Client;
struct Person;

void sendLetter(Client& client, const Person& sender, const std::string& text); // to the player

enum class Attack : uint8_t { Duel, Robbery, Sign }; // numbered as in the mailbox's battle reports

// Another player attacks the player, who gets a report by mail, and can fight back from there after a defeat. False:
// the player has lost.
bool repelsAttack(Client& client, const Person& who, Attack kind);

}
