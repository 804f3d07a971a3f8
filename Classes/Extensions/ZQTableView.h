#pragma once

#include "engine/ui/table_view.h"

// Feeds a list and hears of it. The table doesn't own it.
class ZQTableViewDelegate : public engine::TableViewDelegate, public engine::TableViewDataSource {
public:
    // A row that selectCellByIndex has gone to, or the page on which a pager has come to rest. Null: an empty one.
    virtual void onSelectTableViewCell(engine::TableView* table, engine::TableCell* cell) { }
};

// For lists that the server sends part by part: until all items are there, a cell in front of them stands for more.
class ZQPagingTableViewDelegate : public ZQTableViewDelegate {
public:
    virtual engine::TableCell* ItemCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::TableCell* MoreCellAtIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size ItemCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual engine::Size MoreCellSizeForIndex(engine::TableView* table, int index) = 0;
    virtual int numberOfCurrent(engine::TableView* table) = 0; // items that are there
    virtual int numberOfFull(engine::TableView* table) = 0; // all items

    int numberOfCellsInTableView(engine::TableView* table) override;
    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override;
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    bool isMoreToCome(engine::TableView* table) { return numberOfCurrent(table) < numberOfFull(table); }
};

// Every scrolling list of the game; "ZQTableView" in scene files, where its content size is that of the window. Most
// are filled by showList (ListOf.h).
class ZQTableView : public engine::TableView {
public:
    static ZQTableView* create() { return engine::make<ZQTableView>(); }
    void setZQTableViewDelegate(ZQTableViewDelegate* delegate); // nothing in the game uses it

    void selectCellByIndex(int index, bool animated); // scrolls the row to the middle and tells the delegate
    void InsertButton(bool animated); // reloads in place, and shows the lowest row: the newest line of a chat

    // Saved before a reload that changes how many rows there are, the top point brings the same rows back.
    engine::Point getContentTopPoint() const; // nothing in the game uses these two
    engine::Point getContentOffsetByTopPoint(engine::Point top) const;

    // The cells in sight, for changing them without a reload, and those that wait to be used again. Null: no such one.
    int getUsedCellNum() const { return int(getUsedCells().size()); }
    int getFreeCellNum() const { return int(getFreeCells().size()); } // nothing in the game uses it
    engine::TableCell* getUsedCellByIdx(int i) const;
    engine::TableCell* getFreeCellByIdx(int i) const; // nothing in the game uses it
};
