#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace standin {

class Client;
class Player;

// Who stands where. What they wear is known to the bag and to the skills.
struct Formation {
    explicit Formation(Player& player);
    void tell(Client& client);

    static constexpr int kLocked = -2;
    static constexpr int kWornSlots = 4;
    struct Column {
        int general = -1, assist = kLocked;
    };
    std::array<Column, 5> columns;
    int map = 0;
};

// What a general has from his place, by attribute: what he wears, and what his assist lends him.
std::array<uint32_t, 5> gainsInFormation(Player& player, int general);
// What everybody who fights has besides: from the formation's map, the wards, the title that is worn, the pet beside
// them, all generals' affection and the league's beasts, which add to all the rest.
void strengthenFighter(Player& player, std::span<uint32_t> attributes);

}
