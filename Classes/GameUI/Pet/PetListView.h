#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

#include <vector>

class PetCell;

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
    void fill(PetCell& cell, int row) const;
    void addNewSouls();

    TabStrip m_tabs;
    // Whose souls each row shows, by the pet's id. Rows don't move while the tab is open, even if their souls are used
    // up, so that a second tap on "Call" doesn't call another pet.
    std::vector<uint32_t> m_souls;
};
