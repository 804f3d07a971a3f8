#pragma once

#include "standin/odds.h"

#include <cstdint>
#include <deque>

namespace standin {

class Player;

// A player's card draws: the dice, and when the next free draws are due by the world's clock.
struct Draws {
    // Draws without a legend until one is certain; only epic and divine draws count.
    static constexpr int kBeforeLegend = 9;
    static constexpr int kGodEventLasts = 3 * 24 * 3600;

    explicit Draws(Player& player);

    std::mt19937 dice { 1 }; // reseeded by the order "luck 7"
    std::deque<int> next; // generals to be drawn first; set by the order "draws Juno Poppy"
    int64_t rareFreeAt, epicFreeAt;

    // For the event of the divine generals, whose own messages carry these values
    int64_t godFreeAt = 0;
    int godBeforeLegend = kBeforeLegend;
    int godDraws = 0;
    int64_t godEndsAt;

    int godScore() const { return 10 * godDraws; }
};

}
