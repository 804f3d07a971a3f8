#pragma once

#include "network/protocol/codec.h"

#include <algorithm>
#include <climits>
#include <span>
#include <string>
#include <vector>
#include <zlib.h>

// Fills any protocol record from a fuzzer's input, so that every input results in a valid message. It prefers numbers
// that reach much of the code: small ones, the limits of their range, ids from the tables, and numbers that were used
// before.
class RecordGenerator {
public:
    using Ids = std::vector<std::vector<uint32_t>>; // a list of ids for each kind of thing, such as skills

    RecordGenerator(std::span<const unsigned char> input, const Ids& ids)
        : m_input(input)
        , m_ids(ids)
    {
    }

    bool isSpent() const { return m_input.empty(); }
    unsigned byte() // returns 0 after the end of the input
    {
        if (m_input.empty())
            return 0;
        return std::exchange(m_input, m_input.subspan(1)).front();
    }

    void operator()(auto&... fields) { (fill(fields), ...); }

private:
    uint64_t number(size_t width)
    {
        unsigned choice = byte(), sort = choice >> 5, rest = choice & 31;
        uint64_t sign = uint64_t(1) << (8 * width - 1), value = 0;
        switch (sort) {
        case 0:
        case 1: return rest & 1;
        case 2: return rest & 7;
        case 3: return rest;
        case 4: return (rest & 4 ? sign : 0) + (rest & 3) - 2; // numbers near 0, or near the highest signed number
        case 5: return m_recent[rest % m_recent.size()];
        case 6: {
            auto& ids = m_ids[byte() % m_ids.size()];
            value = ids[(rest * 256 + byte()) % ids.size()];
            break;
        }
        default:
            for (size_t i = 0; i < width; ++i)
                value = value << 8 | byte();
        }
        return m_recent[m_numbers++ % m_recent.size()] = value;
    }

    size_t count(size_t most)
    {
        unsigned choice = byte();
        return std::min<size_t>(choice < 224 ? choice % 6 : choice < 252 ? choice - 218 : byte(), most);
    }

    std::string text()
    {
        static const char* const kTexts[] = { "", "Ada", "%s%d%n", "<S>", "<S><C>0xFF0000</C>Red</S>", "\xE4\xBD",
            "201405061230", "../../x" };
        unsigned choice = byte();
        if (choice < 192)
            return kTexts[choice % std::size(kTexts)];
        if (choice < 208)
            return std::string(byte() * 4, 'w');
        std::string bytes(count(255), '\0');
        std::ranges::generate(bytes, [this] { return char(byte()); });
        if (choice < 240)
            return bytes;
        auto size = compressBound(bytes.size()); // some messages contain a compressed table
        std::string packed(size, '\0');
        compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<Bytef*>(bytes.data()), bytes.size());
        return packed.substr(0, size);
    }

    template <class T>
    void fillItems(auto& list, size_t most)
    {
        if constexpr (std::is_same_v<T, char> || std::is_same_v<T, uint8_t>) {
            if (byte() < (std::is_same_v<T, char> ? 255 : 32)) {
                auto bytes = text().substr(0, most);
                list.setsize(int(bytes.size()));
                std::ranges::copy(bytes, list.data());
                return;
            }
            if (byte() < 96) { // sets all bits, because some lists are masks that say which fields are present
                list.setsize(int(std::min<size_t>(most, 8)));
                std::fill_n(list.data(), list.size(), T(0xFF));
                return;
            }
        }
        list.setsize(int(count(most)));
        for (auto& item : list)
            fill(item);
    }

    template <CProto::Number T>
    void fill(T& field)
    {
        field = T(number(sizeof(T)));
    }
    void fill(CProto::proto_string<>& field) { field = text(); }
    template <class T, size_t N, class Count>
    void fill(CProto::Array<T, N, Count>& array)
    {
        fillItems<T>(array, N);
    }
    template <class T, class Count, size_t N>
    void fill(CProto::List<T, Count, N>& list)
    {
        fillItems<T>(list, N);
    }
    template <class T, size_t N>
    void fill(std::array<T, N>& items)
    {
        for (auto& item : items)
            fill(item);
    }
    template <class Record>
    void fill(Record& record)
    {
        record.fields(*this);
    }

    std::span<const unsigned char> m_input;
    const Ids& m_ids;
    std::array<uint64_t, 8> m_recent {};
    size_t m_numbers = 0;
};
