#pragma once

#include "Framework/Screen.h"

// Creates a league. The player enters its name, chooses the god for its shrine, and pays in silver or in gold.
class XianMeng_CreateView : public Screen {
public:
    bool init() override;

private:
    void updateGodSelStatus(int god);
    void requestCreate(int currency);

    int m_god = -1; // id of the building with the chosen god's statue
};
