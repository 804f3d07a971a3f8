/*
 * Loads bitmap fonts from JSON and draws text with them. BitmapFont::load shares one font among
 * the users of a file name. In BitmapLabel, a new text or font runs `layout`, which fills m_quads
 * with letters cut from the font's texture, and m_plain with ordinary labels for letters that the
 * font lacks. `draw` then uses both lists without measuring again.
 */
#include "engine/text/bitmap_label.h"

#include "engine/base/log.h"
#include "engine/file/json.h"
#include "engine/text/font.h"
#include "engine/text/label.h"

#include <algorithm>

namespace engine {

namespace {
std::map<std::string, Ref<BitmapFont>>& cache()
{
    // Never destroyed, so no font is released while statics are destroyed at exit.
    static auto& fonts = *new std::map<std::string, Ref<BitmapFont>>;
    return fonts;
}

// Takes seven numbers: x, y, width and height in the texture, the two offsets, and the advance to
// the next letter. On failure, `glyph` stays unchanged.
bool readGlyph(const rapidjson::Value& value, BitmapFont::Glyph& glyph)
{
    if (!value.IsArray() || value.Size() != 7)
        return false;
    float n[7];
    for (int i = 0; i < 7; ++i) {
        if (!value[i].IsNumber())
            return false;
        n[i] = value[i].GetFloat();
    }
    glyph = { Rect(n[0], n[1], n[2], n[3]), { n[4], n[5] }, n[6] };
    return true;
}
}

bool BitmapFont::read(const std::string& file)
{
    rapidjson::Document json;
    if (!readJson(file, json) || !json.IsObject() || !json.HasMember("texture") || !json["texture"].IsString()
        || !json.HasMember("chars") || !json["chars"].IsObject())
        return false;
    // The texture's path is relative to the font file: "fonts/big.json" gives "fonts/". Without a
    // slash, npos + 1 is 0, which leaves the folder empty.
    texture = TextureCache::load(file.substr(0, file.rfind('/') + 1) + json["texture"].GetString());
    if (json.HasMember("lineHeight") && json["lineHeight"].IsNumber())
        lineHeight = json["lineHeight"].GetFloat();
    // Applies unless "plain" has its seven numbers. A line height of 40 gives a size of 30.
    size = lineHeight * 0.75f;
    double look[7];
    if (auto* plain = jsonMember(json, "plain"); plain && jsonNumbers(*plain, look) == 7) {
        size = float(look[0]);
        m_color = { uint8_t(look[1]), uint8_t(look[2]), uint8_t(look[3]) };
        m_rim = { uint8_t(look[4]), uint8_t(look[5]), uint8_t(look[6]) };
    }
    for (auto& entry : json["chars"].GetObject()) {
        // A key must decode to exactly one character; other entries are skipped.
        auto letter = utf8::decode({ entry.name.GetString(), entry.name.GetStringLength() });
        Glyph glyph;
        if (letter.size() == 1 && readGlyph(entry.value, glyph))
            glyphs[letter[0]] = glyph;
    }
    return texture;
}

Node* BitmapFont::createPlainLabel(const std::string& text) const
{
    auto* label = Label::create(text, "", size);
    label->setFillColor(m_color);
    // A size of 30 gives a stroke of 2.5; from 24 downwards it stays at 2.
    label->setStroke(std::max(2.f, size / 12), m_rim);
    // `layout` places the label by its left edge and the middle of the line.
    label->setAnchorPoint({ 0, 0.5f });
    return label;
}

BitmapFont* BitmapFont::load(const std::string& file)
{
    if (auto known = cache().find(file); known != cache().end())
        return known->second;
    auto* font = new BitmapFont;
    // The pool's release also frees the font if reading fails. Otherwise, the cache holds a
    // reference of its own.
    font->autorelease();
    // A failure isn't cached, so the next call tries the file again.
    if (!font->read(file)) {
        flaw("Font %s is missing or broken", file);
        return nullptr;
    }
    cache()[file] = font;
    return font;
}

void BitmapFont::dropUnused()
{
    // A count of 1 means that only the cache holds the font.
    std::erase_if(cache(), [](auto& entry) { return entry.second->retainCount() == 1; });
}

void BitmapFont::clear()
{
    // Fonts retained elsewhere live on, but `load` then reads their files into new objects.
    cache().clear();
}

BitmapLabel::BitmapLabel()
{
    setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
}

BitmapLabel* BitmapLabel::create(const std::string& text, const std::string& fontFile)
{
    auto* label = create();
    // While the text is still empty, this layout ends early, so the letters are laid out only
    // once, by setString.
    label->setFontFile(fontFile);
    label->setString(text);
    return label;
}

void BitmapLabel::setString(const std::string& text)
{
    if (text == m_text)
        return;
    m_text = text;
    layout();
}

void BitmapLabel::setFontFile(const std::string& file)
{
    auto* font = BitmapFont::load(file);
    // On failure, the label keeps its previous font and layout.
    if (!font)
        return;
    m_fontFile = file;
    m_font = font;
    layout();
}

// Works in two passes, since centering needs the width of the widest line. The first pass places
// each line as if its top left corner were at 0, 0, and the second moves the lines into place.
void BitmapLabel::layout()
{
    m_quads.clear();
    m_plain.clear();
    if (!m_font || m_text.empty()) {
        setContentSize({});
        return;
    }

    struct Line {
        size_t quads = 0, plain = 0; // how many of `m_quads` and `m_plain` there are up to the end of the line
        float width = 0;
    };
    std::vector<Line> lines(1);
    const Size sheet { float(m_font->texture->getPixelsWide()), float(m_font->texture->getPixelsHigh()) };
    const auto letters = utf8::decode(m_text);
    auto isPlain = [&](char32_t letter) { return letter != '\n' && !m_font->glyphs.contains(letter); };
    for (auto letter = letters.begin(); letter != letters.end();) {
        if (*letter == '\n') {
            // A line break at the end of the text thus adds an empty line to the height.
            lines.push_back({ m_quads.size(), m_plain.size() });
            ++letter;
            continue;
        }
        auto& line = lines.back();
        if (auto glyph = m_font->glyphs.find(*letter); glyph == m_font->glyphs.end()) {
            // Neighbouring letters without a glyph share one label. The run contains at least the
            // current letter, so the loop always moves on.
            const auto end = std::find_if_not(letter, letters.end(), isPlain);
            auto& plain = m_plain.emplace_back(m_font->createPlainLabel(utf8::encode({ letter, end })));
            plain->setPosition(line.width, -m_font->lineHeight / 2);
            line.width += plain->getContentSize().width;
            letter = end;
        } else {
            auto& [rect, offset, advance] = glyph->second;
            ++letter;
            // y points up from the line's top: an offset of 5 and a height of 20 put the lower
            // edge at -25. Texture coordinates are fractions of the sheet, so x 64 of 256 becomes
            // 0.25.
            m_quads.push_back(makeQuad({ { line.width + offset.x, -offset.y - rect.size.height }, rect.size },
                { rect.minX() / sheet.width, rect.minY() / sheet.height, rect.size.width / sheet.width,
                    rect.size.height / sheet.height }));
            line.width += advance;
        }
        line.quads = m_quads.size();
        line.plain = m_plain.size();
    }

    Size size { 0, m_font->lineHeight * float(lines.size()) };
    for (auto& line : lines)
        size.width = std::max(size.width, line.width);
    Point start { 0, size.height };
    // Not reset for each line, because Line holds running totals.
    size_t quad = 0, plain = 0;
    for (auto& line : lines) {
        // If the widest line has 200 and this one 120, it starts at 40.
        start.x = (size.width - line.width) / 2;
        for (; quad < line.quads; ++quad)
            for (auto& corner : m_quads[quad]) {
                corner.x += start.x;
                corner.y += start.y;
            }
        for (; plain < line.plain; ++plain)
            m_plain[plain]->setPosition(m_plain[plain]->getPosition() + start);
        start.y -= m_font->lineHeight;
    }
    setContentSize(size);
}

void BitmapLabel::draw()
{
    // Tinted at each draw, so a change of color or opacity needs no new layout.
    for (auto& quad : m_quads)
        tint(quad, getDisplayedColor(), getDisplayedOpacity());
    if (!m_quads.empty())
        gl::drawQuads(m_quads.data(), int(m_quads.size()), m_font->texture, getProgram(), getBlendFunc());
    // `layout` doesn't add these labels as children, so color, opacity and the visit are passed on
    // here.
    for (auto& plain : m_plain) {
        plain->updateDisplayedColor(getDisplayedColor());
        plain->updateDisplayedOpacity(getDisplayedOpacity());
        plain->visit();
    }
}

}
