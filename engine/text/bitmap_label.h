#pragma once

#include "engine/draw/gl.h"
#include "engine/draw/texture.h"
#include "engine/node/node.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

// A font whose letters are pictures, read from a .fnt file:
//
//     { "texture": "font_jiaxie.png", "lineHeight": 40,
//       "chars": { "0": [0, 0, 24, 36, 1, 2, 26] },    // x, y, w, h, x offset, y offset, advance
//       "plain": [32, 255, 233, 160, 138, 18, 8] }     // font size, colour and outline colour for missing letters
//
// The texture is in the same folder.
class BitmapFont : public Object {
public:
    struct Glyph {
        Rect rect;
        Point offset; // from the pen position at the top of the line; y points down
        float advance = 0;
    };
    static BitmapFont* load(const std::string& file); // cached; null when missing or broken
    static void dropUnused(); // frees fonts that only the cache holds
    static void clear(); // empties the cache
    // Makes an ordinary label for letters that the font lacks. Players' names may contain such letters.
    Node* createPlainLabel(const std::string& text) const;

    Ref<Texture> texture;
    std::map<char32_t, Glyph> glyphs;
    float lineHeight = 0, size = 0; // points

private:
    bool read(const std::string& file);

    Color m_color, m_rim { 0, 0, 0 };
};

// Text in a BitmapFont, with centred lines.
class BitmapLabel : public Node {
public:
    static BitmapLabel* create() { return make<BitmapLabel>(); }
    static BitmapLabel* create(const std::string& text, const std::string& fontFile);
    BitmapLabel();

    virtual void setString(const std::string& text);
    const std::string& getString() const { return m_text; }
    // May be called before `setString`. If the file is missing, the old font stays.
    void setFontFile(const std::string& file);
    const std::string& getFontFile() const { return m_fontFile; }
    float getFontSize() const { return m_font ? m_font->size : 0; }
    void draw() override;

private:
    void layout();

    std::string m_text, m_fontFile;
    Ref<BitmapFont> m_font;
    std::vector<Quad> m_quads;
    std::vector<Ref<Node>> m_plain; // labels for letters that the font lacks
};

}
