#pragma once

#include <cstdint>
#include <map>

namespace standin {

class Player;

// The fragments of skills that a player owns. The client requests them whenever it shows them, so the server pushes
// them only after a theft.
struct Fragments {
    explicit Fragments(Player& player);
    int truceLeft(Player& player) const; // the seconds left in which nobody can rob the player

    std::map<int, int> counts; // how many the player has of each fragment; the key is skill id * 8 + fragment's index
    int64_t truceEnd = 0;
    int thieves = 0; // how many other players have tried to steal a fragment
};

}
