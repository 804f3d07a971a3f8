#pragma once

#include "Framework/Screen.h"

// The uncollected rewards of divinations. The popup closes when none is left.
class HDXAwardDlg : public Screen {
public:
    bool init() override;

private:
    void refreshList();
};
