#pragma once

#include "standin/odds.h"

#include <cstdint>
#include <deque>

namespace standin {

class Player;

// A player's luck with cards, and when the next free ones come, by the world's clock.
struct Draws {
    static constexpr int kBeforeLegend = 9; // draws that may pass without one, of the kinds that count
    static constexpr int kGodEventLasts = 3 * 24 * 3600;

    explicit Draws(Player& player);

    std::mt19937 dice { 1 }; // "luck 7" seeds it anew
    std::deque<int> next; // "draws Juno Poppy": these generals come first
    int64_t rareFreeAt, epicFreeAt;

    // At the event of the divine generals, which tells these itself
    int64_t godFreeAt = 0;
    int godBeforeLegend = kBeforeLegend;
    int godDraws = 0;
    int64_t godEndsAt;

    int godScore() const { return 10 * godDraws; }
};

}
