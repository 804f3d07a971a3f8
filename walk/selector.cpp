/*
 * Finds the nodes that a step names, in the scene that is running. find() goes through the
 * selector part by part: names and captions are searched below all nodes found so far, while a row
 * is taken from the first of them. The first part without a match ends the search, and its reason
 * is returned in words. Finding a row may scroll its list, so a search can change what is on the
 * screen.
 */
#include "walk/selector.h"

#include "engine/app/director.h"
#include "engine/base/format.h"
#include "Extensions/ZQPageView.h"
#include "walk/visible_nodes.h"

#include <algorithm>

using namespace engine;

namespace walk {

namespace {

constexpr int kFramesBetweenSearches = 30; // a search is slow, because it creates every row of a list

void scrollToMiddle(ScrollView& view, Point inContainer)
{
    auto size = view.getViewSize();
    // The offset is the middle of the view minus the wanted point. In a view 400 high, a point at
    // 1000 needs 200 - 1000 = -800. Near the ends of the content, clampOffset() may keep the point
    // away from the middle.
    if (view.isScrollEnabled())
        view.setContentOffset(view.clampOffset(Point { size.width / 2, size.height / 2 } - inContainer));
}

Node* showRow(TableView& list, int index)
{
    auto size = list.getDataSource()->tableCellSizeForIndex(&list, index);
    auto middle = list.offsetFromIndex(index) + Point { size.width / 2, size.height / 2 };
    // A row may exist and still lie outside of the view, so its middle is checked as well. A row
    // that is already in view isn't scrolled.
    if (list.cellAtIndex(index) && list.isInView(list.getContainer()->toWorldSpace(middle)))
        return list.cellAtIndex(index);
    if (auto* pages = as<ZQPageView>(&list))
        pages->selectPageByIndex(index, false, 0);
    else
        scrollToMiddle(list, middle);
    return list.cellAtIndex(index);
}

bool reads(Node* node, const TextPattern& wording)
{
    return node && std::ranges::any_of(textsIn(*node), [&](auto& shown) { return wording.is(shown.text); });
}

// Looks at all children, whether visible or not. findBelow() calls it after finding no visible
// node, so a match means that the node exists but can't be seen.
bool hasHidden(const Node& node, const std::string& name)
{
    return node.getName() == name
        || std::ranges::any_of(node.getChildren(), [&](auto& child) { return hasHidden(*child, name); });
}

Selector::Found findBelow(const std::vector<Node*>& holders, const Selector::Part& part)
{
    Selector::Found found;
    // Searches every holder, not just the first, because several nodes may have the same name and
    // the wanted part may be in a later one.
    for (auto* holder : holders)
        if (part.kind == Selector::Part::Caption) {
            for (auto& shown : textsIn(*holder))
                if (part.wording.is(shown.text))
                    found.nodes.push_back(shown.node);
        } else {
            for (auto* node : visibleBelow(*holder))
                if (node->getName() == part.name)
                    found.nodes.push_back(node);
        }
    if (!found.nodes.empty())
        return found;
    if (part.kind == Selector::Part::Caption)
        return { {}, format("no text reads \"%s\"", part.wording.text()) };
    bool isHidden = std::ranges::any_of(holders, [&](auto* holder) { return hasHidden(*holder, part.name); });
    return { {}, format(isHidden ? "%s is hidden" : "there is no %s", part.path) };
}

}

Selector::Selector(Point place)
    : m_place(place)
{
}

Selector::Selector(std::vector<Part> parts)
    : m_parts(std::move(parts))
{
}

Selector::Found Selector::find() const
{
    auto& director = Director::get();
    if (m_place)
        return { {}, "this step needs a name or a caption, not X,Y" };
    // While a scene is being replaced, its nodes are about to go, so nothing in it counts as
    // found.
    if (!director.getRunningScene() || director.getNextScene())
        return { {}, "the scene is changing" };
    Found found { { director.getRunningScene() }, {} };
    for (auto& part : m_parts) {
        bool isRow = part.kind == Part::Row || part.kind == Part::RowWith;
        found = isRow ? findRow(*found.nodes.front(), part) : findBelow(found.nodes, part);
        if (found.nodes.empty())
            break;
    }
    return found;
}

// If the node contains no list, its children count as the rows.
Selector::Found Selector::findRow(Node& holder, const Part& part) const
{
    auto* list = as<TableView>(&holder);
    if (!list && holder.getChildrenCount() == 1)
        list = as<TableView>(holder.getFirstChild());
    auto* view = as<ScrollView>(&holder);
    // The rows of a scroll view are the children of its container, not of the view itself.
    auto& children = (view ? *view->getContainer() : holder).getChildren();
    int count = list ? rowsOf(*list) : int(children.size());

    Node* row = nullptr;
    if (part.kind == Part::Row) {
        // With 5 rows, -1 becomes 4, the last row. -6 becomes -1, which is out of range, so no row
        // is found.
        if (int index = part.index < 0 ? count + part.index : part.index; index >= 0 && index < count)
            row = list ? showRow(*list, index) : children[size_t(index)].get();
    } else if (list) {
        row = searchRows(*list, part.wording);
    } else if (auto child = std::ranges::find_if(children, [&](Node* node) { return reads(node, part.wording); });
               child != children.end()) {
        row = *child;
    }
    if (!row || !row->isVisible())
        return { {}, format("there is no %s among %d rows", part.path, count) };
    return { { row }, {} };
}

Node* Selector::searchRows(TableView& list, const TextPattern& wording) const
{
    // Tries the rows that exist already, which needs no scrolling and isn't limited by
    // m_nextSearch.
    for (auto& cell : list.getUsedCells())
        if (reads(cell, wording))
            return showRow(list, cell->getIndex());
    int now = Scheduler::get().frame();
    // After a full search in frame 100, calls before frame 130 give up here, even if the row has
    // been added meanwhile. A caller must therefore keep trying for longer than that.
    if (now < m_nextSearch)
        return nullptr;
    m_nextSearch = now + kFramesBetweenSearches;
    int first = list.getUsedCells().empty() ? 0 : list.getUsedCells().front()->getIndex();
    for (int index = 0; index < rowsOf(list); ++index)
        if (auto* row = showRow(list, index); reads(row, wording))
            return row;
    // A search without success has scrolled through the whole list, so this goes back to the row
    // that was first before. The condition also covers a list that is empty or has become shorter.
    if (first < rowsOf(list))
        showRow(list, first);
    return nullptr;
}

void scrollTo(Node& node)
{
    // Keeps the node alive while lists scroll, because they may drop rows that leave the view. The
    // loop goes from the innermost view outwards and computes the node's middle anew for each,
    // since scrolling an inner view moves the node.
    Ref<Node> keep(&node);
    for (auto* above = node.getParent(); above; above = above->getParent())
        if (auto* view = as<ScrollView>(above); view && !as<ZQPageView>(view) && !view->isInView(middleOf(node)))
            scrollToMiddle(*view, view->getContainer()->toNodeSpace(middleOf(node)));
}

}
