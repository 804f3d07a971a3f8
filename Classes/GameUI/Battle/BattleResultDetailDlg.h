#pragma once

#include "Framework/Screen.h"
#include "GameUI/Battle/FollowUps.h"

class BattleResultItemPanel;

// The result of a battle or a date. Its panels count up and the drops fall; then come the buttons for the next step,
// and whatever has waited for the battle to end: a new level, a new title, the guide.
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

    BattleResultItemPanel* m_drops = nullptr; // a node of the scene; null after a defeat
    std::vector<ZQCCBNode*> m_buttons, m_advice; // nodes of the scene
    bool m_buttonsShown = false;
};
