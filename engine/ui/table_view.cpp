/*
 * Shows a scrolling list with few cells by recycling those whose rows leave the view. A reload
 * asks the data source for the row count and sizes, and layoutRows turns them into the running
 * sums in m_starts, which the methods that convert between rows and positions use. showRows
 * recycles cells outside the view and has makeCell request the missing ones. While m_busy is set,
 * reloads are only flagged, and leaveCallbacks carries them out later. A touch marks a row in
 * m_touched, and lifting the finger reports a tap if the mark is still there.
 */
#include "engine/ui/table_view.h"

#include "engine/base/log.h"
#include "engine/ui/held_press.h"

#include <algorithm>

namespace engine {

TableView* TableView::create(TableViewDataSource* source, Size viewSize, Node* container)
{
    return make<TableView>(source, viewSize, container);
}

bool TableView::init(TableViewDataSource* source, Size viewSize, Node* container)
{
    m_source = source;
    return init(viewSize, container);
}

void TableView::setDelegate(TableViewDelegate* delegate)
{
    // Needs the old table delegate, so it comes before the assignment. Scroll events that go to
    // another object stay there.
    if (ScrollView::getDelegate() == m_tableDelegate.get())
        ScrollView::setDelegate(delegate);
    m_tableDelegate = delegate;
}

void TableView::setVerticalFillOrder(Order order)
{
    if (m_order == order)
        return;
    m_order = order;
    if (rowCount())
        reloadData();
}

void TableView::setDirection(Direction direction)
{
    if (getDirection() == direction)
        return;
    ScrollView::setDirection(direction);
    if (rowCount())
        reloadData();
}

void TableView::setViewSize(Size size)
{
    ScrollView::setViewSize(size);
    if (!m_starts.empty())
        setContentSize(rowsSize());
    showRows();
}

void TableView::reloadData(bool dropCached)
{
    // Noted before the busy check, so that a postponed reload still drops the cells although
    // leaveCallbacks passes no argument.
    m_dropAgain |= dropCached;
    if (m_busy) {
        m_reloadAgain = true;
        return;
    }
    m_busy = true;
    const bool drop = std::exchange(m_dropAgain, false);
    // Iterates over a copy, because recycle erases from m_used.
    for (auto& cell : std::vector(m_used))
        if (drop)
            getContainer()->removeChild(cell);
        else
            recycle(cell);
    if (drop) {
        m_used.clear();
        m_free.clear();
        m_touched = nullptr;
    }
    m_shown = {};
    layoutRows();
    getContainer()->setContentSize(rowsSize());
    // showRows does nothing while m_busy is set. A reload requested during layoutRows stays
    // flagged until showRows reaches leaveCallbacks.
    m_busy = false;
    startAt({ 0, minContainerOffset().y });
    showRows();
}

void TableView::reloadInPlace()
{
    if (m_busy) {
        m_refillAgain = true;
        return;
    }
    m_busy = true;
    const int before = rowCount();
    layoutRows();
    resizeInPlace(rowsSize());
    // The distance between the view and the top of the list stays the same. If rows are numbered from the bottom, the
    // indexes of the rows in view have therefore changed by `added`.
    const int added = getDirection() == Vertical && m_order == BottomUp ? rowCount() - before : 0;
    const auto rows = rowsInView();
    // If a bottom-up list grows from 10 to 12 rows, `added` is 2 and the cell of row 4 becomes
    // that of row 6, again 5 rows below the top one.
    for (auto& cell : std::vector(m_used))
        if (int index = cell->getIndex() + added; rows.contains(index))
            cell->setIndex(index);
        else
            recycle(cell);
    for (int index = rows.first; index < rows.last; ++index)
        if (auto* cell = cellAtIndex(index))
            refill(cell);
    m_shown = {};
    m_busy = false;
    offsetChanged();
}

// Rows of 50, 30 and 20 points give m_starts {0, 50, 80, 100}, one value more than there are rows.
// Without a data source, or with a negative count, only the 0 remains.
void TableView::layoutRows()
{
    const int count = m_source ? std::max(m_source->numberOfCellsInTableView(this), 0) : 0;
    m_starts.assign(1, 0);
    m_starts.reserve(count + 1);
    for (int index = 0; index < count; ++index) {
        auto size = m_source ? m_source->tableCellSizeForIndex(this, index) : Size();
        m_starts.push_back(m_starts.back() + (getDirection() == Horizontal ? size.width : size.height));
    }
}

Size TableView::rowsSize() const
{
    auto size = getViewSize();
    (getDirection() == Horizontal ? size.width : size.height) = m_starts.back();
    return size;
}

// Searches m_starts for the part of the list that the view covers. With {0, 50, 80, 100}, a view
// 30 high and a bottom-up offset of -50, the part is 50 to 80 and the result { 1, 2 }, since rows
// that merely touch an edge are left out. Top down, distances count from the upper end of the
// content.
TableView::Rows TableView::rowsInView() const
{
    if (!rowCount())
        return {};
    const auto offset = getContentOffset();
    float from = -offset.x, to = from + getViewSize().width;
    if (getDirection() == Vertical) {
        from = m_order == BottomUp ? -offset.y : m_starts.back() + offset.y - getViewSize().height;
        to = from + getViewSize().height;
    }
    const int first = int(std::upper_bound(m_starts.begin(), m_starts.end(), from) - m_starts.begin()) - 1;
    const int last = int(std::lower_bound(m_starts.begin(), m_starts.end(), to) - m_starts.begin());
    return { std::max(first, 0), std::min(last, rowCount()) };
}

void TableView::showRows()
{
    if (m_busy)
        return;
    m_busy = true;
    // The code that makes a row may scroll the list. The rows in view are then determined again, up to 4 times.
    for (int round = 0; round < 4; ++round) {
        const auto rows = rowsInView();
        for (auto& cell : std::vector(m_used))
            if (!rows.contains(cell->getIndex()))
                recycle(cell);
        // Includes rows for which the data source returns null, so they aren't requested again
        // while they stay in view. After a scroll from { 2, 6 } to { 3, 7 }, only row 6 is new.
        const auto before = std::exchange(m_shown, rows);
        for (int index = rows.first; index < rows.last; ++index)
            if (!before.contains(index) && !cellAtIndex(index))
                makeCell(index);
        if (rows == rowsInView())
            break;
    }
    leaveCallbacks();
}

// Carries out the reloads postponed while m_busy was set. One from the start takes precedence over
// one in place. Both flags are cleared first, so a request at the nesting limit is dropped.
void TableView::leaveCallbacks()
{
    m_busy = false;
    const bool fromStart = std::exchange(m_reloadAgain, false), inPlace = std::exchange(m_refillAgain, false);
    if (!fromStart && !inPlace)
        return;
    if (m_reloads == 3)
        return logOnce("Ignored a reload: this list asks for one each time it makes its rows");
    ++m_reloads;
    fromStart ? reloadData() : reloadInPlace();
    --m_reloads;
}

TableCell* TableView::makeCell(int index)
{
    Ref<TableCell> cell = m_source ? m_source->tableCellAtIndex(this, index) : nullptr;
    if (!cell)
        return nullptr;
    std::erase(m_used, cell); // if the data source returns the same cell for two rows, the second row gets it
    std::erase(m_free, cell); // the cell may still be in the free list if the data source has kept a reference to it
    cell->setIndex(index);
    cell->setPosition(offsetFromIndex(index));
    m_used.insert(
        std::find_if(m_used.begin(), m_used.end(), [=](auto& used) { return used->getIndex() > index; }), cell);
    if (cell->getParent() != getContainer())
        addChild(cell);
    return cell;
}

// Offers the cell to the data source through m_standing, which dequeueCell hands out first. If
// another cell or null comes back, the old cell is recycled.
void TableView::refill(TableCell* cell)
{
    Ref<TableCell> keep(cell);
    HeldPress press(cell);
    m_standing = cell;
    auto* filled = makeCell(cell->getIndex());
    m_standing = nullptr;
    if (filled != cell)
        return recycle(cell);
    const bool goesOn = press.goOn();
    // If the highlight has already ended, as after touchLifted, the row is forgotten too, and
    // ccTouchEnded reports no tap for it.
    if (m_touched == cell && (!goesOn || !m_highlighted)) {
        unhighlight();
        m_touched = nullptr;
    }
}

// Tells the delegate first, while the cell still has its index. `cell` holds a reference, since
// erasing from m_used may drop the last one. A cell that is no longer in m_used doesn't enter the
// free list a second time.
void TableView::recycle(TableCell* used)
{
    Ref<TableCell> cell(used);
    if (m_tableDelegate)
        m_tableDelegate->tableCellRecycled(this, cell);
    if (!std::erase(m_used, cell))
        return;
    if (m_touched == cell) {
        unhighlight();
        m_touched = nullptr;
    }
    cell->reset();
    getContainer()->removeChild(cell, false);
    m_free.push_back(cell);
}

void TableView::updateCellAtIndex(int index)
{
    if (index < 0 || index >= rowCount())
        return;
    auto* old = cellAtIndex(index);
    const bool touched = old && old == m_touched;
    const bool alone = !std::exchange(m_busy, true);
    if (old)
        recycle(old);
    makeCell(index);
    // recycle has cleared m_touched. Marking the row's new cell lets the tap still be reported
    // when the finger lifts.
    if (touched)
        m_touched = cellAtIndex(index);
    if (alone)
        leaveCallbacks();
}

TableCell* TableView::cellAtIndex(int index) const
{
    for (auto& cell : m_used)
        if (cell->getIndex() == index)
            return cell;
    return nullptr;
}

TableCell* TableView::dequeueCell()
{
    if (m_standing)
        return std::exchange(m_standing, nullptr);
    if (m_free.empty())
        return nullptr;
    Ref<TableCell> cell = m_free.back();
    m_free.pop_back();
    // Popping gave up the free list's reference, so retain and autorelease keep the cell alive
    // beyond this method.
    cell->retain();
    cell->autorelease();
    return cell;
}

// With m_starts {0, 50, 80, 100} and top-down order, y = 90 is 10 from the top and gives row 0. A
// distance of 50 belongs to row 1, and 100 to the last row because of the final min.
int TableView::indexFromOffset(Point offset) const
{
    const float length = m_starts.empty() ? 0 : m_starts.back();
    float place = getDirection() == Horizontal ? offset.x : offset.y;
    if (getDirection() == Vertical && m_order == TopDown)
        place = length - place;
    if (!rowCount() || place < 0 || place > length)
        return -1;
    const int index = int(std::upper_bound(m_starts.begin(), m_starts.end(), place) - m_starts.begin()) - 1;
    return std::min(index, rowCount() - 1);
}

Point TableView::offsetFromIndex(int index) const
{
    if (!rowCount())
        return {};
    index = std::clamp(index, 0, rowCount() - 1);
    if (getDirection() == Horizontal)
        return { m_starts[index], 0 };
    return { 0, m_order == BottomUp ? m_starts[index] : m_starts.back() - m_starts[index + 1] };
}

void TableView::scrollViewDidScroll(ScrollView*)
{
    showRows();
}

bool TableView::ccTouchBegan(Touch* touch)
{
    if (!ScrollView::ccTouchBegan(touch))
        return false;
    if (!follows(touch))
        return true;
    auto place = getContainer()->toNodeSpace(touch->getLocation());
    m_touched = isOverhearing() ? nullptr : cellAtIndex(indexFromOffset(place));
    m_highlighted = m_touched;
    if (m_touched && m_tableDelegate)
        m_tableDelegate->tableCellHighlight(this, m_touched);
    return true;
}

void TableView::ccTouchMoved(Touch* touch)
{
    constexpr float kFarthestOfTap = 64; // points; a finger that has moved further no longer taps the row
    ScrollView::ccTouchMoved(touch);
    if (follows(touch) && touch->getLocation().distance(touch->getStartLocation()) > kFarthestOfTap) {
        unhighlight();
        m_touched = nullptr;
    }
}

void TableView::dragBegan()
{
    ScrollView::dragBegan();
    unhighlight();
    m_touched = nullptr;
}

// Ends only the highlight. m_touched stays, because ccTouchEnded still needs it to report the tap.
void TableView::touchLifted(Touch* touch)
{
    if (follows(touch))
        unhighlight();
}

void TableView::ccTouchEnded(Touch* touch)
{
    if (!follows(touch))
        return;
    unhighlight();
    ScrollView::ccTouchEnded(touch);
    // Reports no tap if a button's handler has just reloaded or hidden the table.
    Ref<TableCell> cell(m_touched.get());
    if (cell && m_tableDelegate && isRunning() && hasVisibleParents() && hasAllowTouchParents()
        && isInView(touch->getLocation()))
        m_tableDelegate->tableCellTouched(this, cell);
    m_touched = nullptr;
}

void TableView::touchLost()
{
    ScrollView::touchLost();
    unhighlight();
    m_touched = nullptr;
}

// Clears the flag before the call, so that only the first of several calls for a touch notifies
// the delegate.
void TableView::unhighlight()
{
    if (std::exchange(m_highlighted, false) && m_touched && m_tableDelegate)
        m_tableDelegate->tableCellUnhighlight(this, m_touched);
}

}
