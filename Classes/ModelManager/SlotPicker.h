#pragma once

#include "ModelManager/Lookup.h"

#include <algorithm>
#include <utility>
#include <vector>

// Lets the player move pieces from piles of items into five slots, one piece per slot. A piece in a slot no longer
// counts as part of its pile. Slots have the type `Pile`, too: the `index` of a slot is that of the pile from which the
// piece came, and an empty slot has the `count` 0. `Pile::key()` identifies a pile even after `stock` has replaced it.
template <class Pile>
class SlotPicker {
public:
    static constexpr int kSlots = 5;

    const std::vector<Pile>& piles() const { return m_piles; }
    const std::vector<Pile>& slots() const { return m_slots; } // empty before the first call of `stock`
    int filled() const
    {
        return int(std::ranges::count_if(m_slots, [](auto& slot) { return slot.count > 0; }));
    }

    // Replaces the piles with what the player has now. A piece stays in its slot if the player still has it.
    void stock(std::vector<Pile> piles)
    {
        m_piles = std::move(piles);
        for (int index = 0; auto& pile : m_piles)
            pile.index = index++;
        m_slots.resize(kSlots);
        for (auto& slot : m_slots) {
            auto* pile = slot.count > 0 ? firstWith(m_piles, &Pile::key, slot.key()) : nullptr;
            slot = pile ? takeOne(*pile) : Pile {};
        }
    }

    // `fillFrom` and `putBack` return the pile that has changed, or null if there's no such pile or slot.
    const Pile* fillFrom(int index) // fills free slots until the pile is empty or no slot is free
    {
        auto* pile = atIndex(m_piles, index);
        for (auto& slot : m_slots)
            if (pile && slot.count == 0)
                slot = takeOne(*pile);
        return pile;
    }
    const Pile* putBack(int position)
    {
        auto* slot = atIndex(m_slots, position);
        auto* pile = slot ? atIndex(m_piles, slot->index) : nullptr;
        if (pile)
            pile->count += std::exchange(*slot, {}).count;
        return pile;
    }
    void fillFromFirst(auto visited) // fills the free slots pile by pile, and calls `visited` with each pile
    {
        for (int index = 0; index < int(m_piles.size()) && filled() < kSlots; ++index)
            visited(*fillFrom(index));
    }

    void emptySlots() { std::ranges::fill(m_slots, Pile {}); } // call `stock` afterwards, to refill the piles

private:
    static Pile takeOne(Pile& pile)
    {
        if (pile.count <= 0)
            return {};
        --pile.count;
        auto piece = pile;
        piece.count = 1;
        return piece;
    }

    std::vector<Pile> m_piles, m_slots;
};
