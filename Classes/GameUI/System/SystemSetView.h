#pragma once

#include "Framework/Screen.h"

// The settings: switches for music and sound effects, links to the notice board and the publisher's pages, and the
// logout button.
class SystemSetView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showSwitch(const std::string& name, bool on);
    void toggleMusic();
    void toggleEffects();
};
