#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// The player's pets, and on a second tab their souls. The caller tells the PetManager which screen to return to.
class PetListView : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override;

private:
    int getCellCnt() const;
    void setListTag(int tab);

    TabStrip m_tabs;
};
