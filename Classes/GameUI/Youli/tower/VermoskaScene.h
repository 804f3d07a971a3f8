#pragma once

#include "GameUI/common/Hub.h"
#include "ModelManager/adventures/VermoskaManager.h"

class VmkMigongView;

// The tower's panel in the hub. It contains the cover (VmkCoverView).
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
    VmkMigongView* stillMaze(); // the maze without its move buttons, opened if needed; null if it can't open
};
