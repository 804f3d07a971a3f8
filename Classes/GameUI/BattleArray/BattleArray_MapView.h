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
    // Called when the list of generals closes. Shows the general that the player has picked there.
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
    // The selected map. At first, that's the formation's present map, or -1 if the player doesn't own it.
    int m_mapId = -1;
};
