/*
 * These functions read the present size and position of members and write new ones, so the content
 * must be filled in before they are called. fitWindow() and setButtonRow() both change the member
 * "window" and start from its current height, so repeated calls build on each other. fitWindow()
 * can only shrink a window, never enlarge it again.
 */
#include "GameUI/common/Arrange.h"

#include "Base/ZQStringTool.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/font.h"
#include "engine/ui/scroll_view.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/Placeholders.h"

#include <algorithm>

using namespace engine;

void showOrHide(ZQCCBNode& file, const std::string& label, const std::string& text)
{
    file.setLableTTF(label, text);
    file.setChildVisible(label, !text.empty());
}

void placeBehind(ZQCCBNode& file, const std::string& label, const std::string& first)
{
    constexpr float kGap = 8;
    file.with<Node>(first, [&](Node& before) {
        // The bounding box includes the scale of `first`, so a label that was drawn smaller leaves
        // no extra gap.
        file.setChildPosX(label, before.getPositionX() + before.getBoundingBox().size.width + kGap);
    });
}

void showVerticalText(ZQCCBNode& file, const std::string& label, const std::string& text)
{
    constexpr char32_t kFirstIdeograph = 0x2E80;
    constexpr float kRims = 28;
    auto* letters = file.member(label);
    if (!letters)
        return;
    // A single ideograph is enough to stack the whole text, including any Latin letters in it.
    const bool stacked = std::ranges::any_of(utf8::decode(text), [](char32_t c) { return c >= kFirstIdeograph; });
    const auto written = stacked ? ZQStringTool::GetPveLabelStr(text) : text;
    if (as<BitmapLabel>(letters))
        file.setLableBMFont(label, written);
    else
        file.setLableTTF(label, written);
    letters->setRotation(stacked ? 0 : 90);
    // The content size ignores rotation and scale, so turned text takes its width as its length. A
    // plate 228 high leaves a room of 200, and a text 250 long is scaled to 0.8. Shorter text gets
    // 1, which undoes an earlier reduction.
    const float length = stacked ? letters->getContentSize().height : letters->getContentSize().width;
    const float room = letters->getParent()->getContentSize().height - kRims;
    letters->setScale(room > 0 && length > room ? room / length : 1);
}

void centreVisible(ZQCCBNode& file, std::initializer_list<const char*> members, float step)
{
    std::vector<Node*> visible;
    for (auto* name : members)
        if (auto* member = file.member(name); member && member->isVisible())
            visible.push_back(member);
    // Three visible members with a step of 100 get -100, 0 and 100. Hidden ones leave no gap.
    for (float x = step * (1 - float(visible.size())) / 2; auto* member : visible) {
        member->setPositionX(x);
        x += step;
    }
}

void fitWindow(ZQCCBNode& file, const std::string& list, float leastHeight)
{
    auto* window = file.member("window");
    auto* view = file.member<ScrollView>(list);
    if (!window || !view)
        return;
    const auto room = view->getViewSize();
    // A view 400 high with content of 250 and a least height of 300 has 100 to spare. Content that
    // fills the view leaves nothing to remove.
    const float spare = room.height - std::max(view->getContentSize().height, leastHeight);
    const float foot = view->getPositionY(), top = foot + room.height;
    if (spare <= 0)
        return;
    auto shorten = [spare](Node& part) {
        const auto size = part.getContentSize();
        part.setContentSize({ size.width, size.height - spare });
    };
    for (Node* part : window->getChildren()) {
        const auto box = part->getBoundingBox();
        const float y = part->getPositionY();
        // Parts at or below the list's foot stay where they are. The view itself gets its new size
        // at the end.
        if (part == view || y <= foot)
            continue;
        if (y >= top) {
            part->setPositionY(y - spare);
        } else if (box.minY() <= foot && box.maxY() >= top) { // the frame around the list
            shorten(*part);
            // A part shrinks around its anchor. Moving it down by the anchor's share, 50 of 100
            // for a centred one, keeps its lower edge in place.
            part->setPositionY(y - spare * part->getAnchorPoint().y);
        } else { // the text that is visible if the list is empty
            // The part keeps its relative height within the list: with a foot of 50, a room of 400
            // and 100 to spare, y goes from 250 to 200, still the middle.
            part->setPositionY(foot + (y - foot) * (1 - spare / room.height));
        }
    }
    shorten(*window);
    view->setViewSize({ room.width, room.height - spare });
}

void setButtonRow(ZQCCBNode& file, bool present)
{
    constexpr float kHeight = 72;
    auto* window = file.member("window");
    if (!window)
        return;
    const float change = present ? kHeight : -kHeight;
    // All parts move by the change in height, so they keep their distance to the upper edge and
    // the room appears or disappears at the bottom.
    for (Node* part : window->getChildren())
        part->setPositionY(part->getPositionY() + change);
    const auto size = window->getContentSize();
    window->setContentSize({ size.width, size.height + change });
}

void showRichText(ZQCCBNode& file, const std::string& holder, const std::string& markup)
{
    auto size = file.getChildContentSize(holder);
    fillPlaceholder(file, holder, ZQText::Create(markup, int(size.width), 24, -1))->setPosition(0, size.height);
}
