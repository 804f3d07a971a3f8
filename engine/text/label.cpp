#include "engine/text/label.h"

#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/text/face.h"
#include "engine/text/font.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {
constexpr float kLargest = 400; // pixels; larger letters are rendered at this size and enlarged
// In points; larger sizes are reduced to this. Code that shrinks a text to fit subtracts one point at a time. That
// wouldn't change a huge float, and the loop would never end.
constexpr float kLargestFont = 1000;

// A letter's position: the pixel (x, y), plus up to three quarters of a pixel to the right. y points up.
struct Pen {
    char32_t letter;
    float x, y;
    int quarter;
};

void addQuads(std::vector<Quad>& quads, const std::vector<Pen>& pens, Strike& strike, Size pixels)
{
    for (auto& pen : pens) {
        auto& [rect, corner] = strike.glyph(pen.letter, pen.quarter);
        if (rect.size == Size())
            continue;
        float width = rect.size.width / pixels.width, height = rect.size.height / pixels.height;
        float left = (pen.x + corner.x) / pixels.width, top = (pen.y + corner.y) / pixels.height;
        quads.push_back(makeQuad({ left, top - height, width, height }, rect));
    }
}

Size pixelsOfView()
{
    auto& director = Director::get();
    auto* view = director.getView();
    auto design = director.getWinSize();
    if (!view || design.width <= 0 || design.height <= 0)
        return { 1, 1 };
    return { view->viewport.size.width / design.width, view->viewport.size.height / design.height };
}

// Returns whether a label is evenly scaled and not rotated, as nearly all are. Only then are its letters aligned with
// the pixels.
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
    if (size > kLargestFont)
        flaw("A font of %g points is too large", size);
    m_fontName = font;
    m_fontSize = std::clamp(size, 1.f, kLargestFont);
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

std::vector<Label::Line> Label::getLines() const
{
    std::vector<Line> lines;
    lines.reserve(m_lines.size());
    auto box = getContentSize();
    float height = lineHeight(m_face, m_fontSize);
    float top = box.height - aligned(m_vertical, box.height - height * float(m_lines.size()));
    for (auto& line : m_lines) {
        Rect place(aligned(m_horizontal, box.width - line.width), top -= height, line.width, height);
        lines.push_back({ place, lines.empty() || (place.midY() >= 0 && place.midY() <= box.height) });
    }
    return lines;
}

void Label::makeLetters(Size pixels)
{
    m_stale = false;
    m_pixels = pixels;
    pixels = pixels * (1 / std::max(1.f, m_fontSize * pixels.height / kLargest));

    std::vector<Pen> pens;
    pens.reserve(m_letters.size());
    auto line = m_lines.begin();
    for (auto& [box, isDrawn] : getLines()) {
        auto [begin, end, width] = *line++;
        float x = box.minX() * pixels.width;
        float y = std::round((box.maxY() - m_face->ascent() * m_fontSize) * pixels.height);
        for (size_t i = begin; isDrawn && i < end; ++i) {
            char32_t letter = m_letters[i];
            // Letters are placed at quarters of a pixel, so that the gaps between them look even. Ideographs are so
            // wide that whole pixels are enough.
            float place = letter < 0x2E80 ? std::round(x * 4) / 4 : std::round(x);
            float column = std::floor(place);
            pens.push_back({ letter, column, y, int((place - column) * 4) });
            x += m_face->advance(letter) * m_fontSize * pixels.width;
        }
    }

    m_quads.clear();
    if (m_stroke > 0)
        addQuads(m_quads, pens, m_face->strike(m_fontSize * pixels.height, m_stroke * pixels.height), pixels);
    m_strokes = m_quads.size();
    addQuads(m_quads, pens, m_face->strike(m_fontSize * pixels.height, 0), pixels);

    // The sheet's version and size are read only now, since new letters may have made the sheet grow.
    m_version = GlyphSheet::version();
    if (auto* sheet = GlyphSheet::texture())
        for (auto& quad : m_quads)
            for (auto& corner : quad) {
                corner.u /= float(sheet->getPixelsWide());
                corner.v /= float(sheet->getPixelsHigh());
            }
}

void Label::draw()
{
    if (!m_face || m_letters.empty())
        return;

    // Letters are rendered at the size that they have on screen, so that they stay crisp. While a label grows or
    // shrinks, its letters are only scaled. They are rendered again when it has reached its new size.
    auto place = gl::transform();
    auto view = pixelsOfView();
    auto pixels = isUpright(place) ? view * place.a : view;
    bool settled = pixels == m_lastPixels;
    m_lastPixels = pixels;
    GlyphSheet::tidy();
    if (m_stale || m_version != GlyphSheet::version() || (settled && pixels != m_pixels))
        makeLetters(settled ? pixels : view);
    if (m_quads.empty())
        return;

    auto displayed = getDisplayedColor();
    auto tinted = [](int own, int parent) { return uint8_t(own * parent / 255); };
    for (size_t i = 0; i < m_quads.size(); ++i) {
        auto own = i < m_strokes ? m_strokeColor : m_fill;
        tint(m_quads[i], { tinted(own.r, displayed.r), tinted(own.g, displayed.g), tinted(own.b, displayed.b) },
            getDisplayedOpacity());
    }

    if (isUpright(place)) {
        place.tx = std::round(place.tx * view.width) / view.width;
        place.ty = std::round(place.ty * view.height) / view.height;
    }
    gl::TransformScope scope(place);
    gl::drawQuads(m_quads.data(), int(m_quads.size()), GlyphSheet::texture(), getProgram(), getBlendFunc());
}

}
