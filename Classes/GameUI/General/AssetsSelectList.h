#pragma once

#include "Framework/Screen.h"
#include "ModelManager/generals/GeneralChoices.h"

// A plain list of the player's generals. It has no view id, as screens use CommonListView instead.

class AssetsSelectListView : public Screen {
public:
    bool init() override;
};

class GeneralListCell : public SceneCell {
public:
    bool init() override;
    void setGeneralId(int id) { m_generalId = id; }
    int getGeneralId() const { return m_generalId; } // nothing in the game uses it

private:
    int m_generalId = -1;
};

// Provides a row for each general, in the order in which the GeneralManager last sorted them. Further rows stay empty.
class SelectGeneralDelegate : public ZQTableViewDelegate {
public: // nothing in the game uses setSortType
    void setSortType(SORTTYPE type) { m_sortType = type; }

    int numberOfCellsInTableView(engine::TableView*) override;
    engine::Size tableCellSizeForIndex(engine::TableView*, int) override { return { 606, 140 }; }
    engine::TableCell* tableCellAtIndex(engine::TableView* table, int index) override;

private:
    SORTTYPE m_sortType = kByLevel;
};
