#pragma once

#include "Framework/Screen.h"
#include "GameUI/BattleArray/FormationPlace.h"

// The assist of the column that is being changed: its portrait, equipment and skill, and the bonuses that it gives to
// the column's general.
class BattleArray_YuanhuDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void showBonuses();
    void onChangeGeneral();
    void onDetail();
    void onSkill();

    FormationPlace m_assist { -1, kAssistGeneral };
};
