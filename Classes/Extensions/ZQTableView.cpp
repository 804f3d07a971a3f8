/*
 * Adds to the engine's table a "more" row for lists that arrive in parts, and functions that
 * scroll to a certain row or keep the scroll position. The paging delegate translates the table's
 * row numbers into item numbers, so subclasses deal with items alone. Content offsets are zero or
 * negative when the content is larger than the view, and at offset 0 the lowest row is at the
 * view's lower edge.
 */
#include "Extensions/ZQTableView.h"

#include "engine/scene/loaders.h"

using namespace engine;

int ZQPagingTableViewDelegate::numberOfCellsInTableView(TableView* table)
{
    // With 20 of 50 items received there are 21 rows. With all 50 there are 50, as the "more" row
    // is gone.
    return isMoreToCome(table) ? numberOfCurrent(table) + 1 : numberOfFull(table);
}

Size ZQPagingTableViewDelegate::tableCellSizeForIndex(TableView* table, int index)
{
    if (!isMoreToCome(table))
        return ItemCellSizeForIndex(table, index);
    // The "more" row shifts the items by one, so row 1 is item 0. tableCellAtIndex must use the
    // same shift, or cells would get the size of their neighbours.
    return index == 0 ? MoreCellSizeForIndex(table, 0) : ItemCellSizeForIndex(table, index - 1);
}

TableCell* ZQPagingTableViewDelegate::tableCellAtIndex(TableView* table, int index)
{
    if (!isMoreToCome(table))
        return ItemCellAtIndex(table, index);
    return index == 0 ? MoreCellAtIndex(table, 0) : ItemCellAtIndex(table, index - 1);
}

void ZQTableView::setZQTableViewDelegate(ZQTableViewDelegate* delegate)
{
    setDataSource(delegate);
    setDelegate(delegate);
}

void ZQTableView::selectCellByIndex(int index, bool animated)
{
    auto view = getViewSize(), content = getContentSize();
    auto* source = getDataSource();
    // For an index out of range nothing scrolls, but the delegate is still notified.
    if (source && index >= 0 && index < source->numberOfCellsInTableView(this)) {
        auto place = offsetFromIndex(index);
        auto cell = source->tableCellSizeForIndex(this, index);
        // In a view 400 high, a row at y = 600 with a height of 100 gives 200 - 600 - 100 = -500,
        // which clampOffset then limits.
        if (getDirection() == Vertical && content.height > view.height)
            setContentOffset(clampOffset({ 0, view.height / 2 - place.y - cell.height }), animated);
        else if (getDirection() == Horizontal && content.width > view.width)
            setContentOffset(clampOffset({ view.width / 2 - place.x - cell.width, 0 }), animated);
    }
    // An animated scroll has only just begun, so the row may not have a cell yet. The delegate
    // needs one now.
    if (!cellAtIndex(index))
        updateCellAtIndex(index);
    setTouchedCell(cellAtIndex(index));
    if (auto* delegate = as<ZQTableViewDelegate>(getDelegate()))
        delegate->onSelectTableViewCell(this, getTouchedCell());
}

void ZQTableView::InsertButton(bool animated)
{
    reloadInPlace();
    if (getViewSize().height > getContentSize().height)
        return;
    // With a row height of 60, the list jumps to -60, where the lowest row is below the view, and
    // then moves up to 0.
    if (int lowest = indexFromOffset({}); animated && lowest >= 0) // makes the new row slide in
        setContentOffset({ 0, -getDataSource()->tableCellSizeForIndex(this, lowest).height });
    setContentOffset({}, animated);
}

Point ZQTableView::getContentTopPoint() const
{
    return getContentOffset() + Point { 0, getContentSize().height };
}

Point ZQTableView::getContentOffsetByTopPoint(Point top) const
{
    // Suppose the offset is -100 and the content 500 high, so the top is at 400. If a reload makes
    // the content 560 high, the result is 400 - 560 = -160, and the top stays at 400.
    return { getContentOffset().x, top.y - getContentSize().height };
}

// `i` is a position in the vector, not the number of a row.
static TableCell* cellAt(const std::vector<Ref<TableCell>>& cells, int i)
{
    return i >= 0 && i < int(cells.size()) ? cells[size_t(i)].get() : nullptr;
}

TableCell* ZQTableView::getUsedCellByIdx(int i) const
{
    return cellAt(getUsedCells(), i);
}

TableCell* ZQTableView::getFreeCellByIdx(int i) const
{
    return cellAt(getFreeCells(), i);
}

namespace {
struct TableViewLoader : ScrollViewLoader {
    TableViewLoader()
    {
        property("contentSize", Type::Size, [](ScrollView& view, Size size) { view.setViewSize(size); });
    }
    Node* createNode() override { return ZQTableView::create(); }
};
}

std::shared_ptr<NodeLoader> tableViewLoader()
{
    return std::make_shared<TableViewLoader>();
}
