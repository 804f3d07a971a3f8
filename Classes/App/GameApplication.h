#pragma once

#include "engine/app/application.h"

// The program's life cycle: fits the screens to the device, opens the first screen, and notifies the open screen when
// the game is paused.
class GameApplication : public engine::Application {
public:
    bool onLaunch() override;
    void onEnterBackground() override;
    void onEnterForeground() override;

    static void fitToDevice(); // sets the design size, the borders and the position of the screens
};
