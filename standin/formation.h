#pragma once

#include <array>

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

}
