#pragma once

#include "network/protocol/ScenarioMessages.h"

namespace standin {

class Client;
class Player;

enum Place : uint8_t { kKettle, kGuildHall, kBridgeEnd, kKiteHill, kOldWood };

// The general with whom an advanced account has agreed on a date, and the place. The date is still to come.
inline constexpr int16_t kSweetheart = 95;
inline constexpr Place kFirstDatePlace = kKiteHill;

// The places of the world map that are open to a player, with what the player can find there.
struct Places {
    explicit Places(Player& player);
    void tell(Client& client);

    CProto::stScenarioData* find(int place); // null: the place isn't open yet
    void addDate(int place, int general, int hours);
    void endDates();

    Player& player;
    CProto::List<CProto::stScenarioData> open;
};

}
