#pragma once

namespace generalAdmire {
class generalAdmirelist;
}

// The player's bonus level, which depends on the affection of all generals together. A level is reached once the total
// is above the level's threshold. At the top level, there's no next bonus.
struct _TotalAdmireAdd {
    struct Bonus {
        int attack = 0, energy = 0; // only for display, because the server applies them
        int chats = 0, dates = 0; // additional chats and dates per day
        bool operator==(const Bonus&) const = default;
    };

    int total = 0;
    int level = 0; // the number of levels reached
    int lower = 0, upper = 0; // the thresholds of the current level and of the next one
    Bonus gained; // the bonuses of all reached levels together
    Bonus next; // what the next level adds; -1 for a bonus that doesn't rise any more

    bool isAtTheTop() const { return next.attack < 1 && next.energy < 1 && next.chats < 0 && next.dates < 0; }
    static _TotalAdmireAdd of(int total, const generalAdmire::generalAdmirelist& table);
    // 0 at `lower`, 1 at `upper`; can be above 1 at the top level.
    float progress() const;
};
