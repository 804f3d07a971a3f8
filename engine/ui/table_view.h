#pragma once

#include "engine/ui/scroll_view.h"

#include <map>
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

// A list that makes only the rows in sight. Release on a row with a non-swallowing button: touch highlight off,
// tableCellUnhighlight, the button's event 32, tableCellTouched; the last is left out when the handler reloaded, hid or
// removed the table.
class TableView : public ScrollView {
public:
    enum Order { TopDown = 0, BottomUp = 1 }; // bottom up: cell 0 is the lowest row

    static TableView* create(TableViewDataSource* source, Size viewSize, Node* container = nullptr);
    bool init(TableViewDataSource* source, Size viewSize, Node* container);

    void setDataSource(TableViewDataSource* source) { m_source = source; }
    TableViewDataSource* getDataSource() const { return m_source; }
    void setDelegate(TableViewDelegate* delegate);
    TableViewDelegate* getDelegate() const { return m_tableDelegate; }
    void setVerticalFillOrder(Order order);
    Order getVerticalFillOrder() const { return m_order; }
    void setDirection(Direction direction) override;
    void setViewSize(Size size) override;

    // Asks count, sizes and visible cells inside the call and goes to the start of the list; save and set the offset
    // around it to stay in place.
    void reloadData(bool dropCached = false);
    void updateCellAtIndex(int index);
    TableCell* cellAtIndex(int index) const; // null when the row is not laid out
    TableCell* dequeueCell(); // from the free list, with its old content, or null
    const std::vector<Ref<TableCell>>& getUsedCells() const { return m_used; }
    const std::vector<Ref<TableCell>>& getFreeCells() const { return m_free; }
    TableCell* getTouchedCell() const { return m_touched; }
    int indexFromOffset(Point offset) const; // a point in the container; -1 outside all rows
    Point offsetFromIndex(int index) const; // the row's lower-left corner in the container

    void scrollViewDidScroll(ScrollView* view) override;
    bool ccTouchBegan(Touch* touch) override;
    void ccTouchMoved(Touch* touch) override;
    void ccTouchEnded(Touch* touch) override;
    void ccTouchCancelled(Touch* touch) override;

private:
    void layoutRows();
    void showRows();
    void recycle(size_t used);
    void placeCell(TableCell* cell, int index);
    void unhighlight();

    WeakRef<TableViewDataSource> m_source;
    WeakRef<TableViewDelegate> m_tableDelegate;
    std::vector<Ref<TableCell>> m_used; // by index
    std::vector<Ref<TableCell>> m_free;
    std::vector<float> m_starts; // where each row begins, counted from row 0; one more for the end
    WeakRef<TableCell> m_touched;
    Order m_order = BottomUp;
    int m_reloads = 0; // tells a handler's reload
    bool m_loading = false;
    bool m_reloadAgain = false;
};

}
