#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace standin {

class Client;
class Player;

// Who stands where. The equipment and skills that they wear are kept in Bag and Skills.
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

// What a general gains from a place in the formation, by attribute: from equipment, and from the assist.
std::array<uint32_t, 5> gainsInFormation(Player& player, int general);
// Adds what every fighting general gains besides: from the formation's map, the wards, the worn title, the fighting
// pet, all generals' affection and, last, the league's beasts, which raise the sum of all that by percentages.
void strengthenFighter(Player& player, std::span<uint32_t> attributes);

}
