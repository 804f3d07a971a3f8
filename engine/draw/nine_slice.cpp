/*
 * Draws a picture onto a node of another size as up to nine quads, so that the corners keep their
 * size and the strips between them stretch. The create functions and setters just store a frame
 * and insets. The geometry is worked out afresh in each draw(), which calls divide() once per axis
 * and combines the two results into a grid, so a change of size, insets or frame needs no further
 * call.
 */
#include "engine/draw/nine_slice.h"

#include "engine/draw/sprite.h"

#include <algorithm>

namespace engine {

namespace {
// Where a picture is cut into three parts along one axis. Both arrays have the four borders of the parts: `part` as
// fractions of the trimmed picture, and `place` as positions on the node.
struct Borders {
    float part[4], place[4];
};

// Works in three measures: the untrimmed picture (`full`), its trimmed part and the node (`size`).
// With full and trimmed 30, no offset, no insets and size 100, the cuts are at 0, 10, 20 and 30
// and are placed at 0, 10, 90 and 100.
Borders divide(float full, float trimmed, float offset, float low, float high, float size)
{
    if (low + high <= 0)
        low = high = full / 3;
    low = std::clamp(low, 0.0f, full);
    high = std::clamp(high, 0.0f, full - low);
    // If the node is smaller than its corners, they're squeezed.
    float squeeze = low + high > size ? std::max(size, 0.0f) / (low + high) : 1;
    float middle = full - low - high;
    // With the same picture and size 10, this is 0: both inner borders land on 5, and draw() skips
    // the middle.
    float stretch = middle > 0 ? (size - (low + high) * squeeze) / middle : 0;
    auto onNode = [&](float at) {
        if (at <= low)
            return at * squeeze;
        if (at <= full - high)
            return low * squeeze + (at - low) * stretch;
        return size - (full - at) * squeeze;
    };

    Borders borders;
    float begin = (full - trimmed) / 2 + offset, end = begin + trimmed;
    // The inner borders are kept inside the trimmed part. If trimming removed a whole corner, two
    // borders coincide and draw() leaves that strip out.
    float at[] = { begin, std::clamp(low, begin, end), std::clamp(full - high, begin, end), end };
    for (int i = 0; i < 4; ++i) {
        borders.part[i] = trimmed > 0 ? (at[i] - begin) / trimmed : 0;
        borders.place[i] = onNode(at[i]);
    }
    return borders;
}
}

NineSlice* NineSlice::create(const std::string& file, const Insets& insets)
{
    auto* texture = TextureCache::load(file);
    return texture ? createWithFrame(SpriteFrame::create(texture, { {}, texture->getContentSize() }), insets) : nullptr;
}

NineSlice* NineSlice::createWithFrame(SpriteFrame* frame, const Insets& insets)
{
    auto* node = create();
    return node->initWithFrame(frame, insets) ? node : nullptr;
}

NineSlice* NineSlice::createWithFrameName(const std::string& name, const Insets& insets)
{
    return createWithFrame(FrameCache::frame(name), insets);
}

NineSlice::NineSlice()
{
    Node::setAnchorPoint({ 0.5f, 0.5f });
    setBlendFunc({ GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA });
}

bool NineSlice::initWithFrame(SpriteFrame* frame, const Insets& insets)
{
    if (!frame)
        return false;
    m_frame = frame;
    m_insets = insets;
    setContentSize(frame->getOriginalSize());
    return true;
}

void NineSlice::setInsets(const Insets& insets)
{
    m_insets = insets;
}

void NineSlice::setFrame(SpriteFrame* frame)
{
    if (!frame)
        return;
    // Only a first frame can set the size, and only if the node has none yet.
    if (!m_frame && getContentSize() == Size {})
        setContentSize(frame->getOriginalSize());
    m_frame = frame;
}

void NineSlice::updateWithBatch(SpriteBatch* batch, const Rect& rect, bool rotated, const Insets& insets)
{
    if (!batch)
        return;
    auto* texture = batch->getTexture();
    auto part = rect.size == Size {} ? Rect({}, texture->getContentSize()) : rect;
    setFrame(SpriteFrame::create(texture, part, rotated, {}, part.size));
    m_insets = insets;
}

void NineSlice::draw()
{
    if (!m_frame)
        return;
    auto& rect = m_frame->getRect();
    auto full = m_frame->getOriginalSize(), size = Node::getContentSize();
    auto offset = m_frame->getOffset();
    auto x = divide(full.width, rect.size.width, offset.x, m_insets.left, m_insets.right, size.width);
    auto y = divide(full.height, rect.size.height, offset.y, m_insets.bottom, m_insets.top, size.height);

    Quad whole;
    showPart(whole, m_frame->getTexture(), rect, m_frame->isRotated());
    tint(whole, getDisplayedColor(), getDisplayedOpacity());
    Quad parts[9];
    int count = 0;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (x.place[column] == x.place[column + 1] || y.place[row] == y.place[row + 1])
                continue;
            for (int i = 0; i < 4; ++i) {
                // Corners run top left, bottom left, top right, bottom right: i / 2 picks the side
                // and i % 2 the height, with rows counted from the bottom.
                int right = column + i / 2, up = row + 1 - i % 2;
                auto& corner = parts[count][i] = pointIn(whole, x.part[right], y.part[up]);
                corner.x = x.place[right];
                corner.y = y.place[up];
            }
            ++count;
        }
    gl::drawQuads(parts, count, m_frame->getTexture(), getProgram(), getBlendFunc());
}

}
