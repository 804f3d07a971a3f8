/*
 * Measures text and breaks it into lines, for labels and for callers that name a font by a string.
 * `breakLines` splits at newlines and has `lineEnd` fill each line, which asks `mayBreakBetween`
 * where a line may end. The functions in `Fonts` look up the face, convert from UTF-8 and pass the
 * work on.
 */
#include "engine/text/font.h"

#include "engine/text/bitmap_label.h"
#include "engine/text/face.h"

#include <cmath>

namespace engine {

namespace {
bool isSpace(char32_t c)
{
    return c == ' ' || c == '\t' || c == 0x3000;
}

float advance(Face* face, float size, char32_t letter)
{
    return face ? face->advance(letter) * size : size / 2;
}

// Returns the end of the line that starts at `begin`. The line contains as much text as fits, but at least one
// character.
size_t lineEnd(Face* face, float size, std::u32string_view text, size_t begin, float width)
{
    constexpr float kRounding = 0.01f; // tolerance, so that a text fits into the width that was measured for it
    float used = 0;
    size_t end = begin;
    // `end` is the last place where a break is allowed. With 5 points per character and a width of
    // 22, "ab cd" allows a break at 3 and overflows at "d" (25), so 3 is returned. A word that is
    // too long has no such place and is cut at `i`. Spaces never overflow; they hang over the
    // edge.
    for (size_t i = begin; i < text.size(); ++i) {
        if (i > begin && mayBreakBetween(text[i - 1], text[i]))
            end = i;
        used += advance(face, size, text[i]);
        if (i > begin && used > width + kRounding && !isSpace(text[i]))
            return end > begin ? end : i;
    }
    return text.size();
}
}

bool mayBreakBetween(char32_t a, char32_t b)
{
    constexpr std::u32string_view kNeverFirst = U"、。，．・：；？！…）》」』】〕〉”’%),.:;?!]}";
    constexpr std::u32string_view kNeverLast = U"（《「『【〔〈“‘([{";
    // A line may end after the last of several spaces, but not before a space, so no wrapped line
    // starts with one.
    if (isSpace(a) || isSpace(b))
        return !isSpace(b);
    return (isIdeograph(a) || isIdeograph(b)) && kNeverFirst.find(b) == kNeverFirst.npos
        && kNeverLast.find(a) == kNeverLast.npos;
}

float lineHeight(const Face* face, float size)
{
    return face ? std::round(face->lineHeight() * size) : size;
}

float textWidth(Face* face, float size, std::u32string_view text)
{
    float width = 0;
    for (char32_t letter : text)
        width += advance(face, size, letter);
    return width;
}

std::vector<TextLine> breakLines(Face* face, float size, std::u32string_view text, float width)
{
    std::vector<TextLine> lines;
    // `<=` gives an empty text one line, and a text that ends in "\n" an empty last line.
    for (size_t begin = 0; begin <= text.size();) {
        size_t paragraph = std::min(text.find('\n', begin), text.size());
        do {
            size_t next = width > 0 ? lineEnd(face, size, text.substr(0, paragraph), begin, width) : paragraph;
            size_t end = next;
            // Spaces are cut only where the width broke the line. Those before a "\n" stay and
            // count towards the line's width.
            while (next < paragraph && end > begin && isSpace(text[end - 1]))
                --end;
            lines.push_back({ begin, end, textWidth(face, size, text.substr(begin, end - begin)) });
            begin = next;
        } while (begin < paragraph);
        begin = paragraph + 1;
    }
    return lines;
}

namespace Fonts {
std::string resolve(const std::string& font)
{
    auto* face = Face::find(font);
    return face ? face->file() : std::string();
}

float lineHeight(const std::string& font, float size)
{
    return engine::lineHeight(Face::find(font), size);
}

float width(const std::string& line, const std::string& font, float size)
{
    return textWidth(Face::find(font), size, utf8::decode(line));
}

std::vector<std::string> wrap(const std::string& text, const std::string& font, float size, float width)
{
    auto letters = utf8::decode(text);
    std::vector<std::string> lines;
    for (auto& line : breakLines(Face::find(font), size, letters, width))
        lines.push_back(utf8::encode(std::u32string_view(letters).substr(line.begin, line.end - line.begin)));
    return lines;
}

void dropUnused()
{
    GlyphSheet::dropIfLarge();
    BitmapFont::dropUnused();
}
}

}
