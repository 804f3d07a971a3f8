#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Fonts by name: a file's path or a family name from a small alias table; anything unknown gives
// "publish/font/youyuan.ttf". If that's missing too, a text measures half the font size per character and isn't drawn.
// Sizes and widths are in points.
namespace Fonts {
std::string resolve(const std::string& font); // the file's path, or empty
float lineHeight(const std::string& font, float size);
float width(const std::string& line, const std::string& font, float size);
// Breaks at "\n" and, with a width above 0, between words or Chinese characters.
std::vector<std::string> wrap(const std::string& text, const std::string& font, float size, float width);
void dropUnused(); // frees glyphs if there are many, and bitmap fonts that only the cache holds
}

// Chinese characters and others that are set like them: as wide as high, and a line may break on either side.
inline bool isIdeograph(char32_t letter)
{
    return letter >= 0x2E80;
}
bool mayBreakBetween(char32_t a, char32_t b); // whether a line may end after `a`

// A small UTF-8 reader: invalid bytes are skipped, since texts may have been cut by their number of bytes.
namespace utf8 {
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view text);
int count(std::string_view text); // characters
}

}
