#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// The player's pets, and their souls on a second tab. Whatever opens this screen first tells the PetManager to which
// screen the player returns.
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
