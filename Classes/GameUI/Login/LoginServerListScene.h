#pragma once

#include "Framework/Screen.h"

// Shows two lists: the servers that the player used last, and all servers. A tap on a server logs in there.
class LoginServerListScene : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/common_n11.plist" };
};
