#pragma once

#include "Framework/Screen.h"

class VmkEventView;
struct VermoskaEvent;
enum class TowerPhase;
enum TowerRoad : int;

// A floor of the tower: a hall with its doors, the floor's three chests, and the current encounter in the middle.
class VmkMigongView : public Screen {
public:
    bool init() override;
    void onExit() override;

    void setLevelMission(int floor, int fightsWon);
    void setRoadId(int floor, TowerRoad road);
    void showMoveView(TowerRoad road); // replaces the encounter by the buttons for moving on
    void hideMoveLayer();
    void playMoveAnimation(TowerRoad road); // notifies the manager when the player has arrived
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
