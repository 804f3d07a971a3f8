#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <unordered_map>
#include <utility>

// Functions that find records in tables and lists. Unless a comment says otherwise, they return null if there's no such
// record.
//
// A `keyOf` parameter says how to get a record's key. It can be a field (&PetGrid::gridId), a table's getter
// (&item::iteminfo::id) or a function that takes the record.

// Returns the first record for which `fits` is true.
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

// Returns the number at `index`, or -1 if there's no such index. For lists of ids or positions.
template <class List>
int numberAt(const List& list, int index)
{
    auto* number = atIndex(list, index);
    return number ? *number : -1;
}

// Returns the first record with this key. The record's key is converted to the type of `key` for the comparison.
//
//     auto* title = firstWith(m_table->titles(), &title::titleinfo::id, id);
template <class List, class KeyOf, class Key>
auto firstWith(List& list, KeyOf keyOf, const Key& key) -> decltype(&*std::begin(list))
{
    return firstWhere(list, [&](auto& record) { return Key(std::invoke(keyOf, record)) == key; });
}

// Returns a map's value for a key, or 0, null or an empty text if the map lacks the key.
template <class Map>
typename Map::mapped_type valueAt(const Map& map, const typename Map::key_type& key)
{
    auto found = map.find(key);
    return found == map.end() ? typename Map::mapped_type() : found->second;
}

// Removes the first record with this key from a vector. Returns false if there was none.
template <class List, class KeyOf, class Key>
bool eraseFirstWith(List& list, KeyOf keyOf, const Key& key)
{
    auto* record = firstWith(list, keyOf, key);
    if (record)
        list.erase(list.begin() + (record - list.data()));
    return record != nullptr;
}

// Appends a record to a vector or to a table's list, and returns a reference to it there.
template <class List, class Record>
auto& appendTo(List& list, Record&& record)
{
    if constexpr (requires { list.Add(); })
        return *list.Add() = std::forward<Record>(record);
    else
        return list.emplace_back(std::forward<Record>(record));
}

// Like appendTo, but if the list has a record with the same key, replaces that one.
template <class List, class Record, class KeyOf>
auto& replaceOrAppend(List& list, Record&& record, KeyOf keyOf)
{
    if (auto* old = firstWith(list, keyOf, std::invoke(keyOf, std::as_const(record))))
        return *old = std::forward<Record>(record);
    return appendTo(list, std::forward<Record>(record));
}

// Remembers the first position of each key in a list, for repeated look-ups. The list may grow or be moved. After a
// record was removed or the list was sorted, rebuild the index.
//
//     m_byId.rebuild(m_table->items(), &item::iteminfo::id);
//     auto* item = m_byId.find(m_table->items(), id);
template <class Key = int>
class PositionIndex {
public:
    template <class List, class KeyOf>
    void rebuild(const List& list, KeyOf keyOf)
    {
        clear();
        int position = 0;
        for (auto& record : list)
            add(Key(std::invoke(keyOf, record)), position++);
    }
    // Does nothing if the key is known already.
    void add(const Key& key, int position) { m_positions.try_emplace(key, position); }
    void clear() { m_positions.clear(); }

    int positionOf(const Key& key) const // -1 if the key is unknown
    {
        auto found = m_positions.find(key);
        return found == m_positions.end() ? -1 : found->second;
    }
    template <class List>
    auto find(List& list, const Key& key) const
    {
        return atIndex(list, positionOf(key));
    }

    // Like the free function replaceOrAppend, but finds the old record by its remembered position, without a search.
    template <class List, class Record, class KeyOf>
    auto& replaceOrAppend(List& list, Record&& record, KeyOf keyOf)
    {
        Key key(std::invoke(keyOf, std::as_const(record)));
        if (auto* old = find(list, key))
            return *old = std::forward<Record>(record);
        m_positions[key] = int(std::size(list));
        return appendTo(list, std::forward<Record>(record));
    }

    // Removes the record with this key from a list that has no duplicate keys. The list's last record fills the gap.
    template <class List, class KeyOf>
    void remove(List& list, const Key& key, KeyOf keyOf)
    {
        int position = positionOf(key);
        if (position < 0)
            return;
        auto last = std::end(list) - 1;
        m_positions[Key(std::invoke(keyOf, *last))] = position;
        m_positions.erase(key);
        std::iter_swap(std::begin(list) + position, last);
        list.erase(last);
    }

private:
    std::unordered_map<Key, int> m_positions;
};
