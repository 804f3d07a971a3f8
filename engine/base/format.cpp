/*
 * Builds a text from a printf-like format and a list of typed arguments. `formatArguments` copies
 * plain text up to the next percent sign, has the conversion there parsed, and lets `Converter`
 * turn the chosen argument into text according to its stored type. Numbers go through fmt with a
 * newly built specification, while strings and characters are padded here. Whatever can't be
 * parsed or doesn't fit stays in the result as written.
 */
#include "engine/base/format.h"

#include "engine/base/log.h"

#include <algorithm>
#include <fmt/printf.h>

namespace engine {

namespace {
// The largest width of a field, as in "%1000d". Format texts come from files that can be replaced, and without a limit,
// a huge width could exhaust the memory.
constexpr int kWidest = 1000;

struct Conversion {
    std::string_view text; // the whole conversion, such as "%-5d"
    int argument = 0; // the 2 of "%2$s"; 0: takes the next argument
    std::string flags;
    int width = 0;
    int precision = -1;
    char type = 0;
};

// Moves `at` past the digits and returns 0 if there are none. The cap keeps the next step in
// range: 100,000,000 * 10 + 9 still fits an int, however many digits follow.
int readNumber(std::string_view text, size_t& at)
{
    int number = 0;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at)
        number = std::min(number * 10 + text[at] - '0', 100'000'000);
    return number;
}

// Reads the conversion at the start of the text, such as "%-5d". If there's none, the result's `type` is 0.
Conversion readConversion(std::string_view text)
{
    Conversion c;
    size_t at = 1, behind = 1;
    // A leading number is an argument's place only if a $ follows. In "%05d", `behind` moves on
    // but `at` stays at 1, so the digits are read again as the flag 0 and the width 5.
    if (int place = readNumber(text, behind); place > 0 && text.substr(behind).starts_with('$')) {
        c.argument = place;
        at = behind + 1;
    }
    for (; at < text.size() && std::string_view("-+ #0").find(text[at]) != text.npos; ++at)
        if (c.flags.find(text[at]) == c.flags.npos)
            c.flags += text[at];
    c.width = readNumber(text, at);
    if (at < text.size() && text[at] == '.')
        c.precision = readNumber(text, ++at);
    // Length modifiers are skipped, since the argument's stored type already tells its size.
    while (at < text.size() && std::string_view("hlLqjzt").find(text[at]) != text.npos)
        ++at;
    // A second percent sign counts only directly after the first. In "5 % %d", the space is taken
    // as a flag and the next % is refused, so %d is still read as its own conversion.
    if (at < text.size() && (at == 1 || text[at] != '%')
        && std::string_view("diouxXcsfFeEgGaApn%").find(text[at]) != text.npos) {
        c.type = text[at];
        c.text = text.substr(0, at + 1);
    }
    return c;
}

std::string padded(const Conversion& c, std::string text)
{
    size_t width = std::min(c.width, kWidest);
    if (text.size() >= width)
        return text;
    size_t missing = width - text.size();
    return c.flags.find('-') != c.flags.npos ? text.append(missing, ' ') : text.insert(0, missing, ' ');
}

// Formats one number with fmt::sprintf. `type` must suit the number's C++ type.
template <class Number>
std::string number(const Conversion& c, char type, Number value)
{
    std::string spec = "%" + c.flags;
    if (c.width > 0)
        spec += std::to_string(std::min(c.width, kWidest));
    if (c.precision >= 0)
        spec += "." + std::to_string(std::min(c.precision, kWidest));
    return fmt::sprintf(spec + type, value);
}

// `std::visit` calls the overload for the argument's stored type, so each type in `FormatArgument`
// needs one. The conversion is held by reference and must outlive the converter.
struct Converter {
    const Conversion& c;
    bool misfits = false;

    std::string asItStands()
    {
        misfits = true;
        return std::string(c.text);
    }
    bool is(std::string_view types) const { return types.find(c.type) != types.npos; }

    template <class Integer>
    std::string integer(Integer value)
    {
        if (c.type == 'c')
            return padded(c, std::string(1, char(value)));
        // An unsigned value gets 'u' even for %d, so a large one doesn't come out negative.
        if (is("di"))
            return number(c, std::is_signed_v<Integer> ? 'd' : 'u', value);
        return is("ouxX") ? number(c, c.type, std::make_unsigned_t<Integer>(value)) : asItStands();
    }
    std::string operator()(int32_t value) { return integer(value); }
    std::string operator()(int64_t value) { return integer(value); }
    std::string operator()(uint64_t value) { return integer(value); }
    std::string operator()(double value) { return is("fFeEgGaA") ? number(c, c.type, value) : asItStands(); }
    std::string operator()(const void* value) { return c.type == 'p' ? number(c, 'p', value) : asItStands(); }
    std::string operator()(std::string_view value)
    {
        if (c.type != 's')
            return asItStands();
        return padded(c, std::string(value.substr(0, c.precision < 0 ? value.npos : c.precision)));
    }
};
}

std::string formatArguments(std::string_view text, std::span<const FormatArgument> arguments)
{
    const auto whole = text;
    std::string_view misfit; // the first conversion that doesn't match its argument
    std::string result;
    result.reserve(text.size() + 16 * arguments.size());
    for (size_t next = 0;;) {
        size_t plain = std::min(text.find('%'), text.size());
        result += text.substr(0, plain);
        text.remove_prefix(plain);
        if (text.empty())
            break;
        auto conversion = readConversion(text);
        if (conversion.type == 0) {
            result += '%';
            text.remove_prefix(1);
            continue;
        }
        Converter convert { conversion };
        if (conversion.type == '%') {
            result += '%';
        } else {
            // Numbered conversions don't advance `next`: with the arguments a and b, "%2$s %s"
            // gives "b a".
            const size_t taken = conversion.argument > 0 ? size_t(conversion.argument - 1) : next++;
            result += taken < arguments.size() ? std::visit(convert, arguments[taken]) : convert.asItStands();
        }
        if (convert.misfits && misfit.empty())
            misfit = conversion.text;
        text.remove_prefix(conversion.text.size());
    }
    // Only the first misfit is reported, together with the format text as it was before the loop
    // shortened `text`.
    if (!misfit.empty())
        flaw("The %s of \"%s\" doesn't match its argument", misfit, whole);
    return result;
}

}
