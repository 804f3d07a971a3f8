#include "engine/text/bitmap_label.h"

#include "engine/base/log.h"
#include "engine/file/json.h"
#include "engine/text/font.h"

#include <algorithm>

namespace engine {

namespace {
std::map<std::string, Ref<BitmapFont>>& cache()
{
    static auto& fonts = *new std::map<std::string, Ref<BitmapFont>>;
    return fonts;
}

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

bool readFont(const std::string& file, BitmapFont& font)
{
    rapidjson::Document json;
    if (!readJson(file, json) || !json.IsObject() || !json.HasMember("texture") || !json["texture"].IsString()
        || !json.HasMember("chars") || !json["chars"].IsObject())
        return false;
    font.texture = TextureCache::load(file.substr(0, file.rfind('/') + 1) + json["texture"].GetString());
    if (json.HasMember("lineHeight") && json["lineHeight"].IsNumber())
        font.lineHeight = json["lineHeight"].GetFloat();
    for (auto& entry : json["chars"].GetObject()) {
        auto letter = utf8::decode({ entry.name.GetString(), entry.name.GetStringLength() });
        BitmapFont::Glyph glyph;
        if (letter.size() == 1 && readGlyph(entry.value, glyph))
            font.glyphs[letter[0]] = glyph;
    }
    return font.texture;
}
}

BitmapFont* BitmapFont::load(const std::string& file)
{
    if (auto known = cache().find(file); known != cache().end())
        return known->second;
    auto* font = new BitmapFont;
    font->autorelease();
    if (!readFont(file, *font)) {
        flaw("Font %s is missing or broken", file);
        return nullptr;
    }
    cache()[file] = font;
    return font;
}

void BitmapFont::dropUnused()
{
    std::erase_if(cache(), [](auto& entry) { return entry.second->retainCount() == 1; });
}

void BitmapFont::clear()
{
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
    if (!font)
        return;
    m_fontFile = file;
    m_font = font;
    layout();
}

void BitmapLabel::layout()
{
    m_quads.clear();
    if (!m_font || m_text.empty()) {
        setContentSize({});
        return;
    }

    struct Line {
        size_t quads = 0; // up to its end
        float width = 0;
    };
    std::vector<Line> lines(1);
    const Size sheet { float(m_font->texture->getPixelsWide()), float(m_font->texture->getPixelsHigh()) };
    for (char32_t letter : utf8::decode(m_text)) {
        if (letter == '\n') {
            lines.push_back({ m_quads.size() });
            continue;
        }
        auto found = m_font->glyphs.find(letter);
        if (found == m_font->glyphs.end()) {
            flaw("Font %s has no '%s'", m_fontFile, utf8::encode(std::u32string(1, letter)));
            continue;
        }
        auto& [rect, offset, advance] = found->second;
        auto& line = lines.back();
        m_quads.push_back(makeQuad({ { line.width + offset.x, -offset.y - rect.size.height }, rect.size },
            { rect.minX() / sheet.width, rect.minY() / sheet.height, rect.size.width / sheet.width,
                rect.size.height / sheet.height }));
        line.width += advance;
        line.quads = m_quads.size();
    }

    Size size { 0, m_font->lineHeight * float(lines.size()) };
    for (auto& line : lines)
        size.width = std::max(size.width, line.width);
    float top = size.height;
    size_t quad = 0;
    for (auto& line : lines) {
        for (; quad < line.quads; ++quad)
            for (auto& corner : m_quads[quad]) {
                corner.x += (size.width - line.width) / 2;
                corner.y += top;
            }
        top -= m_font->lineHeight;
    }
    setContentSize(size);
}

void BitmapLabel::draw()
{
    if (m_quads.empty())
        return;
    for (auto& quad : m_quads)
        tint(quad, getDisplayedColor(), getDisplayedOpacity());
    gl::drawQuads(m_quads.data(), int(m_quads.size()), m_font->texture, getProgram(), getBlendFunc());
}

}
