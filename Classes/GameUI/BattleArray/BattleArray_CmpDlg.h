#pragma once

#include "Framework/Screen.h"
#include "ModelManager/formation/BattleArrayManager.h"

// One of the player's maps, on which the edited formation can be rearranged.
class ArrayMapPageViewCell : public engine::TableCell {
public:
    void show(int mapId);
};

// Just before a fight: the enemy's elements opposite the player's generals. The player may turn to another map and swap
// generals; the fight saves these edits, and any other way out drops them.
//
//     BattleArrayManager::Instance()->setBattleArrayCmpDlgType(BattleArray_CmpDlg::kStage, stageId);
//     CGame::Instance()->ShowPopup(kFormationCompareView);
class BattleArray_CmpDlg : public Screen {
public:
    enum Kind { kStage = 0, kTowerEnemy = 1 };

    bool init() override;
    void onExit() override;

private:
    void showEnemy();
    void showPage(int page);
    void onTurnPage(int by);
    void closeAndBack();
    void onFight();

    BattleArrayManager::Opponent m_opponent;
    int m_page = 0;
    bool m_keepsEdits = false;
};
