#pragma once

namespace generalAdmire {
class generalAdmirelist;
}

// What the affection of all generals together is worth to the player. A level is passed once the total is above its
// sum. When all are passed, the record stays on the last level and has no next bonus.
struct _TotalAdmireAdd {
    struct Bonus {
        int attack = 0, energy = 0; // only shown; the server applies them
        int chats = 0, dates = 0; // additional ones each day
        bool operator==(const Bonus&) const = default;
    };

    int total = 0;
    int level = 0; // how many levels are passed
    int lower = 0, upper = 0; // the sums of the last passed level and of the next one
    Bonus gained; // the bonuses of all passed levels together
    Bonus next; // the next level's; -1: neither it nor a later level has this bonus

    bool isAtTheTop() const { return next.attack < 1 && next.energy < 1 && next.chats < 0 && next.dates < 0; }
    static _TotalAdmireAdd of(int total, const generalAdmire::generalAdmirelist& table);
    float progress() const; // from `lower` (0) to `upper` (1), and beyond at the last level; unused
};
