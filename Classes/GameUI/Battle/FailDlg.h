#pragma once

#include "Framework/Screen.h"

// Opens after a defeat, on top of the battlefield. It shows the grade, ways to grow stronger, and the next steps. The
// back key doesn't close it.
class FailDlg : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
};
