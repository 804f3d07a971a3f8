#pragma once

#include "Framework/Screen.h"

// All servers, and where the player was last. A touch on one logs in there.
class LoginServerListScene : public Screen {
public:
    bool init() override;
    void onEnter() override;

private:
    LoadedSheets m_sheets { "publish/Common/UI/common_n11.plist" };
};
