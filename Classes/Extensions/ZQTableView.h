#pragma once

#include "engine/ui/table_view.h"

// A list's data source and listener. The table doesn't own it.
class ZQTableViewDelegate : public engine::TableViewDelegate, public engine::TableViewDataSource {
public:
    // Called with the row that selectCellByIndex has scrolled to, or the page at which a pager has stopped. Null: there
    // is none.
    virtual void onSelectTableViewCell(engine::TableView* table, engine::TableCell* cell) { }
};

// For lists that the server sends in parts: until all items are there, a cell in front of them stands for the rest.
class ZQPagingTableViewDelegate : public ZQTableViewDelegate {
public:
    virtual engine::TableCell* ItemCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::TableCell* MoreCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size ItemCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size MoreCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual int numberOfCurrent(engine::TableView* table) = 0; // items received so far
    virtual int numberOfFull(engine::TableView* table) = 0; // all items

    int numberOfCellsInTableView(engine::TableView* table) override;
    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    bool isMoreToCome(engine::TableView* table) { return numberOfCurrent(table) < numberOfFull(table); }
};

// Every scrolling list of the game; "ZQTableView" in scene files, where its content size is that of the window. Most
// are filled by showList (ListSpec.h).
class ZQTableView : public engine::TableView {
public:
    static ZQTableView* create() { return engine::make<ZQTableView>(); }
    void setZQTableViewDelegate(ZQTableViewDelegate* delegate); // nothing in the game uses it

    void selectCellByIndex(int index, bool animated); // scrolls the row to the middle and notifies the delegate
    void InsertButton(bool animated); // reloads in place, and shows the lowest row: the newest line of a chat

    // The top point, saved before a reload that changes the number of rows, brings the same rows back.
    engine::Point getContentTopPoint() const; // nothing in the game uses these two
    engine::Point getContentOffsetByTopPoint(engine::Point top) const;

    // The visible cells, for changing them without a reload, and the cells kept for reuse. Null: no such cell.
    int getUsedCellNum() const { return int(getUsedCells().size()); }
    int getFreeCellNum() const { return int(getFreeCells().size()); } // nothing in the game uses it
    engine::TableCell* getUsedCellByIdx(int i) const;
    engine::TableCell* getFreeCellByIdx(int i) const; // nothing in the game uses it
};
