#pragma once
#include "proto_string.h"
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <utility>

namespace CProto {

// At most N items, stored inside the record itself. `Count` is the count's type on the wire. Items that don't fit are
// dropped. Slots beyond the count can be read: they are zero until first used.
template <class T, size_t N, class Count = uint8_t>
class Array {
public:
    static constexpr size_t capacity = std::min<size_t>(N, std::numeric_limits<Count>::max());

    Array() = default;
    Array(std::initializer_list<T> items) { assign(items.begin(), items.size()); }
    Array(const TextLike auto& text) requires std::same_as<T, char>
    {
        const std::string_view bytes = text;
        assign(bytes.data(), bytes.size());
    }

    // Returns false if there were more items than the capacity allows, and some were dropped.
    bool assign(const T* items, size_t count)
    {
        setsize(count);
        std::copy_n(items, m_size, m_items);
        return count <= capacity;
    }

    bool push_back(T item)
    {
        if (m_size == capacity)
            return false;
        m_items[m_size++] = std::move(item);
        return true;
    }

    int size() const { return static_cast<int>(m_size); }
    bool empty() const { return m_size == 0; }
    void setsize(size_t size) { m_size = static_cast<Count>(std::min(size, capacity)); }
    void clear() { m_size = 0; }
    T& operator[](int index) { return m_items[index]; }
    const T& operator[](int index) const { return m_items[index]; }
    T* data() { return m_items; }
    const T* data() const { return m_items; }
    T* begin() { return m_items; }
    T* end() { return m_items + m_size; }
    const T* begin() const { return m_items; }
    const T* end() const { return m_items + m_size; }

    operator std::string_view() const requires std::same_as<T, char> { return { m_items, m_size }; }

private:
    Count m_size = 0;
    T m_items[N] {};
};

template <size_t N, class Count = uint8_t>
using Text = Array<char, N, Count>;

// Flag number `index` of a set of flag bytes; flag 0 is the lowest bit of the first byte. Flags beyond the bytes are
// clear.
inline bool bit(const auto& bytes, int index)
{
    return index >= 0 && index / 8 < bytes.size() && (bytes[index / 8] >> index % 8 & 1);
}

}
