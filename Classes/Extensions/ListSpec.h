#pragma once

#include "Base/AudioManager.h"
#include "Extensions/ZQTableView.h"

#include <functional>
#include <string>

// A list in one declaration: the size of a cell, how many there are, and what cell i shows.
//
//     showList<PetCell>("list", { .cellSize = { 606, 140 },
//         .count = [] { return pets()->count(); },
//         .fill = [](PetCell& cell, int i) { cell.show(pets()->idAt(i)); },
//         .ifEmpty = &node("no_pets") });
//
// Cells are reused, so `fill` must set everything that differs between rows. Pages are declared in the same way,
// without a size.
//
// DIRECTION: row 0 is on top, unless `order` says otherwise. A plain table has row 0 at the BOTTOM, and many managers
// order their items for that: ascending, or counted from the end, so that the best or newest is on top. A list of such
// items needs `.order = BottomUp`. Either way it opens at its top row.
template <class Cell>
struct ListSpec {
    std::string file = {}; // for rows that need no class of their own: ListSpec<SceneCell>
    engine::Size cellSize = {}; // if not set, a cell is as large as the view
    std::function<engine::Size(int index)> sizeOf = {}; // if rows differ in size
    engine::TableView::Order order = engine::TableView::TopDown;
    std::function<int()> count;
    std::function<void(Cell& cell, int index)> fill;
    std::function<void(Cell& cell, int index)> touched = {}; // on a tap; a click sound is played, too
    std::function<void(Cell& cell, int index)> selected = {}; // when a pager stops at it, or selectCellByIndex shows it
    std::function<void(Cell& cell)> unhighlighted = {}; // when the finger moves or lifts, before any button's handler
    std::function<void()> scrolled = {};
    engine::WeakRef<engine::Node> ifEmpty = {}; // shown while there are no rows
};

// A table's data source, made from the list's declaration and owned by the table.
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
        if (clicks) // last: closing a panel may stop all sounds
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
        engine::Ref<ListSource> keep(this); // the function may give its table another list
        if (auto* told = engine::as<Cell>(cell); told && function)
            function(*told, told->getIndex());
    }

    ListSpec<Cell> m_list;
};

// Shows the list in a table, which may be null. The table owns the data source as its user object.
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
