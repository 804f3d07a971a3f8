#pragma once

#include "Framework/Screen.h"
#include "ModelManager/formation/BattleArrayManager.h"

// A page with one of the player's formation maps, on which the edited formation can be rearranged.
class ArrayMapPageViewCell : public engine::TableCell {
public:
    void show(int mapId);
};

// Opens just before a fight. It shows the elements of the enemies, such as fire or water, opposite the player's
// generals. The player can turn to another formation map and swap generals. These edits are saved when the fight
// starts, and dropped if the player leaves in any other way.
//
//     BattleArrayManager::Instance()->setBattleArrayCmpDlgType(BattleArray_CmpDlg::kStage, stageId);
//     CGame::Instance()->ShowPopup(kFormationCompareView);
class BattleArray_CmpDlg : public Screen {
public:
    enum Kind { kStage = 0, kTowerEnemy = 1 };

    bool init() override;
    void refresh() override;
    void onExit() override;
    void goBack() override;

private:
    void showEnemy();
    void showPage(int page);
    void onTurnPage(int by);
    void onFight();

    BattleArrayManager::Opponent m_opponent;
    int m_page = 0;
    bool m_keepsEdits = false;
};
