#pragma once

#include "engine/app/application.h"

// The program's life cycle: fits the screens to the device, opens the first one, and passes on pauses.
class GameApplication : public engine::Application {
public:
    bool onLaunch() override;
    void onEnterBackground() override;
    void onEnterForeground() override;

    static void fitToDevice(); // design size, borders and the place of the screens
};
