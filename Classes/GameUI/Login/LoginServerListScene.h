#pragma once

#include "Framework/Screen.h"

// Lists all servers, and those that the player used last. A tap on a server logs in there.
class LoginServerListScene : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/common_n11.plist" };
};
