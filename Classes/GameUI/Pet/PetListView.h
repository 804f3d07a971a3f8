#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// The player's pets, with a second tab for pets' souls. Before you open this screen, call PetManager::setListFrome to
// set where the player goes when it closes.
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
