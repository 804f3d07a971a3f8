#pragma once

#include "Framework/Screen.h"

// Shown over the field of a lost battle: the grade, ways to grow stronger, and the next steps. The back key doesn't
// close it.
class FailDlg : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
};
