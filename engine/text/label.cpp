#include "engine/text/label.h"

#include "engine/app/director.h"
#include "engine/draw/program.h"
#include "engine/draw/shader_names.h"
#include "engine/text/face.h"
#include "engine/text/font.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr float kLargest = 400; // pixels; what is larger is made in this size and enlarged
constexpr int kMostPages = 8;

// A letter on its way to the quads. Pixels, y up.
struct Letter {
    const Glyph* glyph;
    float x, y; // of the pen
    bool stroke;

    // Strokes lie below all letters, and what shares a texture goes together.
    auto order() const { return std::pair(!stroke, glyph->page->handle()); }
};

Size pixelsOfView()
{
    auto& director = Director::get();
    auto* view = director.getView();
    auto design = director.getWinSize();
    if (!view || design.width <= 0 || design.height <= 0)
        return { 1, 1 };
    return { view->viewport.size.width / design.width, view->viewport.size.height / design.height };
}

// Evenly scaled and not turned, as nearly all labels are: the letters can meet the pixels.
bool isUpright(const Transform& t)
{
    return t.b == 0 && t.c == 0 && t.a > 0.1f && std::abs(t.a - t.d) < 0.001f;
}

float aligned(int alignment, float room)
{
    return room * float(alignment) / 2;
}
}

Label::Label()
{
    setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
}

Label::~Label() = default;

Label* Label::create(
    const std::string& text, const std::string& font, float size, Size dimensions, int horizontal, int vertical)
{
    auto* label = create();
    label->m_dimensions = dimensions;
    label->m_horizontal = horizontal;
    label->m_vertical = vertical;
    label->setFont(font, size);
    label->setString(text);
    return label;
}

bool Label::init()
{
    measure();
    return true;
}

void Label::setString(const std::string& text)
{
    if (text == m_text)
        return;
    m_text = text;
    m_letters = utf8::decode(text);
    measure();
}

void Label::setFont(const std::string& font, float size)
{
    m_fontName = font;
    m_fontSize = std::max(size, 0.f);
    m_face = nullptr;
    measure();
}

void Label::setStroke(float size, Color color)
{
    m_stale |= m_stroke != size;
    m_stroke = size;
    m_strokeColor = color;
}

void Label::setDimensions(Size dimensions)
{
    m_dimensions = dimensions;
    measure();
}

void Label::setHorizontalAlignment(int alignment)
{
    m_horizontal = alignment;
    m_stale = true;
}

void Label::setVerticalAlignment(int alignment)
{
    m_vertical = alignment;
    m_stale = true;
}

void Label::measure()
{
    m_stale = true;
    if (!m_face)
        m_face = Face::find(m_fontName);
    Size size;
    m_lines.clear();
    if (!m_letters.empty()) {
        m_lines = breakLines(m_face, m_fontSize, m_letters, m_dimensions.width);
        size.height = lineHeight(m_face, m_fontSize) * float(m_lines.size());
        for (auto& line : m_lines)
            size.width = std::max(size.width, line.width);
    }
    setContentSize({ m_dimensions.width > 0 ? m_dimensions.width : size.width,
        m_dimensions.height > 0 ? m_dimensions.height : size.height });
}

void Label::makeLetters(Size pixels)
{
    GlyphPages::limit(kMostPages);
    m_stale = false;
    m_pixels = pixels;
    m_generation = GlyphPages::generation();

    float enlarged = std::max(1.f, m_fontSize * pixels.height / kLargest);
    pixels = pixels * (1 / enlarged);
    auto& fill = m_face->strike(m_fontSize * pixels.height, 0);
    auto* stroke = m_stroke > 0 ? &m_face->strike(m_fontSize * pixels.height, m_stroke * pixels.height) : nullptr;

    std::vector<Letter> letters;
    letters.reserve(m_letters.size() * 2);
    auto box = getContentSize();
    float height = lineHeight(m_face, m_fontSize);
    float top = box.height - aligned(m_vertical, box.height - height * float(m_lines.size()));
    for (auto& line : m_lines) {
        // What lies mostly outside of fixed dimensions is left out.
        float middle = top - height / 2;
        bool inside = &line == m_lines.data() || (middle >= 0 && middle <= box.height);
        float x = aligned(m_horizontal, box.width - line.width) * pixels.width;
        float y = std::round((top - m_face->ascent() * m_fontSize) * pixels.height);
        top -= height;
        for (size_t i = line.begin; inside && i < line.end; ++i) {
            char32_t letter = m_letters[i];
            // Ideographs are wide enough to stand on whole pixels.
            float pen = letter < 0x2E80 ? std::floor(x * 4 + 0.5f) / 4 : std::round(x);
            float column = std::floor(pen);
            int quarter = int((pen - column) * 4);
            if (stroke)
                letters.push_back({ &stroke->glyph(letter, quarter), column, y, true });
            letters.push_back({ &fill.glyph(letter, quarter), column, y, false });
            x += m_face->advance(letter) * m_fontSize * pixels.width;
        }
    }
    std::erase_if(letters, [](auto& letter) { return !letter.glyph->page; });
    std::stable_sort(letters.begin(), letters.end(), [](auto& a, auto& b) { return a.order() < b.order(); });

    m_quads.clear();
    m_runs.clear();
    for (auto& letter : letters) {
        auto& glyph = *letter.glyph;
        if (m_runs.empty() || m_runs.back().page != glyph.page || m_runs.back().stroke != letter.stroke)
            m_runs.push_back({ glyph.page, 0, letter.stroke });
        ++m_runs.back().quads;
        float left = (letter.x + glyph.corner.x) / pixels.width;
        float right = left + glyph.rect.size.width / pixels.width;
        float up = (letter.y + glyph.corner.y) / pixels.height;
        float down = up - glyph.rect.size.height / pixels.height;
        float side = float(glyph.page->getPixelsWide());
        float u = glyph.rect.minX() / side, u2 = glyph.rect.maxX() / side;
        float v = glyph.rect.minY() / side, v2 = glyph.rect.maxY() / side;
        Quad quad;
        quad[0] = { .x = left, .y = up, .u = u, .v = v };
        quad[1] = { .x = left, .y = down, .u = u, .v = v2 };
        quad[2] = { .x = right, .y = up, .u = u2, .v = v };
        quad[3] = { .x = right, .y = down, .u = u2, .v = v2 };
        m_quads.push_back(quad);
    }
}

void Label::paint()
{
    auto tint = getDisplayedColor();
    int alpha = getDisplayedOpacity();
    auto mixed = [&](int own, int tinted) { return uint8_t((own * tinted * alpha + 32512) / 65025); };
    auto* quad = m_quads.data();
    for (auto& run : m_runs) {
        auto color = run.stroke ? m_strokeColor : m_fill;
        uint8_t r = mixed(color.r, tint.r), g = mixed(color.g, tint.g), b = mixed(color.b, tint.b);
        for (auto* end = quad + run.quads; quad != end; ++quad)
            for (auto& corner : *quad) {
                corner.r = r;
                corner.g = g;
                corner.b = b;
                corner.a = uint8_t(alpha);
            }
    }
}

void Label::draw()
{
    if (!m_face || m_letters.empty())
        return;

    // Letters are made in the pixels that they cover, so that they stay crisp. While the scale moves, they keep the
    // size that they have.
    auto place = gl::transform();
    auto view = pixelsOfView();
    auto pixels = isUpright(place) ? view * place.a : view;
    bool settled = pixels == m_lastPixels;
    m_lastPixels = pixels;
    if (m_stale || m_generation != GlyphPages::generation() || (settled && pixels != m_pixels))
        makeLetters(settled ? pixels : view);
    paint();

    if (isUpright(place)) {
        place.tx = std::round(place.tx * view.width) / view.width;
        place.ty = std::round(place.ty * view.height) / view.height;
    }
    gl::TransformScope scope(place);
    auto* program = getProgram() ? getProgram() : Program::standard(kShaderPositionTextureColor);
    auto* quad = m_quads.data();
    for (auto& run : m_runs) {
        gl::drawQuads(quad, run.quads, run.page, program, getBlendFunc());
        quad += run.quads;
    }
}

}
