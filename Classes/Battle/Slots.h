#pragma once

#include <utility>

// Where combatants stand: slots 0 to 14 are the viewer's side, 15 to 29 the other. A record counts from its own first
// side, so a viewer on the second side sees it mirrored.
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
constexpr int mirroredSlot(int slot) // an invalid slot is returned unchanged
{
    return !isSlot(slot) ? slot : isEnemySlot(slot) ? slot - kSlotsPerSide : slot + kSlotsPerSide;
}

// A value for each side: formation maps, elements, rage, scores.
struct Sides {
    int own = 0;
    int enemy = 0;

    static Sides of(const auto& list, int missing = 0) // of a record, whose lists may be short
    {
        return { list.size() > 0 ? int(list[0]) : missing, list.size() > 1 ? int(list[1]) : missing };
    }
    void mirror() { std::swap(own, enemy); }
};

// A combatant that enters the field.
struct BattleGeneralInfo {
    int slot = 0;
    float health = 0; // percent
    int id = 0; // a general, from 10000 on an NPC
    int assist = -1; // the general who steps in for it
};
