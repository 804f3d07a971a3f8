#pragma once

#include "Framework/Screen.h"
#include "ModelManager/generals/GeneralChoices.h"

// A plain list of the player's generals. Nothing in the game opens it.

class AssetsSelectListView : public Screen {
public:
    bool init() override;
};

class GeneralListCell : public SceneCell {
public:
    bool init() override;
    void setGeneralId(int id) { m_generalId = id; }
    int getGeneralId() const { return m_generalId; }

private:
    int m_generalId = -1;
};

// Provides a row for each of the player's generals, in the order in which the GeneralManager last sorted them.
class SelectGeneralDelegate : public ZQTableViewDelegate {
public:
    void setSortType(SORTTYPE type) { m_sortType = type; }

    int numberOfCellsInTableView(engine::TableView*) override;
    engine::Size tableCellSizeForIndex(engine::TableView*, int) override { return { 606, 140 }; }
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    SORTTYPE m_sortType = kByLevel;
};
