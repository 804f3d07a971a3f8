#pragma once

#include "Framework/Screen.h"

// Founding a league: its name, the god whose shrine it gets, and whether it's paid in silver or in gold.
class XianMeng_CreateView : public Screen {
public:
    bool init() override;

private:
    void updateGodSelStatus(int god);
    void requestCreate(int currency);

    int m_god = -1; // the chosen god, as the id of the building with his statue
};
