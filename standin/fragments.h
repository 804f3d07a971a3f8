#pragma once

#include <cstdint>
#include <map>

namespace standin {

class Player;

// The pieces of skills that a player holds. The client asks for them whenever it shows them, so only a theft is pushed.
struct Fragments {
    explicit Fragments(Player& player);
    int truceLeft(Player& player) const; // seconds

    std::map<int, int> counts; // by skill * 8 + piece
    int64_t truceEnd = 0;
    int thieves = 0; // how many have come so far
};

}
