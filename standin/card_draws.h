#pragma once

#include "standin/odds.h"

#include <cstdint>
#include <deque>

namespace standin {

class Player;

// The state of a player's card draws: the random numbers, and the times of the next free draws by the simulated clock.
struct Draws {
    // If this many draws in a row bring no legendary general, the next draw is certain to bring one. Epic draws and
    // divine draws are counted separately, and other draws aren't counted.
    static constexpr int kBeforeLegend = 9;
    static constexpr int kGodEventLasts = 3 * 24 * 3600;

    explicit Draws(Player& player);

    std::mt19937 dice { 1 }; // tests reseed it with the order "luck 7"
    std::deque<int> next; // generals that will be drawn next; tests set them with the order "draws Juno Poppy"
    int64_t rareFreeAt, epicFreeAt;

    // The state of the divine generals event. The client gets these values in messages that only this event uses.
    int64_t godFreeAt = 0;
    int godBeforeLegend = kBeforeLegend;
    int godDraws = 0;
    int64_t godEndsAt;

    int godScore() const { return 10 * godDraws; }
};

}
