#pragma once

#include "engine/text/glyph_sheet.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct FT_FaceRec_;

namespace engine {

class Face;

// The letters of a face in one size, with or without an outline.
class Strike {
public:
    Strike(const Face& face, int size, int stroke)
        : m_face(face)
        , m_size(size)
        , m_stroke(stroke)
    {
    }
    // Letters other than ideographs are rendered at four positions within a pixel, so that the gaps between them look
    // even.
    const Glyph& glyph(char32_t letter, int quarter);

private:
    Glyph render(char32_t letter, int quarter) const;

    const Face& m_face;
    int m_size, m_stroke; // 64ths of a pixel
    std::unordered_map<char32_t, Glyph> m_glyphs;
};

// A font file. Font files are never closed, since there are few.
class Face {
public:
    // Finds a font by the rules of `Fonts`. Null when the default font is missing too.
    static Face* find(const std::string& font);

    const std::string& file() const { return m_file; }
    float ascent() const { return m_ascent; } // this and the next two values are for font size 1
    float lineHeight() const { return m_lineHeight; }
    float advance(char32_t letter);
    // This font or, if it lacks the letter, the first of publish/font/more1.ttf, more2.ttf and so on that has it.
    FT_FaceRec_* withLetter(char32_t letter) const;

    Strike& strike(float pixels, float stroke);

private:
    Face(const std::string& file, FT_FaceRec_* face);
    static Face* open(const std::string& file);

    std::string m_file;
    FT_FaceRec_* m_face;
    float m_ascent, m_lineHeight;
    std::unordered_map<char32_t, float> m_advances;
    std::map<std::pair<int, int>, std::unique_ptr<Strike>> m_strikes;
    int m_drops = 0;
};

// A line of a text that was broken into lines.
struct TextLine {
    size_t begin = 0, end = 0;
    float width = 0;
};
// If `face` is null, each character counts as half the font size wide.
float lineHeight(const Face* face, float size);
float textWidth(Face* face, float size, std::u32string_view text);
std::vector<TextLine> breakLines(Face* face, float size, std::u32string_view text, float width);

}
