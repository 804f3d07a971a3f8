#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// Flags as the server sends them: flag n is bit n % 8, from the lowest, of byte n / 8. Flags outside the list are clear
// and can't be set. CProto::bit reads a single flag straight from a message.
class BitString {
public:
    BitString() = default;
    template <class Bytes>
    explicit BitString(const Bytes& bytes) // takes a message's list or a table's text
        : m_bytes(bytes.begin(), bytes.end())
    {
    }

    int64_t size() const { return int64_t(m_bytes.size()) * 8; } // in flags
    bool holds(int64_t flag) const { return flag >= 0 && flag < size(); }
    bool operator[](int64_t flag) const { return holds(flag) && (m_bytes[size_t(flag / 8)] >> flag % 8 & 1); }
    const std::vector<uint8_t>& bytes() const { return m_bytes; }

    bool set(int64_t flag, bool value = true) // false: there's no such flag
    {
        if (!holds(flag))
            return false;
        auto& byte = m_bytes[size_t(flag / 8)];
        byte = uint8_t((byte & ~(1 << flag % 8)) | value << flag % 8);
        return true;
    }

    // Makes the list at least as long as `other`. The flags that this adds are set.
    void growTo(const BitString& other)
    {
        if (size() < other.size())
            m_bytes.resize(other.m_bytes.size(), 0xff);
    }

private:
    std::vector<uint8_t> m_bytes;
};
