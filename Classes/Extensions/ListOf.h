#pragma once

#include "Extensions/ZQTableView.h"

#include <functional>

// A list in one declaration: the size of a cell, how many there are, and what cell i shows.
//
//     showList(scene()->member<ZQTableView>("list"), ListOf<PetCell> {
//         .cellSize = { 600, 120 },
//         .count = [this] { return int(m_pets.size()); },
//         .fill = [this](PetCell& cell, int i) { cell.show(m_pets[i]); },
//         .touched = [this](PetCell& cell, int i) { openPet(m_pets[i].id); } });
//
// Cells are made by `Cell::create()` and used again, so `fill` sets all that differs between rows. After a change of
// the data call the table's `reloadData()`. Pages are declared in the same way, without a size.
template <class Cell>
struct ListOf {
    engine::Size cellSize = {}; // none: that of the view
    engine::TableView::Order order = engine::TableView::TopDown;
    std::function<int()> count;
    std::function<void(Cell& cell, int index)> fill;
    std::function<void(Cell& cell, int index)> touched = {};
    std::function<void(Cell& cell, int index)> selected = {}; // a pager has come to rest there, or selectCellByIndex
};

namespace detail {
// Belongs to its table.
template <class Cell>
class ListSource : public engine::Object, public ZQTableViewDelegate {
public:
    static ListSource* create(const ListOf<Cell>& list) { return engine::make<ListSource>(list); }
    bool init(const ListOf<Cell>& list)
    {
        m_list = list;
        return true;
    }

    int numberOfCellsInTableView(engine::TableView*) override { return m_list.count(); }
    engine::Size tableCellSize(engine::TableView* table) override
    {
        return m_list.cellSize == engine::Size {} ? table->getViewSize() : m_list.cellSize;
    }
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override
    {
        auto* cell = engine::as<Cell>(table->dequeueCell());
        if (!cell)
            cell = Cell::create();
        if (cell)
            m_list.fill(*cell, index);
        return cell;
    }
    void tableCellTouched(engine::TableView*, engine::TableCell* cell) override { tell(m_list.touched, cell); }
    void onSelectTableViewCell(engine::TableView*, engine::TableCell* cell) override { tell(m_list.selected, cell); }

private:
    void tell(const std::function<void(Cell& cell, int index)>& function, engine::TableCell* cell)
    {
        engine::Ref<ListSource> keep(this); // the function may give its table another list
        if (auto* told = engine::as<Cell>(cell); told && function)
            function(*told, told->getIndex());
    }

    ListOf<Cell> m_list;
};
}

// Shows the list in a table, null included. The table keeps the declaration as its user object.
template <class Cell>
void showList(engine::TableView* table, const ListOf<Cell>& list)
{
    if (!table)
        return;
    auto* source = detail::ListSource<Cell>::create(list);
    table->setDataSource(source);
    table->setDelegate(source);
    table->setUserObject(source);
    table->setVerticalFillOrder(list.order);
    table->reloadData(true);
}
