#pragma once

#include "Model/inventory.pb.h"

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

namespace CProto {
struct stContainerGridData;
}

// One half of the bag: its entries in the order in which they came, found by grid and counted by id.
class BagGrids {
public:
    using Entry = inventory::inventoryitem;
    using Entries = std::vector<const Entry*>;

    int size() const { return int(m_entries.size()); }
    const Entry* at(int position) const;
    const Entry* find(int gridId) const;
    int total(int id) const; // pieces in all stacks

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

    Entry& put(const CProto::stContainerGridData& grid); // a known grid keeps its place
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
