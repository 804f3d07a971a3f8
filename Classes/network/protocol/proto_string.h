#pragma once
#include <algorithm>
#include <concepts>
#include <string>
#include <string_view>

namespace CProto {

// Any type that can be converted to a text of the protocol, such as std::string or a literal.
template <class T>
concept TextLike = std::convertible_to<const T&, std::string_view>;

// A text of any length, which may contain zero bytes. If a capacity is given, longer texts are cut to it.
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
