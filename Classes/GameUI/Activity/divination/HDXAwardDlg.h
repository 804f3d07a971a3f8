#pragma once

#include "Framework/Screen.h"

// The rewards of divinations that are still to be collected. The popup closes when none is left.
class HDXAwardDlg : public Screen {
public:
    bool init() override;

private:
    void refreshList();
};
