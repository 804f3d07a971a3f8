#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/formation/FormationSeat.h"
#include "ModelManager/generals/GeneralManager.h"

class GeneralCell;

// The player's generals or their souls, with the best on top. Opened from the formation, it's a popup that lists only
// generals who can take the place that is being changed. GeneralManager::getGenerallistType() says from where this
// screen was opened.
class GeneralListScene : public Screen, public TabbedScreen, public SummonListener {
public:
    bool init() override;
    void refresh() override; // keeps the list's scroll position
    void onSummoned() override; // scrolls back to the row that was pressed last
    void onEnter() override;
    void onForGround() override;
    void openTab(int tab) override;

    eGeneralDetailFrom getListFrom() const { return m_from; }

private:
    bool isChooser() const { return m_from == kDetailFromFormation; }
    void setUpTabs();
    void setUpSorting();
    void setUpCorner();

    void initListData();
    int sortRows(); // returns the number of rows
    void fill(GeneralCell& cell, int row) const;
    void followGenerals();
    void holdListForGuide(float);

    void onTabClicked(int tab);
    void onSortClicked(int type);
    void onRightCornerBtnClicked();

    generalDetailType m_tab = kDetailOfGeneral;
    eGeneralDetailFrom m_from = kDetailFromList;
    FormationSeat m_seat; // the place in the formation for which the player picks a general
    int m_rows = 0, m_selectedRow = 0;
    int m_owned = -1; // the number of generals when the rows were last sorted; -1 before that
    TabStrip m_tabs, m_sorts;
};
