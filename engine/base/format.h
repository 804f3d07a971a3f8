#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

namespace engine {

using FormatArgument = std::variant<int32_t, int64_t, uint64_t, double, std::string_view, const void*>;

std::string formatArguments(std::string_view text, std::span<const FormatArgument> arguments);

namespace detail {
// An int is stored with 32 bits, not with 64. So "%x" shows -1 as ffffffff, as printf does.
template <class T>
FormatArgument formatArgument(const T& value)
{
    if constexpr (std::is_enum_v<T>)
        return formatArgument(static_cast<std::underlying_type_t<T>>(value));
    else if constexpr (std::signed_integral<T> && sizeof(T) <= sizeof(int32_t))
        return int32_t(value);
    else if constexpr (std::signed_integral<T>)
        return int64_t(value);
    else if constexpr (std::unsigned_integral<T>)
        return uint64_t(value);
    else if constexpr (std::floating_point<T>)
        return double(value);
    else if constexpr (std::is_convertible_v<const T&, const char*>) {
        const char* text = value;
        return text ? std::string_view(text) : std::string_view();
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>)
        return std::string_view(value);
    else
        return static_cast<const void*>(value);
}
}

// The program's only formatter. It accepts printf's conversions, which take the arguments in order, or by number
// ("%2$s") if a translation needs another word order. Format texts come from files that can be replaced, so a
// conversion without a matching argument does no harm: it's printed as it stands and reported as a flaw. Integers of
// any width fit %d, %u, %x, %ld and %llu; a null text prints nothing; %n is ignored. Thread-safe.
//
// This is an object, not a function, because argument-dependent lookup could make calls of a function ambiguous with
// std::format.
struct Format {
    template <class... Args>
    std::string operator()(std::string_view text, const Args&... args) const
    {
        if constexpr (sizeof...(Args) == 0)
            return formatArguments(text, {});
        else {
            const FormatArgument arguments[] = { detail::formatArgument(args)... };
            return formatArguments(text, arguments);
        }
    }
};
inline constexpr Format format;

}
