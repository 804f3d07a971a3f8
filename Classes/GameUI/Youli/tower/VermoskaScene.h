#pragma once

#include "GameUI/common/Hub.h"
#include "ModelManager/adventures/VermoskaManager.h"

class VmkMigongView;

// The tower's panel on the adventures' screen. It contains a VmkCoverView.
class VermoskaScene : public HubPanel, public TowerPanel {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void SelectCallBackFunc() override;

    void showCoverView() override;
    void returnToCover() override;
    void showRank() override;

    void showStillMaze() override { stillMaze(); }
    void showFloorStartAnimation(bool nextFloor) override;
    void showFinishedFloor(int floor, int fightsWon, TowerRoad exit) override;
    void showLostView() override;
    void showRetryView() override;

    void playMoveAnimation() override;
    void showMoveView() override;
    void showEvent(const VermoskaEvent& event, TowerPhase phase) override;
    void closeMigongView() override;

private:
    // Shows the maze without the buttons for moving on, and opens it first if needed. Returns null if it can't open.
    VmkMigongView* stillMaze();
};
