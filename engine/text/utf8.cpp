#include "engine/text/font.h"

#include <cstdint>

namespace engine::utf8 {

namespace {
// Returns the length of a character, given its first byte, or 0 if no character can begin with this byte.
int announced(uint8_t first)
{
    if (first < 0x80)
        return 1;
    if (first < 0xC2 || first > 0xF4)
        return 0;
    return first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
}

bool isCharacter(char32_t c, int length)
{
    constexpr char32_t kLeast[] = { 0, 0, 0x80, 0x800, 0x10000 };
    return c >= kLeast[length] && c <= 0x10FFFF && (c < 0xD800 || c > 0xDFFF);
}
}

std::u32string decode(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        auto first = uint8_t(text[i++]);
        int length = announced(first);
        char32_t c = length < 2 ? first : first & (0x7F >> length);
        int bytes = 1;
        for (; bytes < length && i < text.size() && (text[i] & 0xC0) == 0x80; ++bytes)
            c = c << 6 | (text[i++] & 0x3F);
        if (length && bytes == length && isCharacter(c, length))
            characters += c;
    }
    return characters;
}

std::string encode(std::u32string_view text)
{
    std::string bytes;
    bytes.reserve(text.size());
    for (char32_t c : text) {
        if (c < 0x80) {
            bytes += char(c);
            continue;
        }
        int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        bytes += char((0xFF00 >> (more + 1) & 0xFF) | c >> 6 * more);
        while (more--)
            bytes += char(0x80 | (c >> 6 * more & 0x3F));
    }
    return bytes;
}

int count(std::string_view text)
{
    return int(decode(text).size());
}

}
