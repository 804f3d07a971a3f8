#pragma once

#include "Model/inventory.pb.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace CProto {
struct stContainerGridData;
}

// One half of the bag: either the items or the equipment. Each entry fills one place ("grid") of the bag. Entries are
// in the order in which they arrived. They can be looked up by grid id, and counted by item id.
class BagGrids {
public:
    using Entry = inventory::inventoryitem;
    using Entries = std::vector<const Entry*>;

    int size() const { return int(m_entries.size()); }
    const Entry* at(int position) const;
    const Entry* find(int gridId) const;
    int total(int id) const; // the number of pieces in all stacks of this item

    Entries where(auto fits) const
    {
        Entries found;
        for (auto& entry : m_entries)
            if (fits(*entry))
                found.push_back(entry.get());
        return found;
    }
    Entries all() const
    {
        return where([](auto&) { return true; });
    }

    Entry& put(const CProto::stContainerGridData& grid); // an entry that's already in the list keeps its position
    void remove(int gridId);

private:
    std::vector<std::unique_ptr<Entry>> m_entries;
    std::unordered_map<int, Entry*> m_byGrid;
    std::unordered_map<uint32_t, int64_t> m_totals;
};

inline bool isWorn(const inventory::inventoryitem& piece)
{
    return piece.onoffdata().ison() != 0;
}
