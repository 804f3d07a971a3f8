#pragma once

#include "network/protocol/ScenarioMessages.h"

namespace standin {

class Client;
class Player;

enum Place : uint8_t { kKettle, kGuildHall, kBridgeEnd, kKiteHill, kOldWood };

// An advanced player (see Player::isAdvanced) starts with a date already planned, with this general and at this place.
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
