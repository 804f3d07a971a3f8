#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// A list of flags in the server's format: flag n is bit n % 8 (0 is the lowest) of byte n / 8. Flags past the end of
// the list read as clear and can't be set. To read a single flag from a message, use CProto::bit.
class BitString {
public:
    BitString() = default;
    template <class Bytes>
    explicit BitString(const Bytes& bytes) // `bytes` is a list in a message or a string in a table
        : m_bytes(bytes.begin(), bytes.end())
    {
    }

    int64_t size() const { return int64_t(m_bytes.size()) * 8; } // the number of flags
    bool holds(int64_t flag) const { return flag >= 0 && flag < size(); }
    bool operator[](int64_t flag) const { return holds(flag) && (m_bytes[size_t(flag / 8)] >> flag % 8 & 1); }
    const std::vector<uint8_t>& bytes() const { return m_bytes; }

    bool set(int64_t flag, bool value = true) // returns false if the list is too short
    {
        if (!holds(flag))
            return false;
        auto& byte = m_bytes[size_t(flag / 8)];
        byte = uint8_t((byte & ~(1 << flag % 8)) | value << flag % 8);
        return true;
    }

    // Makes the list at least as long as `other`. The added flags are true, because the callers' flags mark
    // what's new to the player.
    void growTo(const BitString& other)
    {
        if (size() < other.size())
            m_bytes.resize(other.m_bytes.size(), 0xff);
    }

private:
    std::vector<uint8_t> m_bytes;
};
