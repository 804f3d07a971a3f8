#pragma once

#include "Framework/Screen.h"
#include "Framework/TabStrip.h"

// The player's friends, what they did, who asks to become one, and their presents: a tab each. A tab shows what is
// known at once, and asks the server for more. The rows are FriendCells, which send their own requests.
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
