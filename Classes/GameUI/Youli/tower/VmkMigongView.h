#pragma once

#include "Framework/Screen.h"

class VmkEventView;
struct VermoskaEvent;
enum class TowerPhase;
enum TowerRoad : int;

// A floor of the tower: a hall with its doors, the floor's three chests, and in the middle whatever the player meets.
class VmkMigongView : public Screen {
public:
    bool init() override;
    void onExit() override;

    void setLevelMission(int floor, int fightsWon);
    void setRoadId(int floor, TowerRoad road);
    void showMoveView(TowerRoad road); // shows the buttons for moving on, in place of the event
    void hideMoveLayer();
    void playMoveAnimation(TowerRoad road); // notifies the manager on arrival
    void showFloorStartAnimation(bool nextFloor);
    void showEvent(const VermoskaEvent& event, TowerPhase phase);

    struct Pictures {
        std::string hall, road;
    };
    static Pictures picturesOf(int floor, int road);

private:
    ZQCCBNode& chest(int index);
    void updateBgEffect();
    void onMoveButton();
    void onNextButton();
    void animationCompleted(ZQCCBNode* step, const std::string&);
    void floorStartAniCompleted(float);

    Pictures m_shown;
};
