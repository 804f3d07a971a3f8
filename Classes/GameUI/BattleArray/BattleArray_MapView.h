#pragma once

#include "Framework/Screen.h"

class FigureBoard;
class ZQChooser;

// Where the player chooses the formation's map and arranges the generals on it, by hand or automatically. Nothing is
// uploaded until the player saves it, and edits that the server hasn't accepted are dropped with the screen.
class BattleArray_MapView : public Screen {
public:
    bool init() override;
    void refresh() override;
    void update(float) override;
    void onForGround() override { refresh(); } // the generals list may have changed a place without an upload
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
    int m_mapId = -1; // the chosen one; none while the confirmed map isn't among the player's
};
