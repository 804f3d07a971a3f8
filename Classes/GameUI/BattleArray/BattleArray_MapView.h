#pragma once

#include "Framework/Screen.h"

class FigureBoard;
class ZQChooser;

// Here the player chooses the formation's map and places the generals on it, by hand or automatically. Nothing is sent
// to the server until the player saves. Edits that the server hasn't accepted are dropped when the screen closes.
class BattleArray_MapView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void update(float) override;
    // Shows the general whom the player has just picked in the list of generals. This change isn't saved yet.
    void onForGround() override { refresh(); }
    void onEnter() override;
    void onExit() override;

private:
    void showJointAttack();
    void explainJointAttack();
    void onChooseMap(int mapId, int slot);
    void onAuto();
    void onBack();

    engine::WeakRef<FigureBoard> m_board;
    engine::WeakRef<ZQChooser> m_dots;
    int m_mapId = -1; // the chosen map; -1 if the player doesn't own the saved formation's map
};
