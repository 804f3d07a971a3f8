#pragma once

#include "GameUI/common/Hub.h"
#include "ModelManager/StoryListener.h"

class VmkMigongView;
struct VermoskaEvent;
enum class VmkPhase;
enum VmkRoad : int;

// The tower's panel in the hub, and its manager's one handle on the screen. It holds the cover; the maze is a popup
// above it.
class VermoskaScene : public HubPanel, public IStoryListener {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void SelectCallBackFunc() override;

    void showCoverView();
    void returnToCover(); // from the maze, if that's open
    void showRank();
    void showStroyView(int story, STORY_COMPLETE_TYPE type);
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

    // These open the maze, at the player's place.
    VmkMigongView* showStillMaze(); // with no way to go; may be null
    void showFloorStartAnimation(bool nextFloor);
    void showFinishedFloor(int floor, int fightsWon, VmkRoad exit);
    void showLostView();
    void showRetryView();

    // These do nothing while it's closed.
    void playMoveAnimation();
    void showMoveView();
    void showEvent(const VermoskaEvent& event, VmkPhase phase);
    void closeMigongView();
};
