#pragma once

#include "Framework/Screen.h"

// How far the player is from the next VIP level, and what each level grants, a page a level.
class CharacterVip_DetailView : public Screen {
public:
    bool init() override;
    void refresh() override; // the player's progress; the page stays

private:
    void turnTo(int level);
    void showPrivileges();
    void recharge();

    int m_page = 1; // a VIP level
};
