#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace standin {

class Client;
class Player;

// A player's formation: which general stands where. The equipment and skills that the generals wear there are stored in
// Bag and Skills.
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

// Returns how much a general's place in the formation adds to each attribute, through the equipment worn there and
// through the assist.
std::array<uint32_t, 5> gainsInFormation(Player& player, int general);
// Adds the bonuses that every fighting general gets: from the formation's layout, the wards, the worn title, the
// fighting pet and all generals' affection. The bonuses of the league's beasts are percentages of the sum, so they are
// added last.
void strengthenFighter(Player& player, std::span<uint32_t> attributes);

}
