#pragma once

#include <cstdint>
#include <string>

namespace standin {

class Client;
struct Person;

void sendLetter(Client& client, const Person& sender, const std::string& text); // sends a mail to the player

enum class Attack : uint8_t { Duel, Robbery, Sign }; // the protocol's values for the mailbox's battle reports

// A simulated player attacks the player. The player gets a report by mail, and can fight back from there after a
// defeat. Returns whether the player has won.
bool repelsAttack(Client& client, const Person& who, Attack kind);

}
