#include "walk/legibility.h"

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/scroll_view.h"
#include "Framework/ZQView.h"
#include "walk/text_pattern.h"
#include "walk/visible_nodes.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace walk {

namespace {

constexpr float kSmallest = 19.5f; // points; the design requires 20, so half a point is tolerated
constexpr float kSmallestCaption = 16; // points, for captions that are shrunk to fit their buttons
constexpr float kTolerance = 3; // points by which a text may overlap an outline or a thin border

// A visible node with its box in world coordinates. Nodes with a smaller depth are in front of others.
struct Shown {
    Node* node;
    size_t depth;
    Rect box;
    Rect clip; // the node can be seen only in this area: the window, or the visible part of a list around the node
    // For a text, a box for each line. The boxes are only half as high as the lines, so that lines may touch slightly.
    std::vector<Rect> lines = {};
    bool isCut = false; // whether the text has lines that aren't drawn
};

std::string quoted(Node& text)
{
    return format("%s \"%s\"", describe(text), inOneLine(*textOf(text)));
}

bool isMuch(const Rect& rect)
{
    return rect.size.width > kTolerance && rect.size.height > kTolerance;
}

Rect joined(const Rect& a, const Rect& b)
{
    Point low { std::min(a.minX(), b.minX()), std::min(a.minY(), b.minY()) };
    return { low, { std::max(a.maxX(), b.maxX()) - low.x, std::max(a.maxY(), b.maxY()) - low.y } };
}

std::vector<Label::Line> linesOf(const Node& text)
{
    if (auto* label = as<const Label>(&text))
        return label->getLines();
    const auto box = text.getContentSize();
    const float rim = box.height / 10; // a BitmapLabel's letters have an outline, which may touch other things
    return { { { rim, 0, box.width - 2 * rim, box.height }, true } };
}

Rect clipOf(const Node& node)
{
    Rect clip { {}, Director::get().getWinSize() };
    for (auto* above = node.getParent(); above; above = above->getParent())
        if (auto* view = as<ScrollView>(above); view && view->isClipping())
            clip = clip.intersection(view->viewRect());
    return clip;
}

// Returns the list that scrolls the node, or else the node's screen.
const Node* frameOf(const Node& node)
{
    const Node* screen = nullptr;
    for (auto* above = node.getParent(); above; above = above->getParent()) {
        if (auto* view = as<const ScrollView>(above); view && view->isClipping())
            return view;
        if (as<const ZQView>(above))
            screen = above;
    }
    return screen;
}

// Returns the area in which the node can be seen, now or after scrolling.
Rect reachOf(const Node& node)
{
    constexpr float kFar = 1'000'000;
    auto* list = as<const ScrollView>(frameOf(node));
    if (!list)
        return { {}, Director::get().getWinSize() };
    auto seen = list->viewRect();
    return list->getDirection() == ScrollView::Vertical ? Rect(seen.minX(), -kFar, seen.size.width, 2 * kFar)
                                                        : Rect(-kFar, seen.minY(), 2 * kFar, seen.size.height);
}

class Look {
public:
    explicit Look(Node& scene)
    {
        size_t depth = 0;
        for (auto* node : visibleBelow(scene)) {
            ++depth;
            if (auto* label = as<Label>(node))
                lookAtSize(*label, label->getFontSize(), kSmallest);
            else if (auto* caption = as<BitmapLabel>(node))
                lookAtSize(*caption, caption->getFontSize(), kSmallestCaption);
            auto toWorld = node->nodeToWorld();
            const bool isTurned = std::abs(toWorld.b) + std::abs(toWorld.c) > 0.001f;
            if (isTurned || node->getDisplayedOpacity() < 128)
                continue;
            Shown shown { node, depth, toWorld.apply(Rect({}, node->getContentSize())), clipOf(*node) };
            if (as<Sprite>(node) || as<NineSlice>(node))
                m_pictures.push_back(shown);
            else if (as<Label>(node) || as<BitmapLabel>(node))
                addText(shown, toWorld);
        }
        for (auto text = m_texts.begin(); text != m_texts.end(); ++text)
            if (!isCovered(text->box, 0, text->depth)) {
                lookAtRoom(*text);
                std::for_each(text + 1, m_texts.end(), [&](auto& behind) { lookAtBoth(*text, behind); });
            }
    }

    std::vector<IllegibleText> found;

private:
    void addText(Shown& text, const Transform& toWorld)
    {
        if (inOneLine(*textOf(*text.node)).empty())
            return; // not in use, such as the label for a third answer when a story offers only two
        for (auto [line, isDrawn] : linesOf(*text.node)) {
            text.isCut |= !isDrawn;
            line.origin.y += line.size.height / 4;
            line.size.height /= 2;
            line = toWorld.apply(line);
            text.box = text.lines.empty() ? line : joined(text.box, line);
            text.lines.push_back(line);
        }
        if (isMuch(text.box.intersection(text.clip)))
            m_texts.push_back(text);
    }

    bool isCovered(const Rect& box, size_t front, size_t behind) const
    {
        const Point middle { box.midX(), box.midY() };
        return std::ranges::any_of(m_pictures, [&](auto& picture) {
            return picture.depth > front && picture.depth < behind && picture.box.contains(middle)
                && picture.clip.contains(middle);
        });
    }

    void lookAtSize(Node& text, float size, float smallest)
    {
        const auto toWorld = text.nodeToWorld();
        // Multiplies the size by the length of the transformed vertical axis, so that rotated texts are measured
        // correctly.
        const float points = size * std::hypot(toWorld.c, toWorld.d);
        // A text of 1 point or less is at the start of an animation that enlarges it.
        const bool isSmall = points > 1 && points < smallest;
        if (isSmall && !textOf(text)->empty() && text.getDisplayedOpacity() && isInSight(text))
            found.push_back({ format("%s is too small: %g points", quoted(text), points), {} });
    }

    void lookAtRoom(const Shown& text)
    {
        auto lookIn = [&](const Rect& room, const std::string& name) {
            auto inside = text.box.intersection(room);
            const bool isWide = inside.size.width < text.box.size.width - kTolerance;
            const bool isHigh = inside.size.height < text.box.size.height - kTolerance;
            if (isWide || (isHigh && text.lines.size() > 1))
                found.push_back({ format("%s overflows %s", quoted(*text.node), name), text.box });
        };
        lookIn(reachOf(*text.node), "the visible area");
        auto picture = std::ranges::find_if(m_pictures, [&](auto& behind) {
            return behind.depth > text.depth && behind.box.contains({ text.box.midX(), text.box.midY() })
                && frameOf(*behind.node) == frameOf(*text.node);
        });
        // Only stretched backgrounds are sized to fit their text, so others aren't checked.
        if (picture != m_pictures.end() && as<NineSlice>(picture->node))
            lookIn(picture->box, describe(*picture->node));
        if (text.isCut)
            found.push_back({ format("%s is cut off", quoted(*text.node)), text.box });
    }

    void lookAtBoth(const Shown& text, const Shown& behind)
    {
        for (auto& line : text.lines)
            for (auto& other : behind.lines) {
                auto shared = line.intersection(other).intersection(text.clip).intersection(behind.clip);
                if (isMuch(shared) && !isCovered(shared, text.depth, behind.depth))
                    return found.push_back({ format("%s overlaps %s", quoted(*text.node), quoted(*behind.node)),
                        joined(text.box, behind.box) });
            }
    }

    std::vector<Shown> m_texts, m_pictures;
};

}

std::vector<IllegibleText> illegibleTexts()
{
    auto* scene = Director::get().getRunningScene();
    return viewsOnStage().empty() ? std::vector<IllegibleText>() : Look(*scene).found;
}

}
