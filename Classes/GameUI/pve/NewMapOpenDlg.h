#pragma once

#include "Framework/Screen.h"

// A chapter is finished: a scroll unrolls and names the next one.
class NewMapOpenDlg : public Screen {
public:
    bool init() override;

private:
    void playScrollAni();
};
