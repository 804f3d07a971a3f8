#pragma once
#include <algorithm>
#include <concepts>
#include <string>
#include <string_view>

namespace CProto {

// Anything that can be assigned to a text of the protocol: std::string, a literal, another text.
template <class T>
concept TextLike = std::convertible_to<const T&, std::string_view>;

// A text of any length, zero bytes included. With a capacity it keeps only that many bytes.
template <int Capacity = 0>
class proto_string : public std::string {
public:
    proto_string() = default;
    proto_string(const TextLike auto& text)
    {
        const std::string_view bytes = text;
        set(bytes.data(), static_cast<int>(bytes.size()));
    }

    void set(const char* bytes, int count) { assign(bytes, Capacity ? std::min(count, Capacity) : count); }
    void CleanUp() { clear(); }
};

}
