#pragma once

#include "Base/AudioManager.h"
#include "Extensions/ZQTableView.h"

#include <functional>
#include <string>

// Declares a list: the size and the number of its cells, and what cell i shows.
//
//     showList<PetCell>("list", { .cellSize = { 606, 140 },
//         .count = [] { return pets()->count(); },
//         .fill = [](PetCell& cell, int i) { cell.show(pets()->idAt(i)); },
//         .ifEmpty = &node("no_pets") });
//
// Cells are reused, so `fill` must set everything that differs between rows. Pages are declared in the same way,
// without a size.
//
// DIRECTION: row 0 is on top, unless `order` says otherwise. A plain engine::TableView has row 0 at the BOTTOM, and
// many managers sort their items for that, with the best or newest last. A list of such items needs `.order =
// BottomUp`. Either way, the list opens at its top row.
template <class Cell>
struct ListSpec {
    std::string file = {}; // the cells' scene file, only for ListSpec<SceneCell>
    engine::Size cellSize = {}; // if empty, a cell is as large as the view
    std::function<engine::Size(int index)> sizeOf = {}; // for rows of different sizes; replaces cellSize
    engine::TableView::Order order = engine::TableView::TopDown;
    std::function<int()> count;
    std::function<void(Cell& cell, int index)> fill;
    std::function<void(Cell& cell, int index)> touched = {}; // called on a tap, which also plays a click sound
    // Called when a pager has stopped at this page, or when selectCellByIndex has scrolled to this row.
    std::function<void(Cell& cell, int index)> selected = {};
    // Called when the finger moves or lifts, before the handlers of the row's buttons.
    std::function<void(Cell& cell)> unhighlighted = {};
    std::function<void()> scrolled = {};
    engine::WeakRef<engine::Node> ifEmpty = {}; // a node that is visible only while there are no rows
};

// Adapts a ListSpec to the data source and delegate of a table. The table owns this adapter.
template <class Cell>
class ListSource : public engine::Object, public ZQTableViewDelegate {
public:
    bool init(const ListSpec<Cell>& list)
    {
        m_list = list;
        return true;
    }

    int numberOfCellsInTableView(engine::TableView*) override
    {
        int count = m_list.count();
        if (m_list.ifEmpty)
            m_list.ifEmpty->setVisible(count <= 0);
        return count;
    }
    engine::Size tableCellSizeForIndex(engine::TableView* table, int index) override
    {
        if (m_list.sizeOf)
            return m_list.sizeOf(index);
        return m_list.cellSize == engine::Size {} ? table->getViewSize() : m_list.cellSize;
    }
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override
    {
        auto* cell = engine::as<Cell>(table->dequeueCell());
        if (!cell)
            cell = makeCell();
        if (cell)
            m_list.fill(*cell, index);
        return cell;
    }
    void tableCellTouched(engine::TableView*, engine::TableCell* cell) override
    {
        const bool clicks = bool(m_list.touched);
        tell(m_list.touched, cell);
        // Plays the click only after the handler, because the handler may close a panel, and that stops all sounds.
        if (clicks)
            AudioManager::Instance()->PlayEffect("anniu");
    }
    void onSelectTableViewCell(engine::TableView*, engine::TableCell* cell) override { tell(m_list.selected, cell); }
    void tableCellUnhighlight(engine::TableView*, engine::TableCell* cell) override
    {
        if (auto* told = engine::as<Cell>(cell); told && m_list.unhighlighted)
            m_list.unhighlighted(*told);
    }
    void scrollViewDidScroll(engine::ScrollView*) override
    {
        if (m_list.scrolled)
            m_list.scrolled();
    }

private:
    Cell* makeCell() const
    {
        if constexpr (requires(Cell & cell) { cell.init(m_list.file); })
            return engine::make<Cell>(m_list.file);
        else
            return engine::make<Cell>();
    }
    void tell(const std::function<void(Cell& cell, int index)>& function, engine::TableCell* cell)
    {
        engine::Ref<ListSource> keep(this); // keeps this object alive even if the function replaces the table's list
        if (auto* told = engine::as<Cell>(cell); told && function)
            function(*told, told->getIndex());
    }

    ListSpec<Cell> m_list;
};

// Shows the list in a table. Does nothing if the table is null.
template <class Cell>
void showList(engine::TableView* table, const ListSpec<Cell>& list)
{
    if (!table)
        return;
    auto* source = engine::make<ListSource<Cell>>(list);
    table->setDataSource(source);
    table->setDelegate(source);
    table->setUserObject(source);
    table->setVerticalFillOrder(list.order);
    table->reloadData(true);
}
