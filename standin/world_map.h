#pragma once

#include "network/protocol/ScenarioMessages.h"

namespace standin {

class Client;
class Player;

enum Place : uint8_t { kKettle, kGuildHall, kBridgeEnd, kKiteHill, kOldWood };

// The date that an old hand has agreed on, but not been to yet.
inline constexpr int16_t kSweetheart = 95;
inline constexpr Place kFirstDatePlace = kKiteHill;

// The places of the world map that are open to a player, and what waits at each.
struct Places {
    explicit Places(Player& player);
    void tell(Client& client);

    CProto::stScenarioData* find(int place); // null: it's closed
    void addDate(int place, int general, int hours);
    void endDates();

    Player& player;
    CProto::List<CProto::stScenarioData> open;
};

}
