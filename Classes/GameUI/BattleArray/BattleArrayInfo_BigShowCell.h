#pragma once

#include "Framework/SceneOwner.h"
#include "GameUI/BattleArray/FormationPlace.h"

// A page of the formation screen. It shows the general of one column, with equipment, skills and assist. A tap on any
// of these opens the screen where the player can change it.
class BattleArrayInfo_BigShowCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void show(int column);

private:
    FormationPlace general() const { return { { m_column, kFightingGeneral } }; }
    FormationPlace assist() const { return { { m_column, kAssistGeneral } }; }

    void showGeneral();
    void showSkills();
    void showAssist();

    void onGeneral();
    void onAssist();
    void offerToOpenAssist() const;
    void onOwnSkill();
    void onWornSkill();
    void onQuickEquip();
    void onPractise();

    int m_column = -1;
};
