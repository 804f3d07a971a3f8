/*
 * Reads the tree of nodes to tell what is on the screen, where it is, and how to name it in
 * messages. visibleBelow and textsIn walk the tree from front to back, whereas describeStage goes
 * from back to front and builds its report from factsOf and describeChildren. Both ways rely on
 * textOf for a node's own text and treat a rich text or an edit box as one piece. Positions and
 * sight are worked out from areaOf, which corrects the sizes of special nodes. Nothing here plays
 * frames or taps, and the returned node pointers don't keep their nodes alive.
 */
#include "walk/visible_nodes.h"

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "engine/base/type_name.h"
#include "engine/draw/progress_timer.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/table_view.h"
#include "Extensions/ZQText.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQView.h"
#include "walk/finger.h"
#include "walk/names.h"
#include "walk/text_pattern.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using namespace engine;

namespace walk {

namespace {

// Adds children before their parent, and later siblings before earlier ones, which gives the order
// from front to back. A hidden child takes everything below it out of the result. The starting
// node itself is neither added nor tested.
void gatherVisible(Node& node, std::vector<Node*>& nodes)
{
    for (auto& child : node.getChildren() | std::views::reverse)
        if (child->isVisible()) {
            gatherVisible(*child, nodes);
            nodes.push_back(child);
        }
}

// Returns the whole text, line by line. Each piece with a style of its own is a label. A link's label is inside a menu
// item, so the position of the menu item is used.
std::string richText(ZQText& rich)
{
    std::vector<std::pair<Point, Label*>> pieces;
    for (auto* node : visibleBelow(rich))
        if (auto* label = as<Label>(node))
            pieces.emplace_back((label->getParent() == &rich ? label : label->getParent())->getPosition(), label);
    // Sorts from top to bottom, then from left to right; y grows upwards, hence the minus sign.
    // Pieces at (0,-20), (50,0) and (0,0) are read as (0,0), (50,0), (0,-20), with a line break
    // before the last, where y changes.
    std::ranges::sort(pieces, {}, [](auto& piece) { return std::pair { -piece.first.y, piece.first.x }; });
    std::string text;
    for (size_t i = 0; i < pieces.size(); ++i)
        text += (i > 0 && pieces[i].first.y != pieces[i - 1].first.y ? "\n" : "") + pieces[i].second->getString();
    return text;
}

// Whether the labels inside the node are only pieces of a single text.
bool isOneText(Node& node)
{
    return as<ZQText>(&node) || as<EditBox>(&node);
}

// Texts of children come before the node's own, so the frontmost come first. Pieces of a rich text
// or an edit box are not visited, or they would be listed again beside the whole text.
void gatherTexts(Node& node, std::vector<ShownText>& texts)
{
    if (!node.isVisible())
        return;
    for (auto& child : node.getChildren() | std::views::reverse)
        if (!isOneText(node))
            gatherTexts(*child, texts);
    // Fading is tested for each node's own text only, after its children have been visited, so a
    // faded node doesn't hide them by itself.
    if (auto text = textOf(node); text && !text->empty() && node.getDisplayedOpacity() > 0)
        texts.push_back({ &node, *text });
    if (as<ZQText>(&node)) // also adds each link within the text separately, so that a step can tap it
        for (auto* piece : visibleBelow(node))
            if (auto* label = as<Label>(piece); label && label->getParent() != &node)
                texts.push_back({ label, label->getString() });
}

// A scroll view counts with the window it shows, not with its content. A ZQText extends downwards
// from its origin: with a height of 40 it covers y from -40 to 0, so its middle is at -20.
Rect areaOf(const Node& node) // in the node's own coordinates
{
    auto* view = as<const ScrollView>(&node);
    auto size = view ? view->getViewSize() : node.getContentSize();
    return { { 0, as<const ZQText>(&node) ? -size.height : 0 }, size };
}

// Edges that only touch count as overlapping, so even a node without any size can be in sight.
bool overlap(const Rect& a, const Rect& b)
{
    return a.minX() <= b.maxX() && b.minX() <= a.maxX() && a.minY() <= b.maxY() && b.minY() <= a.maxY();
}

// An EditBox would also pass as a Button, so it is excluded here and keeps its own type name.
std::string classOf(const Node& node)
{
    return as<const Button>(&node) && !as<const EditBox>(&node) ? "button" : typeName(typeid(node));
}

// Returns what can be said about a node besides its name, such as "button at 320,480", or an empty string.
std::string factsOf(Node& node)
{
    auto middle = middleOf(node);
    auto place = format("at %d,%d", std::lround(middle.x), std::lround(middle.y));
    if (auto* view = as<ZQView>(&node))
        return nameOfView(view->viewID()) + ", " + classOf(node);
    if (auto* row = as<TableCell>(&node))
        return format("[%d]", row->getIndex());
    if (auto* list = as<TableView>(&node))
        return format("list of %d rows %s", rowsOf(*list), place);
    if (auto* control = as<Control>(&node)) {
        auto obstacle = obstacleTo(*control, middle);
        auto text = as<EditBox>(&node) ? " \"" + readingOf(node) + '"' : "";
        return format("%s%s %s%s", classOf(node), text, place, obstacle.empty() ? "" : ", " + obstacle);
    }
    if (as<ProgressTimer>(&node))
        return readingOf(node);
    auto text = textOf(node);
    // A nameless node with an empty text yields no facts, so describeChildren passes over it. With
    // a name, the empty text is worth reporting and appears as "".
    if (!text || (text->empty() && node.getName().empty()))
        return "";
    return format("\"%s\"%s", inOneLine(*text),
        !node.getDisplayedOpacity() ? ", faded"
            : !isInSight(node)      ? ", out of sight"
                                    : "");
}

// Describes a node's children. Those that have only a name share a line.
void describeChildren(Node& node, const std::string& indent, std::string& lines, std::string& bareNames)
{
    for (auto& child : node.getChildren()) {
        if (!child->isVisible())
            continue;
        auto& name = child->getName();
        auto facts = factsOf(*child);
        // There is nothing to say about this node, so its children are described as if they
        // belonged to its parent, at the same indent.
        if (name.empty() && facts.empty()) {
            describeChildren(*child, indent, lines, bareNames);
            continue;
        }
        std::string below, bareBelow;
        if (!isOneText(*child))
            describeChildren(*child, indent + "  ", below, bareBelow);
        // The name can't be empty here, because that case was handled above. Names from below move
        // up along with it: a "panel" that holds only "bg" and "frame" adds " panel bg frame" to
        // the parent's line.
        if (facts.empty() && below.empty()) {
            bareNames += ' ' + name + bareBelow;
            continue;
        }
        lines += indent + name + (name.empty() || facts.empty() ? "" : ": ") + facts + '\n' + below;
        if (!bareBelow.empty())
            lines += indent + "  also:" + bareBelow + '\n';
    }
}

}

std::vector<Node*> visibleBelow(Node& node)
{
    std::vector<Node*> nodes;
    gatherVisible(node, nodes);
    return nodes;
}

std::vector<ShownText> textsIn(Node& node)
{
    std::vector<ShownText> texts;
    gatherTexts(node, texts);
    return texts;
}

// No value means that this kind of node has no text of its own; an empty string means that it has
// one which is empty at the moment.
std::optional<std::string> textOf(Node& node)
{
    if (auto* label = as<Label>(&node))
        return label->getString();
    if (auto* label = as<BitmapLabel>(&node))
        return label->getString();
    if (auto* box = as<EditBox>(&node))
        return box->getText();
    if (auto* rich = as<ZQText>(&node))
        return richText(*rich);
    return {};
}

std::string readingOf(Node& node)
{
    if (auto* bar = as<ProgressTimer>(&node))
        return format("%d%%", std::lround(bar->getPercentage()));
    // The result of textOf can be used without a test, because it returns a value for both kinds
    // that isOneText accepts.
    if (isOneText(node))
        return inOneLine(*textOf(node));
    std::string reading;
    // Bars inside the node are left out; a percentage is given only if the bar itself is asked
    // for.
    for (auto& child : node.getChildren())
        if (child->isVisible() && !as<ProgressTimer>(child.get()))
            reading += ' ' + readingOf(*child);
    // Squeezes the blanks that empty children leave behind: "Lv" with the children "" and "5"
    // gives "Lv 5".
    return inOneLine((node.getDisplayedOpacity() ? textOf(node).value_or("") : "") + reading);
}

Point middleOf(const Node& node)
{
    auto area = areaOf(node);
    // A row may have no size of its own. Its list, two levels up, then supplies the size through
    // the data source; for a row of 600 by 80, the middle is at 300,40 from the row's origin.
    if (auto* row = as<const TableCell>(&node); row && area.size == Size {} && row->getParent())
        if (auto* list = as<TableView>(row->getParent()->getParent()); list && list->getDataSource())
            area.size = list->getDataSource()->tableCellSizeForIndex(list, row->getIndex());
    return node.toWorldSpace(area.origin + Point { area.size.width / 2, area.size.height / 2 });
}

// Looks only at positions. Whether the node is hidden, faded or covered by another one must be
// asked elsewhere.
bool isInSight(const Node& node)
{
    auto area = areaOf(node);
    auto a = node.toWorldSpace(area.origin), b = node.toWorldSpace({ area.maxX(), area.maxY() });
    // A negative scale can swap the two corners, so the smaller coordinate becomes the origin.
    // Corners at x 200 and 120 give a box from 120 with a width of 80.
    Rect box { std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y) };
    // Lists can be nested, so the box must overlap the window of each clipping view above it, not
    // just the nearest.
    for (auto* above = node.getParent(); above; above = above->getParent())
        if (auto* view = as<ScrollView>(above); view && view->isClipping() && !overlap(box, view->viewRect()))
            return false;
    return overlap(box, { {}, Director::get().getWinSize() });
}

int rowsOf(TableView& list)
{
    return list.getDataSource() ? list.getDataSource()->numberOfCellsInTableView(&list) : 0;
}

// Finds views only as children of the scene's layers, not deeper ones. Hidden views are included.
// Walk::frame calls this after every step to notice new screens.
std::vector<unsigned> viewsOnStage()
{
    std::vector<unsigned> ids;
    if (auto* scene = Director::get().getRunningScene())
        for (auto& layer : scene->getChildren())
            for (Node* node : layer->getChildren())
                if (auto* view = as<ZQView>(node))
                    ids.push_back(view->viewID());
    return ids;
}

// The sign of waiting is a child in the scene's waiting layer. Without a current scene the answer
// is no.
bool isWaitingForServer()
{
    auto* current = ZQSceneManager::Shared()->CurrScene();
    return current && current->getNetWaitingLayer()->getChildrenCount() > 0;
}

std::string describe(Node& node)
{
    auto words = node.getName().empty() ? "the " + classOf(node) : node.getName();
    // Starts at the node itself, so a view is described by its own name alone; for other nodes the
    // nearest view above is named.
    for (auto* above = &node; above; above = above->getParent())
        if (auto* view = as<ZQView>(above))
            return (view == &node ? "" : words + " of ") + nameOfView(view->viewID());
    return words;
}

std::string describeStage()
{
    std::string lines, bareNames;
    if (auto* scene = Director::get().getRunningScene())
        describeChildren(*scene, "  ", lines, bareNames);
    return "On stage, from back to front:\n" + lines + (bareNames.empty() ? "" : "  also:" + bareNames + '\n');
}

}
