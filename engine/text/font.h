#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Fonts are named by a file's path or by one of a few family names. An unknown name stands for
// "publish/font/youyuan.ttf". If that's missing too, each character counts as half the font size wide, and no text is
// drawn. Sizes and widths are in points.
namespace Fonts {
std::string resolve(const std::string& font); // the file's path, or empty
float lineHeight(const std::string& font, float size);
float width(const std::string& line, const std::string& font, float size);
// Breaks the text at each "\n". If `width` is above 0, longer lines are also broken, between words or Chinese
// characters.
std::vector<std::string> wrap(const std::string& text, const std::string& font, float size, float width);
void dropUnused(); // frees glyphs if there are many, and bitmap fonts that only the cache holds
}

// Returns true for Chinese characters and others that are typeset like them: they are as wide as they are high, and a
// line may break before and after them.
inline bool isIdeograph(char32_t letter)
{
    return letter >= 0x2E80;
}
bool mayBreakBetween(char32_t a, char32_t b); // whether a line may end after `a`

// Reads and writes UTF-8. Invalid bytes are skipped, since a text may have been cut off in the middle of a character.
namespace utf8 {
std::u32string decode(std::string_view text);
std::string encode(std::u32string_view text);
int count(std::string_view text); // characters
}

}
