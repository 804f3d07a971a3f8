#pragma once

#include "Framework/Screen.h"
#include "GameUI/Battle/FollowUps.h"

class BattleResultItemPanel;

// The result of a battle or of a date with a general. First the numbers count up and the drops fall into place. Then
// the buttons for the next step appear, followed by everything that had to wait for the end of the battle: a new level,
// a new title or a guide.
class BattleResultDetailDlg : public Screen {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void addButton(PlacedFollowUp button);
    void onShowGenCompleted();
    void shake();
    void showButtons();
    void showWhatHasWaited();

    BattleResultItemPanel* m_drops = nullptr; // a node of this scene, or null after a defeat
    std::vector<ZQCCBNode*> m_buttons, m_advice; // nodes of this scene
    bool m_buttonsShown = false;
};
