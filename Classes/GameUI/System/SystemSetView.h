#pragma once

#include "Framework/Screen.h"

// The settings: the switches of music and effects, the ways to the notice board and the publisher's pages, and out.
class SystemSetView : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showSwitch(const std::string& name, bool on);
    void toggleMusic();
    void toggleEffects();
};
