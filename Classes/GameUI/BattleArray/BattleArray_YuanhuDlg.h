#pragma once

#include "Framework/Screen.h"
#include "GameUI/BattleArray/FormationPlace.h"

// Shows the assist of one formation column: the assist's portrait, equipment and skill, and the bonuses for the general
// who fights in this column. The BattleArrayManager holds the column's index.
class BattleArray_YuanhuDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showBonuses();
    void onChangeGeneral();
    void onDetail();
    void onSkill();

    FormationPlace m_assist { { -1, kAssistGeneral } };
};
