#pragma once

#include "Framework/Screen.h"

// The VIP levels. Shows the player's progress towards the next level, and what each level grants, with one page per
// level.
class CharacterVip_DetailView : public Screen {
public:
    bool init() override;
    void refresh() override; // updates the player's progress, and leaves the page as it is

private:
    void turnTo(int level);
    void showPrivileges();
    void recharge();

    int m_page = 1; // the VIP level whose page is visible
};
