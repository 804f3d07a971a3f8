#include "engine/draw/culling.h"

#include "engine/draw/coverage.h"
#include "engine/draw/shader_names.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine::gl {

bool Batch::isPlain() const
{
    static auto* plain = Program::standard(kShaderPositionTextureColor);
    return program == plain;
}

namespace {
constexpr int kSmallestSquare = 16; // pixels
constexpr int kColumns = 64; // the maximum, since a row of squares is stored in the bits of a 64-bit number
constexpr int kWorthAQuad = 4; // a part of a quad is cut off only if that saves at least this many squares
constexpr float kWorthTurnedParts = 96 * 96; // pixels: smaller rotated quads are drawn whole
constexpr float kNothing = 0.002f; // pixels; too small a distance to change a colour

using Row = uint64_t;

Row bits(int from, int to)
{
    auto below = [](int bit) { return bit >= 64 ? ~Row(0) : (Row(1) << bit) - 1; };
    return to > from ? below(to) & ~below(from) : 0;
}

// A range along one axis of the viewport, in pixels.
struct Range {
    float low, high;

    float size() const { return high - low; }
    Range operator&(Range o) const { return { std::max(low, o.low), std::min(high, o.high) }; }
};

// The positions of two opposite sides of a quad along one axis, in pixels. `at0` may be greater than `at1`. `shareAt`
// returns how far a pixel is on the way from `at0` to `at1`, from 0 to 1.
struct Side {
    float at0, at1;

    Range range() const { return { std::min(at0, at1), std::max(at0, at1) }; }
    float shareAt(float pixel) const { return std::clamp((pixel - at0) / (at1 - at0), 0.0f, 1.0f); }
};

struct Squares {
    int left, bottom, right, top; // the last two are exclusive

    int count() const { return (right - left) * (top - bottom); }
    Squares with(Squares o) const
    {
        return { std::min(left, o.left), std::min(bottom, o.bottom), std::max(right, o.right), std::max(top, o.top) };
    }
};

bool isOneColour(const Quad& q)
{
    return std::ranges::all_of(
        q, [&](auto& v) { return v.r == q[0].r && v.g == q[0].g && v.b == q[0].b && v.a == q[0].a; });
}

bool isUpright(const Quad& q)
{
    return q[0].x == q[1].x && q[2].x == q[3].x && q[0].y == q[2].y && q[1].y == q[3].y && q[0].x != q[2].x
        && q[0].y != q[1].y && isOneColour(q);
}

// Cuts a part out of a quad. The part's edges are given as fractions of the quad's width and height, counted from the
// quad's bottom left corner.
Quad cutAt(const Quad& whole, float left, float right, float bottom, float top)
{
    Quad part = whole;
    for (size_t i = 0; i < 4; ++i) {
        float x = i >= 2 ? right : left, y = i % 2 ? bottom : top;
        for (auto value : { &Vertex::x, &Vertex::y, &Vertex::u, &Vertex::v })
            part[i].*value = std::lerp(
                std::lerp(whole[1].*value, whole[3].*value, x), std::lerp(whole[0].*value, whole[2].*value, x), y);
    }
    return part;
}

Quad cut(const Quad& whole, Side x, Side y, Range partX, Range partY)
{
    auto [left, right] = std::minmax({ x.shareAt(partX.low), x.shareAt(partX.high) });
    auto [bottom, top] = std::minmax({ y.shareAt(partY.low), y.shareAt(partY.high) });
    return cutAt(whole, left, right, bottom, top);
}

// The viewport, divided into squares. Quads are added front to back, and hide those that are added later.
class View {
public:
    View(const Matrix& matrix, const Box& viewport)
        : m_matrix(matrix)
        , m_viewport(viewport)
        , m_side(std::max(kSmallestSquare, (viewport.width + kColumns - 1) / kColumns))
        , m_hidden(size_t((viewport.height + m_side - 1) / m_side))
        , m_wanted(m_hidden.size())
    {
    }

    void setScissor(const std::optional<Box>& box)
    {
        m_seenX = { 0, float(m_viewport.width) };
        m_seenY = { 0, float(m_viewport.height) };
        if (!box)
            return;
        float x = float(box->x - m_viewport.x), y = float(box->y - m_viewport.y);
        m_seenX = m_seenX & Range { x, x + float(box->width) };
        m_seenY = m_seenY & Range { y, y + float(box->height) };
    }

    // Adds the visible parts of the quad to `parts`.
    void add(const Quad& quad, const Batch& batch, std::vector<Quad>& parts)
    {
        Range spanX { INFINITY, -INFINITY }, spanY = spanX;
        for (auto& corner : quad) {
            float x = pixelX(corner.x), y = pixelY(corner.y);
            spanX = { std::min(spanX.low, x), std::max(spanX.high, x) };
            spanY = { std::min(spanY.low, y), std::max(spanY.high, y) };
        }
        auto seenX = spanX & m_seenX, seenY = spanY & m_seenY;
        if (!(seenX.size() > 0 && seenY.size() > 0))
            return;
        auto squares = around(seenX, seenY);
        int wanted = 0;
        for (int row = squares.bottom; row < squares.top; ++row)
            wanted += std::popcount(m_wanted[size_t(row)] = bits(squares.left, squares.right) & ~m_hidden[size_t(row)]);
        if (wanted == 0)
            return;
        if (std::min(seenX.size(), seenY.size()) < float(m_side) * 2)
            return parts.push_back(quad);
        if (!isUpright(quad))
            return addTurned(quad, batch, seenX.size() * seenY.size(), parts);

        Side x { pixelX(quad[0].x), pixelX(quad[2].x) }, y { pixelY(quad[1].y), pixelY(quad[0].y) };
        wanted -= lookAt(quad, batch, x, y, squares, seenX, seenY);
        if (wanted == 0)
            return;
        int saved = squares.count() - wanted;
        if (saved < kWorthAQuad)
            return parts.push_back(quad);
        m_pieces.clear();
        findPieces(squares);
        if (int(m_pieces.size() - 1) * kWorthAQuad > saved) {
            auto all = m_pieces.front();
            for (auto& piece : m_pieces)
                all = all.with(piece);
            m_pieces.assign(1, all);
        }
        for (auto& piece : m_pieces)
            parts.push_back(
                cut(quad, x, y, { edge(piece.left), edge(piece.right) }, { edge(piece.bottom), edge(piece.top) }));
    }

private:
    // Cuts a rotated quad along its own sides, to leave out transparent borders and large transparent holes.
    void addTurned(const Quad& quad, const Batch& batch, float pixels, std::vector<Quad>& parts)
    {
        // An odd number, so that no parts meet in the quad's centre. Many pictures rotate about it, and a seam could
        // show.
        constexpr int kParts = 9;
        auto* coverage = Coverage::of(batch.texture);
        if (!coverage || !batch.leavesClearPartsOut() || !isOneColour(quad) || pixels < kWorthTurnedParts)
            return parts.push_back(quad);
        auto between = [&](Squares part) {
            auto at = [](int i) { return float(i) / kParts; };
            return cutAt(quad, at(part.left), at(part.right), at(part.bottom), at(part.top));
        };
        m_pieces.clear();
        Squares all { kParts, kParts, 0, 0 };
        for (int y = 0; y < kParts; ++y)
            for (int x = 0; x < kParts; ++x) {
                Squares piece { x, y, x + 1, y + 1 };
                auto part = between(piece);
                if (!isSeen(alphaOf(*coverage, *batch.texture, part[1], part[2]), quad))
                    continue;
                m_pieces.push_back(piece);
                all = all.with(piece);
            }
        if (int(m_pieces.size()) * 2 > all.count())
            m_pieces.assign(1, all);
        // The pieces aren't joined into larger ones, because gaps could show between neighbours of different sizes.
        for (auto& piece : m_pieces)
            parts.push_back(all.count() == kParts * kParts && m_pieces.size() == 1 ? quad : between(piece));
    }

    // Colours have 256 levels. A quad can't be seen if it changes the colours behind it by less than half a level.
    static bool isSeen(int alpha, const Quad& quad)
    {
        auto& v = quad[0];
        return alpha * std::max({ v.r, v.g, v.b, v.a }) > 126;
    }

    // Returns the greatest alpha of the texture between two points, including the texels next to them, which linear
    // filtering mixes in.
    static uint8_t alphaOf(const Coverage& coverage, const Texture& texture, const Vertex& a, const Vertex& b)
    {
        auto width = float(texture.getPixelsWide()), height = float(texture.getPixelsHigh());
        auto first = [](float one, float other, float size) {
            return int(std::floor(std::min(one, other) * size - 0.5f + kNothing));
        };
        auto last = [](float one, float other, float size) {
            return int(std::ceil(std::max(one, other) * size - 0.5f - kNothing));
        };
        return coverage.of(
            first(a.u, b.u, width), first(a.v, b.v, height), last(a.u, b.u, width), last(a.v, b.v, height));
    }

    float pixelX(float x) const { return (m_matrix[0] * x + m_matrix[12] + 1) / 2 * float(m_viewport.width); }
    float pixelY(float y) const { return (m_matrix[5] * y + m_matrix[13] + 1) / 2 * float(m_viewport.height); }
    float edge(int square) const { return float(square * m_side); }

    Squares around(Range x, Range y) const
    {
        auto side = float(m_side);
        return { int(x.low / side), int(y.low / side), int(std::ceil(x.high / side)),
            std::min(int(std::ceil(y.high / side)), int(m_hidden.size())) };
    }

    // Returns the squares that lie completely in the range. A pixel counts as inside if its centre is.
    Squares within(Range x, Range y) const
    {
        auto first = [this](float low) { return int(std::ceil((low - 0.49f) / float(m_side))); };
        auto last = [this](float high, int end) {
            return high > float(end) - 0.49f ? (end + m_side - 1) / m_side : int((high + 0.49f) / float(m_side));
        };
        return { first(x.low), first(y.low), last(x.high, m_viewport.width), last(y.high, m_viewport.height) };
    }

    // Removes from `m_wanted` the squares where the quad is transparent, and returns how many. Marks squares where the
    // quad is opaque as hidden for the quads behind it.
    int lookAt(const Quad& quad, const Batch& batch, Side x, Side y, Squares squares, Range seenX, Range seenY)
    {
        bool hides = batch.isOver() && quad[0].a == 255;
        auto& texture = *batch.texture;
        auto* coverage = Coverage::of(&texture);
        if (!coverage || !batch.leavesClearPartsOut())
            return 0;
        auto full = within(seenX, seenY);
        auto fullColumns = bits(full.left, full.right);
        if (coverage->isOpaque()) {
            for (int row = full.bottom; hides && row < full.top; ++row)
                m_hidden[size_t(row)] |= fullColumns;
            return 0;
        }

        int clear = 0;
        // The centres of a square's first and last pixel.
        auto middles = [&](int square, Range whole) {
            return Range { edge(square) + 0.5f, edge(square + 1) - 0.5f } & whole;
        };
        auto pointAt = [&](float atX, float atY) { // linear interpolation is exact, because the quad is upright
            Vertex point;
            for (auto value : { &Vertex::u, &Vertex::v })
                point.*value =
                    quad[1].*value + (quad[3].*value - quad[1].*value) * atX + (quad[0].*value - quad[1].*value) * atY;
            return point;
        };
        for (int row = squares.bottom; row < squares.top; ++row) {
            auto inY = middles(row, y.range());
            float y0 = y.shareAt(inY.low), y1 = y.shareAt(inY.high);
            Row opaque = 0;
            for (Row left = m_wanted[size_t(row)]; left; left &= left - 1) {
                int column = std::countr_zero(left);
                auto inX = middles(column, x.range());
                auto alpha =
                    alphaOf(*coverage, texture, pointAt(x.shareAt(inX.low), y0), pointAt(x.shareAt(inX.high), y1));
                if (!isSeen(alpha, quad)) {
                    m_wanted[size_t(row)] &= ~(Row(1) << column);
                    ++clear;
                } else if (alpha == Coverage::kOpaque)
                    opaque |= Row(1) << column;
            }
            if (hides && row >= full.bottom && row < full.top)
                m_hidden[size_t(row)] |= opaque & fullColumns;
        }
        return clear;
    }

    // Combines the wanted squares into rectangles.
    void findPieces(Squares squares)
    {
        for (int row = squares.bottom; row < squares.top; ++row)
            while (auto wanted = m_wanted[size_t(row)]) {
                int left = std::countr_zero(wanted), right = left + std::countr_one(wanted >> left);
                auto run = bits(left, right);
                int top = row;
                for (; top < squares.top && (m_wanted[size_t(top)] & run) == run; ++top)
                    m_wanted[size_t(top)] &= ~run;
                m_pieces.push_back({ left, row, right, top });
            }
    }

    const Matrix& m_matrix;
    Box m_viewport;
    int m_side;
    std::vector<Row> m_hidden, m_wanted;
    std::vector<Squares> m_pieces;
    Range m_seenX {}, m_seenY {};
};

// A shade is a translucent black quad, here in the batch with the index `last`. Returns whether the quads behind the
// shade can be darkened one by one, so that the shade needn't be drawn. It can't if one of these quads
// is drawn with additive blending: its colour is cut off at white before the shade darkens it, not afterwards.
bool canDarken(const std::vector<Batch>& batches, size_t last)
{
    return std::all_of(
        batches.begin(), batches.begin() + ptrdiff_t(last) + 1, [](auto& batch) { return batch.isOver(); });
}
}

void cullHidden(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix, const Box& viewport)
{
    static auto& shown = *new std::vector<Quad>; // static, so that it keeps its capacity
    shown.clear();
    View view(matrix, viewport);
    for (size_t i = batches.size(); i--;) {
        auto& batch = batches[i];
        size_t begin = i ? batches[i - 1].end : 0, before = shown.size();
        view.setScissor(batch.scissor);
        for (size_t at = batch.end; at-- > begin;)
            if (batch.isPlain())
                view.add(quads[at], batch, shown);
            else
                shown.push_back(quads[at]);
        batch.end = shown.size() - before; // the number of the batch's quads; the loop below turns it into an index
    }
    std::ranges::reverse(shown);
    size_t end = 0;
    for (auto& batch : batches)
        batch.end = end += batch.end;
    std::swap(quads, shown);
}

void darkenInPlaceOfShades(std::vector<Batch>& batches, std::vector<Quad>& quads, const Matrix& matrix)
{
    auto isShade = [](const Batch& batch, const Quad& quad) {
        return batch.isOver() && !batch.scissor && Coverage::isOpaque(batch.texture) && quad[0].a < 255 && quad[0].a > 0
            && isOneColour(quad) && !quad[0].r && !quad[0].g && !quad[0].b;
    };
    auto coversView = [&](const Quad& quad) {
        // The matrix maps the visible area to the range from -1 to 1.
        float left = matrix[0] * quad[1].x + matrix[12], right = matrix[0] * quad[2].x + matrix[12];
        float bottom = matrix[5] * quad[1].y + matrix[13], top = matrix[5] * quad[2].y + matrix[13];
        constexpr float kEdge = 0.9999f;
        return isUpright(quad) && left <= -kEdge && bottom <= -kEdge && right >= kEdge && top >= kEdge;
    };
    // Returns whether the shade covers all quads behind it. Then these quads can be darkened instead, even if the shade
    // doesn't cover the whole view, for example while the scene shakes.
    auto coversAll = [&](const Quad& quad, size_t behind) {
        Point corner { quad[1].x, quad[1].y };
        Point x = Point { quad[3].x, quad[3].y } - corner, y = Point { quad[0].x, quad[0].y } - corner;
        auto toShares = Transform { x.x, x.y, y.x, y.y, corner.x, corner.y }.inverse();
        auto isInside = [&](auto& v) {
            auto at = toShares.apply(Point { v.x, v.y });
            constexpr float kEdge = 0.0001f;
            return std::min(at.x, at.y) >= -kEdge && std::max(at.x, at.y) <= 1 + kEdge;
        };
        return std::all_of(quads.begin(), quads.begin() + ptrdiff_t(behind),
            [&](auto& other) { return std::ranges::all_of(other, isInside); });
    };
    float light = 1;
    for (size_t i = batches.size(); i--;) {
        auto& batch = batches[i];
        size_t begin = i ? batches[i - 1].end : 0;
        for (size_t at = batch.end; at-- > begin;) {
            auto& quad = quads[at];
            if (light < 1)
                for (auto& corner : quad)
                    for (auto* part : { &corner.r, &corner.g, &corner.b })
                        *part = uint8_t(std::lround(float(*part) * light));
            if (isShade(batch, quad) && canDarken(batches, i) && (coversView(quad) || coversAll(quad, at))) {
                light *= float(255 - quad[0].a) / 255;
                quad = {}; // draws nothing
                for (auto& corner : quad)
                    corner.a = 0;
            }
        }
    }
}

}
