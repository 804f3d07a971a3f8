#pragma once

#include "engine/ui/table_view.h"

// The data source and delegate of a list. The table doesn't own it.
class ZQTableViewDelegate : public engine::TableViewDelegate, public engine::TableViewDataSource {
public:
    // Called with the row to which selectCellByIndex has scrolled, or the page at which a pager has stopped. `cell` is
    // null if there's no such row.
    virtual void onSelectTableViewCell(engine::TableView* table, engine::TableCell* cell) { }
};

// For lists that the server sends in parts. Until all items have arrived, row 0 is a "more" cell that stands for the
// rest.
class ZQPagingTableViewDelegate : public ZQTableViewDelegate {
public:
    virtual engine::TableCell* ItemCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::TableCell* MoreCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size ItemCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size MoreCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual int numberOfCurrent(engine::TableView* table) = 0; // number of items received so far
    virtual int numberOfFull(engine::TableView* table) = 0; // number of all items on the server

    int numberOfCellsInTableView(engine::TableView* table) override;
    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    bool isMoreToCome(engine::TableView* table) { return numberOfCurrent(table) < numberOfFull(table); }
};

// The class of every scrolling list in the game. In scene files it's "ZQTableView", and its content size is the size of
// the visible area. Most lists are filled by showList (ListSpec.h).
class ZQTableView : public engine::TableView {
public:
    static ZQTableView* create() { return engine::make<ZQTableView>(); }
    void setZQTableViewDelegate(ZQTableViewDelegate* delegate);

    // Scrolls until the row is in the middle, then notifies the delegate.
    void selectCellByIndex(int index, bool animated);
    // Reloads the table and scrolls to its lowest row, where a chat shows its newest line.
    void InsertButton(bool animated);

    // These functions keep the scroll position when a reload changes the number of rows. Call getContentTopPoint before
    // the reload. Afterwards, getContentOffsetByTopPoint tells to which offset the list must scroll.
    engine::Point getContentTopPoint() const;
    engine::Point getContentOffsetByTopPoint(engine::Point top) const;

    // Visible cells are called "used". They can be changed without a reload. Cells that are kept for reuse are called
    // "free". The getters return null if there's no cell with this index.
    int getUsedCellNum() const { return int(getUsedCells().size()); }
    int getFreeCellNum() const { return int(getFreeCells().size()); }
    engine::TableCell* getUsedCellByIdx(int i) const;
    engine::TableCell* getFreeCellByIdx(int i) const;
};
