#pragma once

#include "Framework/Screen.h"

// The tower from outside: today's climbs, and the ways to the maze, the ranking and the exchange.
class VmkCoverView : public SceneOwner<engine::Node> {
public:
    bool init() override;
    void onEnter() override;

private:
    void setProgress();
    void updateExgTip();
    static void onStartButtonAction();
};

// Starts a climb from the bottom or, for a price, from a floor that the player has reached before.
class VmkFloorDialog : public Screen {
public:
    bool init() override;

private:
    void start(int floorsToSkip);
};
