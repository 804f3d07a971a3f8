#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// The player's friends, their latest actions, friend requests and presents, with a tab for each. A tab first shows what
// is already known, and requests new data from the server. The rows are FriendCells, which send their own requests.
class FriendListScene : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override;

private:
    void onTab(int tab);
    void HandleOperation();

    TabStrip m_tabs;
};
