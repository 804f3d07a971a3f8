#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace standin {

class Client;
class Player;

// A player's formation: which general stands where. Bag and Skills know the equipment and the skills worn there.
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

// Returns what a general gains from equipment and from the assist at their place in the formation, by attribute.
std::array<uint32_t, 5> gainsInFormation(Player& player, int general);
// Adds the bonuses that every fighting general gets: from the formation's map, the wards, the worn title, the fighting
// pet and all generals' affection. The league's beasts come last, because they raise the sum by percentages.
void strengthenFighter(Player& player, std::span<uint32_t> attributes);

}
