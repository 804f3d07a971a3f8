#pragma once

// Finding records in tables and lists. All of them give null when there's nothing.

// The first one that fits.
//
//     auto* title = firstWhere(m_table->titles(), [id](auto& row) { return row.id() == id; });
template <class List, class Fits>
auto firstWhere(List& list, Fits fits) -> decltype(&*list.begin())
{
    for (auto& record : list)
        if (fits(record))
            return &record;
    return nullptr;
}

template <class List>
auto atIndex(List& list, int index) -> decltype(&*list.begin())
{
    return index >= 0 && index < int(list.size()) ? &*(list.begin() + index) : nullptr;
}
