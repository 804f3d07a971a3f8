#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/PassedSeconds.h"

#include <optional>

// The popup in which the player picks one of several things: up to three tabs with a list each. The screen that opens
// it gives the ListManager the kinds of things to list and a callback for the choice.
class CommonListView : public CCBCommonView {
public:
    static CommonListView* create() { return engine::make<CommonListView>(); }
    bool init() override;
    void refresh() override; // the store's lists and heading

    // Sets how things of a type are shown. Features add their rows, of 606 x 140 points, in the functions that
    // features.def names. Row 0 is the lowest.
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

    void reloadData(LIST_CONTENT_TYPE type, std::optional<int> row = {}); // and goes to that row
    void setTimer(bool on); // starts or stops the countdown to the store's next offers
    void setZeroStr(int line, const std::string& text); // 1 or 2: what an empty list says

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
    PassedSeconds m_passed;
};
