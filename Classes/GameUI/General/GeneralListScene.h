#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/generals/GeneralChoices.h"

class GeneralCell;

// The player's generals, or their souls, the best on top. As a popup over the formation it offers, for the place that
// is being changed, the generals who aren't fighting. Its opener says which in the GeneralManager.
class GeneralListScene : public Screen {
public:
    bool init() override;
    void refresh() override; // fills the list. After a summoning, it returns to the row that was pressed last
    void onEnter() override;
    void onForGround() override;

    eGeneralDetailFrom getListFrom() const { return m_from; }

private:
    bool isChooser() const { return m_from == kDetailFromFormation; }
    void setUpTabs();
    void setUpSorting();
    void setUpCorner();

    void initListData();
    int sortRows(); // returns how many there are
    void fill(GeneralCell& cell, int row) const;
    void followGenerals();
    void holdListForGuide(float);

    void onTabClicked(int tab);
    void onSortClicked(int type);
    void onRightCornerBtnClicked();

    generalDetailType m_tab = kDetailOfGeneral;
    eGeneralDetailFrom m_from = kDetailFromList;
    int m_rows = 0, m_selectedRow = 0;
    int m_owned = 0; // how many generals the player had when the rows were sorted
    bool m_filled = false;
    TabStrip m_tabs, m_sorts;
};
