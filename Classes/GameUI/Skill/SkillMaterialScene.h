#pragma once

#include "Framework/Screen.h"
#include "ModelManager/skills/SkillUpgrade.h"

// Lists the materials for a skill's upgrade, with skills first. The player ticks up to five, then returns to the
// SkillUpgradeScene.
class SkillMaterialScene : public Screen {
public:
    bool init() override;
    void refresh() override;
    void goBack() override;
};

// A row that shows a skill or one item, 606 x 140 points. A stack of five items has five rows.
class MaterialCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void setMaterialData(const SkillMaterialData& material);
    void showMark();

private:
    void event_select();

    SkillMaterialData m_material;
};
