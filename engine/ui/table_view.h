#pragma once

#include "engine/ui/scroll_view.h"

#include <vector>

namespace engine {

class TableView;

// A row. It knows its index; keep other numbers in its tag.
class TableCell : public Node {
public:
    static TableCell* create() { return make<TableCell>(); }
    int getIndex() const { return m_index; }
    void setIndex(int index) { m_index = index; }
    virtual void reset() { m_index = -1; } // before the row goes to the free list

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
    virtual void tableCellUnhighlight(TableView* table, TableCell* cell) { } // a drag begins, or release
    virtual void tableCellTouched(TableView* table, TableCell* cell) { } // a tap without a drag
    virtual void tableCellRecycled(TableView* table, TableCell* cell) { } // the row goes to the free list
};

// A list that makes only the visible rows. When a finger lifts from a row's button that doesn't swallow touches, the
// order is: the button's highlight goes off, tableCellUnhighlight, the button's kTouchUpInside, tableCellTouched. The
// last is left out if the button's handler has reloaded, hidden or removed the table.
class TableView : public ScrollView {
public:
    enum Order { TopDown = 0, BottomUp = 1 }; // bottom up: cell 0 is the lowest row

    static TableView* create(TableViewDataSource* source, Size viewSize, Node* container = nullptr);
    using ScrollView::init;
    bool init(TableViewDataSource* source, Size viewSize, Node* container);

    void setDataSource(TableViewDataSource* source) { m_source = source; }
    TableViewDataSource* getDataSource() const { return m_source; }
    void setDelegate(TableViewDelegate* delegate); // also for scrolling, unless that has a delegate of its own
    TableViewDelegate* getDelegate() const { return m_tableDelegate; }
    void setVerticalFillOrder(Order order);
    Order getVerticalFillOrder() const { return m_order; }
    void setDirection(Direction direction) override;
    void setViewSize(Size size) override;

    // Asks for count, sizes and visible cells at once, and goes to the start of the list. For lists that the player has
    // just opened or chosen.
    void reloadData(bool dropCached = false);
    // The same, but the list keeps its distance from the top or the left, and its movement. Visible rows are reused in
    // place: `dequeueCell` gives each to its successor. A press in one of them goes on if the row still looks the same,
    // and otherwise ends.
    void reloadInPlace();
    void updateCellAtIndex(int index); // asks for the row again, even when it's out of sight
    TableCell* cellAtIndex(int index) const; // null when the row is not laid out
    TableCell* dequeueCell(); // the row being refilled or a free one, with its old content; or null
    const std::vector<Ref<TableCell>>& getUsedCells() const { return m_used; }
    const std::vector<Ref<TableCell>>& getFreeCells() const { return m_free; }
    TableCell* getTouchedCell() const { return m_touched; } // from touch down to release
    int indexFromOffset(Point offset) const; // a point in the container; -1 outside all rows
    Point offsetFromIndex(int index) const; // the row's lower-left corner in the container

    void scrollViewDidScroll(ScrollView* view) override; // updates the visible rows
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void touchLifted(Touch* touch) override;

protected:
    void layoutRows(); // asks count and sizes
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
    Size rowsSize() const; // of the container
    Rows rowsInView() const;
    void showRows();
    TableCell* makeCell(int index);
    void refill(TableCell* cell);
    void recycle(TableCell* cell);
    void leaveCallbacks();
    void unhighlight();

    WeakRef<TableViewDataSource> m_source;
    WeakRef<TableViewDelegate> m_tableDelegate;
    std::vector<Ref<TableCell>> m_used; // by index
    std::vector<Ref<TableCell>> m_free;
    std::vector<float> m_starts; // where each row begins, counted from row 0; one more for the end
    Rows m_shown; // the rows asked for, including empty ones
    WeakRef<TableCell> m_touched;
    TableCell* m_standing = nullptr; // the row that is being refilled in place
    Order m_order = BottomUp;
    int m_reloads = 0; // nested reloads in progress
    bool m_highlighted = false;
    bool m_busy = false; // asking the data source: a reload waits until it has answered
    bool m_reloadAgain = false;
    bool m_refillAgain = false;
    bool m_dropAgain = false;
};

}
