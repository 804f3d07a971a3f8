#pragma once

#include "engine/draw/gl.h"
#include "engine/node/node.h"

#include <string>
#include <vector>

namespace engine {

class Face;
struct TextLine;

enum Align { kAlignLeft = 0, kAlignTop = 0, kAlignCenter = 1, kAlignRight = 2, kAlignBottom = 2 };

// Text in a TrueType font. Its content size is up to date right after a change.
class Label : public Node {
public:
    static Label* create() { return make<Label>(); }
    static Label* create(const std::string& text, const std::string& font, float size, Size dimensions = {},
        int horizontal = kAlignCenter, int vertical = kAlignTop);
    Label();
    ~Label() override;
    bool init() override;

    virtual void setString(const std::string& text);
    const std::string& getString() const { return m_text; }
    void setFont(const std::string& font, float size);
    void setFontName(const std::string& font) { setFont(font, m_fontSize); }
    const std::string& getFontName() const { return m_fontName; }
    void setFontSize(float size) { setFont(m_fontName, size); }
    float getFontSize() const { return m_fontSize; }
    void setFillColor(Color color) { m_fill = color; } // colours only the letters; `setColor` tints letters and stroke
    Color getFillColor() const { return m_fill; }
    void setStroke(float size, Color color); // an outline of this many points; 0: none
    float getStrokeSize() const { return m_stroke; }
    Color getStrokeColor() const { return m_strokeColor; }
    // The label's fixed size. With a width of 0, the text isn't wrapped. A side of 0 is as long as the text needs.
    void setDimensions(Size dimensions);
    Size getDimensions() const { return m_dimensions; }
    void setHorizontalAlignment(int alignment);
    int getHorizontalAlignment() const { return m_horizontal; }
    void setVerticalAlignment(int alignment);
    int getVerticalAlignment() const { return m_vertical; }

    struct Line {
        Rect place; // in the label's space
        bool isDrawn; // false if most of the line lies outside the label's fixed size
    };
    std::vector<Line> getLines() const;

    void draw() override;

private:
    void measure(); // updates lines and content size; the letters are made when they are next drawn
    void makeLetters(Size pixels);

    std::string m_text, m_fontName;
    std::u32string m_letters;
    std::vector<TextLine> m_lines;
    std::vector<Quad> m_quads; // strokes first, so that they lie below all letters
    size_t m_strokes = 0;
    Face* m_face = nullptr;
    Size m_dimensions;
    Size m_pixels; // pixels per point in the current letters
    Size m_lastPixels; // pixels per point when last drawn
    Color m_fill, m_strokeColor { 0, 0, 0 };
    float m_fontSize = 20;
    float m_stroke = 0;
    int m_horizontal = kAlignCenter, m_vertical = kAlignTop;
    int m_version = 0; // the glyph sheet's version when the letters were made
    bool m_stale = true;
};

}
