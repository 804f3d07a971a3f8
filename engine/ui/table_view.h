#pragma once

#include "engine/ui/scroll_view.h"

#include <vector>

namespace engine {

class TableView;

// A row. The table sets its index, so use the tag for numbers of your own.
class TableCell : public Node {
public:
    static TableCell* create() { return make<TableCell>(); }
    int getIndex() const { return m_index; }
    void setIndex(int index) { m_index = index; }
    virtual void reset() { m_index = -1; } // called before the row goes to the free list

private:
    int m_index = -1;
};

class TableViewDataSource : public Delegate {
public:
    virtual int numberOfCellsInTableView(TableView* table) = 0;
    virtual Size tableCellSizeForIndex(TableView* table, int index) { return tableCellSize(table); }
    virtual Size tableCellSize(TableView* table) { return {}; }
    virtual TableCell* tableCellAtIndex(TableView* table, int index) = 0; // null = empty row
};

class TableViewDelegate : public ScrollViewDelegate {
public:
    virtual void tableCellHighlight(TableView* table, TableCell* cell) { } // finger down on a row
    virtual void tableCellUnhighlight(TableView* table, TableCell* cell) { } // a drag begins, or the finger lifts
    virtual void tableCellTouched(TableView* table, TableCell* cell) { } // a tap without a drag
    virtual void tableCellRecycled(TableView* table, TableCell* cell) { } // the row goes to the free list
};

// A list that creates only the visible rows.
//
// A row can contain buttons that don't swallow touches. When a finger lifts from such a button, first its highlight
// ends, and the delegate's tableCellUnhighlight is called. Then the button sends kTouchUpInside. The delegate's
// tableCellTouched comes last, unless the button's handler has reloaded, hidden or removed the table.
class TableView : public ScrollView {
public:
    enum Order { TopDown = 0, BottomUp = 1 }; // bottom up: cell 0 is the lowest row

    static TableView* create(TableViewDataSource* source, Size viewSize, Node* container = nullptr);
    using ScrollView::init;
    bool init(TableViewDataSource* source, Size viewSize, Node* container);

    void setDataSource(TableViewDataSource* source) { m_source = source; }
    TableViewDataSource* getDataSource() const { return m_source; }
    // The delegate also receives the scroll events, unless `ScrollView::setDelegate` has set another one for them.
    void setDelegate(TableViewDelegate* delegate);
    TableViewDelegate* getDelegate() const { return m_tableDelegate; }
    void setVerticalFillOrder(Order order);
    Order getVerticalFillOrder() const { return m_order; }
    void setDirection(Direction direction) override;
    void setViewSize(Size size) override;

    // Asks the data source for the number of rows, their sizes and the visible cells, and scrolls to the start. For
    // lists that the player has just opened or selected.
    void reloadData(bool dropCached = false);
    // Like `reloadData`, but the list keeps its scroll position and any movement. For each visible row, `dequeueCell`
    // returns the row's old cell. A press on a button in a row continues if the row still looks the same, and ends
    // otherwise.
    void reloadInPlace();
    void updateCellAtIndex(int index); // makes the row again, even when it's out of sight
    TableCell* cellAtIndex(int index) const; // null if the row has no cell, as when it's out of sight
    TableCell* dequeueCell(); // returns a cell to fill again, still with its old content; null if there's none
    const std::vector<Ref<TableCell>>& getUsedCells() const { return m_used; }
    const std::vector<Ref<TableCell>>& getFreeCells() const { return m_free; }
    TableCell* getTouchedCell() const { return m_touched; } // the row that is being touched, or null
    int indexFromOffset(Point offset) const; // `offset` is a point in the container; returns -1 outside all rows
    Point offsetFromIndex(int index) const; // the row's lower-left corner in the container

    void scrollViewDidScroll(ScrollView* view) override; // updates the visible rows
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void touchLifted(Touch* touch) override;

protected:
    void layoutRows(); // asks the data source for the number of rows and their sizes
    void setTouchedCell(TableCell* cell) { m_touched = cell; }
    void dragBegan() override;
    void touchLost() override;

private:
    struct Rows { // `last` is exclusive
        int first = 0, last = 0;
        bool contains(int index) const { return index >= first && index < last; }
        bool operator==(const Rows&) const = default;
    };
    int rowCount() const { return m_starts.empty() ? 0 : int(m_starts.size()) - 1; }
    Size rowsSize() const; // the size that the container needs for all rows
    Rows rowsInView() const;
    void showRows();
    TableCell* makeCell(int index);
    void refill(TableCell* cell);
    void recycle(TableCell* cell);
    void leaveCallbacks();
    void unhighlight();

    WeakRef<TableViewDataSource> m_source;
    WeakRef<TableViewDelegate> m_tableDelegate;
    std::vector<Ref<TableCell>> m_used; // sorted by index
    std::vector<Ref<TableCell>> m_free;
    // Where each row begins, as a distance from the start of row 0. The last value is the end of the last row.
    std::vector<float> m_starts;
    Rows m_shown; // the rows that the data source was asked for, including empty ones
    WeakRef<TableCell> m_touched;
    TableCell* m_standing = nullptr; // the row that is being refilled in place
    Order m_order = BottomUp;
    int m_reloads = 0; // how deep reloads are nested, since code that makes a row can reload the table again
    bool m_highlighted = false;
    bool m_busy = false; // the data source is being asked, so reloads have to wait
    bool m_reloadAgain = false;
    bool m_refillAgain = false;
    bool m_dropAgain = false;
};

}
