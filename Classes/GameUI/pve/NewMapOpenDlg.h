#pragma once

#include "Framework/Screen.h"

// Opens when a chapter is finished. A scroll unrolls and names the next chapter.
class NewMapOpenDlg : public Screen {
public:
    bool init() override;

private:
    void playScrollAni();
};
