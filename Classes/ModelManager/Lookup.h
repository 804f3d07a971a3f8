#pragma once

#include <iterator>

// Finding records in tables and lists. All of them give null when there's nothing.

// The first one that fits.
//
//     auto* title = firstWhere(m_table->titles(), [id](auto& row) { return row.id() == id; });
template <class List, class Fits>
auto firstWhere(List& list, Fits fits) -> decltype(&*std::begin(list))
{
    for (auto& record : list)
        if (fits(record))
            return &record;
    return nullptr;
}

template <class List>
auto atIndex(List& list, int index) -> decltype(&*std::begin(list))
{
    return index >= 0 && index < int(std::size(list)) ? &*(std::begin(list) + index) : nullptr;
}
