/*
 * Makes text from outside fit for display, by cutting it to a length or width and by adding or
 * removing markup.
 */
#include "Extensions/ForeignText.h"

#include "engine/text/font.h"
#include "engine/text/label.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQTextBuilder.h"

#include <algorithm>

using namespace engine;

std::string wholeCharacters(std::string_view text, size_t most)
{
    // Counts decoded characters, not bytes, so a character of several bytes is never split.
    return utf8::encode(utf8::decode(text).substr(0, most));
}

void showForeignLine(ZQCCBNode& file, const std::string& label, std::string_view text, float width)
{
    constexpr size_t kMostOnALine = 160; // of the narrowest letters, across the screen
    // Limits the loop below, which measures the whole line again for each letter it drops.
    auto letters = utf8::decode(text).substr(0, kMostOnALine);
    std::ranges::replace_if(
        letters, [](char32_t letter) { return letter < U' '; }, U' ');
    file.with<Label>(label, [&](Label& shown) {
        auto line = utf8::encode(letters);
        // "abcdef" is tried first, then "abcde...", then "abcd...". If nothing fits, "..."
        // remains.
        while (!letters.empty() && Fonts::width(line, shown.getFontName(), shown.getFontSize()) > width) {
            letters.pop_back();
            line = utf8::encode(letters) + "...";
        }
        shown.setString(line);
    });
}

std::string asMarkup(const std::string& text, unsigned color)
{
    // Only the beginning is checked.
    if (text.starts_with("<S>") || text.starts_with("<I>") || text.starts_with("<N>"))
        return text;
    ZQTextBuilder markup;
    markup.AppendString(text, color);
    return markup.GetText();
}

std::string withoutMarkup(std::string text)
{
    // "<N>x" becomes "Nx".
    std::erase_if(text, [](char letter) { return letter == '<' || letter == '>'; });
    return text;
}
