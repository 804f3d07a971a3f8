#pragma once
#include "proto_string.h"
#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <limits>
#include <memory>
#include <new>
#include <utility>

namespace CProto {

// The protocol's growable array. Slots between size and capacity keep their contents, so that a list which is emptied
// and filled again allocates nothing. When memory runs out, nothing is thrown: the size stays as it was.
template <class T>
class proto_vector {
public:
    proto_vector() = default;
    proto_vector(std::initializer_list<T> items)
    {
        if (setsize(static_cast<int>(items.size())); m_size)
            std::copy(items.begin(), items.end(), begin());
    }
    proto_vector(const TextLike auto& text) requires std::same_as<T, char>
    {
        const std::string_view bytes = text;
        if (setsize(static_cast<int>(bytes.size())); m_size)
            std::copy(bytes.begin(), bytes.end(), begin());
    }
    proto_vector(const proto_vector& other) { *this = other; }
    proto_vector(proto_vector&& other) noexcept { *this = std::move(other); }

    proto_vector& operator=(const proto_vector& other)
    {
        if (this == &other || (m_capacity < other.m_size && !resize(other.m_size)))
            return *this;
        std::copy(other.begin(), other.end(), begin());
        m_size = other.m_size;
        return *this;
    }

    proto_vector& operator=(proto_vector&& other) noexcept
    {
        std::swap(m_items, other.m_items);
        std::swap(m_size, other.m_size);
        std::swap(m_capacity, other.m_capacity);
        return *this;
    }

    int size() const { return m_size; }
    bool empty() const { return m_size == 0; }
    T& operator[](int index) { return m_items[index]; }
    const T& operator[](int index) const { return m_items[index]; }
    T* data() { return m_items.get(); }
    const T* data() const { return m_items.get(); }
    T* begin() { return data(); }
    T* end() { return data() + m_size; }
    const T* begin() const { return data(); }
    const T* end() const { return data() + m_size; }

    operator std::string_view() const requires std::same_as<T, char> { return { data(), static_cast<size_t>(m_size) }; }

    // Takes the item by value, because it may be in this array, whose memory is freed when the array grows.
    void push_back(T item)
    {
        if (m_size < m_capacity || resize(-1))
            m_items[m_size++] = std::move(item);
    }

    void clear() { m_size = 0; }

    void setsize(int size)
    {
        if (size <= m_capacity || resize(size))
            m_size = size;
    }

    // Sets the capacity, not the size. -1 doubles the capacity. If the new capacity would be below 1, it becomes 8.
    bool resize(int capacity)
    {
        if (capacity == -1)
            capacity = m_capacity * 2;
        if (capacity < 1)
            capacity = 8;
        std::unique_ptr<T[]> items(new (std::nothrow) T[capacity]());
        if (!items)
            return false;
        m_size = std::min(m_size, capacity);
        std::move(begin(), end(), items.get());
        m_items = std::move(items);
        m_capacity = capacity;
        return true;
    }

private:
    std::unique_ptr<T[]> m_items;
    int m_size = 0;
    int m_capacity = 0;
};

// A proto_vector whose count has the type Count on the wire. Decoding fails if there are more than N items.
template <class T, class Count = uint8_t, size_t N = std::numeric_limits<Count>::max()>
class List : public proto_vector<T> {
public:
    using proto_vector<T>::proto_vector;
    List() = default;
    List(const proto_vector<T>& items)
        : proto_vector<T>(items)
    {
    }
};

}
