#pragma once

#include "Framework/Screen.h"
#include "GameUI/BattleArray/FormationPlace.h"

// The assist of the column that is being changed: who he is, what he wears, his skill, and what he lends the general.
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
