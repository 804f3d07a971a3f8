#pragma once

#include "Framework/Screen.h"

// The tower from outside. It shows how often the player has climbed it today, and has buttons that open the maze, the
// ranking and the exchange.
class VmkCoverView : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void onEnter() override;

private:
    void setProgress();
    void updateExgTip();
    static void onStartButtonAction();
};

// Asks where to start a climb. The player can start at the bottom, or pay to start at a floor that they have reached
// before.
class VmkFloorDialog : public Screen {
public:
    bool init() override;

private:
    void start(int floorsToSkip);
};
