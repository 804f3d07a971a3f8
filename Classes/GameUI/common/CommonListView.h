#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/ListManager.h"

#include <optional>

// A popup in which the player picks one of several things. It has up to three tabs with a list each. The screen that
// opens it gives the ListManager the kinds of things to list and a callback for the player's choice.
class CommonListView : public CCBCommonView {
public:
    static CommonListView* create() { return engine::make<CommonListView>(); }
    bool init() override;
    void refresh() override; // updates the lists of the league's store, if they're open; other lists stay as they are

    // Sets how the list shows things of this type. Features call this at the launch, in the functions that features.def
    // lists. Rows have 606 x 140 points, and row 0 is at the bottom.
    //
    //     CommonListView::addRows<GeneralCell>(kListGenerals, [](GeneralCell& cell, int row) { ... });
    template <class Cell>
    static void addRows(LIST_CONTENT_TYPE type, std::function<void(Cell& cell, int row)> fill,
        std::function<void(Cell& cell)> unhighlighted = {})
    {
        rows()[type] = [=](ZQTableView* table) {
            ::showList(table,
                ListSpec<Cell> { .cellSize = { 606, 140 },
                    .order = ZQTableView::BottomUp,
                    .count = [] { return ListManager::Instance()->getCommonListCount(); },
                    .fill = fill,
                    .unhighlighted = unhighlighted });
        };
    }

    void reloadData(LIST_CONTENT_TYPE type, std::optional<int> row = {}); // scrolls to `row` if it's given
    void setTimer(bool on); // starts or stops the countdown to new offers in the league's store
    void setZeroStr(int line, const std::string& text); // sets the text for an empty list; `line` is 1 or 2

    void onForGround() override;
    void onExit() override;

private:
    using ShowRows = std::function<void(ZQTableView* table)>;
    static std::map<LIST_CONTENT_TYPE, ShowRows>& rows();

    void onSortClicked(SORTTYPE type);
    bool isOpen(LIST_CONTENT_TYPE type) const;
    void showTab(int tab);
    void sortBy(SORTTYPE type);
    void initData(LIST_CONTENT_TYPE type);
    void showRefreshTime();
    void updateTime(float);

    TabStrip m_tabs;
};
