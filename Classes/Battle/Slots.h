#pragma once

#include <utility>

// Combatants stand in slots: 0 to 14 are the viewer's side, 15 to 29 the enemy's. In a record, 0 to 14 are the record's
// first side. So if the viewer is on the second side, all slots are mirrored.
inline constexpr int kSlotsPerSide = 15;
inline constexpr int kSlots = 2 * kSlotsPerSide;

constexpr bool isSlot(int slot)
{
    return slot >= 0 && slot < kSlots;
}
constexpr bool isEnemySlot(int slot)
{
    return slot >= kSlotsPerSide;
}
constexpr int mirroredSlot(int slot) // returns an invalid slot unchanged
{
    return !isSlot(slot) ? slot : isEnemySlot(slot) ? slot - kSlotsPerSide : slot + kSlotsPerSide;
}

// Two numbers, one for each side, such as the rage or the score of both sides.
struct Sides {
    int own = 0;
    int enemy = 0;

    // Takes both numbers from a list in the battle's record. Numbers that the list lacks are set to `missing`.
    static Sides of(const auto& list, int missing = 0)
    {
        return { list.size() > 0 ? int(list[0]) : missing, list.size() > 1 ? int(list[1]) : missing };
    }
    void mirror() { std::swap(own, enemy); }
};

// A combatant that enters the field.
struct BattleGeneralInfo {
    int slot = 0;
    float health = 0; // in percent
    int id = 0; // a general's id or, from 10000 on, an NPC's
    int assist = -1; // id of the general who can be called to assist; -1: none
};
