#include "Extensions/UntrustedText.h"

#include "Base/ZQStringTool.h"
#include "engine/text/font.h"
#include "engine/text/label.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQTextBuilder.h"

#include <algorithm>

using namespace engine;

static void blankBreaks(auto& text)
{
    std::ranges::replace_if(
        text, [](char32_t letter) { return letter < U' '; }, ' ');
}

std::string wholeCharacters(std::string_view text, size_t most)
{
    return utf8::encode(utf8::decode(text).substr(0, most));
}

void showUntrustedLine(ZQCCBNode& file, const std::string& label, std::string_view text, float width)
{
    constexpr size_t kMostOnALine = 160; // in letters; no line on the screen has room for more
    auto letters = utf8::decode(text).substr(0, kMostOnALine);
    blankBreaks(letters);
    file.with<Label>(label, [&](Label& shown) {
        auto line = utf8::encode(letters);
        while (!letters.empty() && Fonts::width(line, shown.getFontName(), shown.getFontSize()) > width) {
            letters.pop_back();
            line = utf8::encode(letters) + "...";
        }
        shown.setString(line);
    });
}

std::string asMarkup(const std::string& text, unsigned color)
{
    if (text.starts_with("<S>") || text.starts_with("<I>") || text.starts_with("<N>"))
        return text;
    ZQTextBuilder markup;
    markup.AppendString(text, color);
    return markup.GetText();
}

std::string onOneLine(std::string_view text)
{
    // Also replaces \u3000, the wide space of Chinese texts.
    auto line = ZQStringTool::Replace(ZQStringTool::Replace(text, "<N>", " "), "\u3000", " ");
    blankBreaks(line);
    auto surplus = std::ranges::unique(line, [](char a, char b) { return a == ' ' && b == ' '; });
    line.erase(surplus.begin(), surplus.end());
    return line;
}

std::string withoutMarkup(std::string_view text)
{
    auto words = onOneLine(text);
    std::erase_if(words, [](char letter) { return letter == '<' || letter == '>'; });
    return words;
}
