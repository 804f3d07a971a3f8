#pragma once

#include "Framework/Screen.h"

// The rewards that divinations have left to be collected. It closes with the last of them.
class HDXAwardDlg : public Screen {
public:
    bool init() override;

private:
    void refreshList();
};
