#pragma once

#include "Framework/Screen.h"
#include "ModelManager/skills/SkillUpgrade.h"

// The materials that can be fed to the skill being upgraded, skills first. The player ticks up to five, and returns to
// the SkillUpgradeScene.
class SkillMaterialScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void event_close();
};

// One skill or one piece of a stack of items; 606 x 140.
class MaterialCell : public SceneOwner<engine::TableCell> {
public:
    bool init() override;
    void setMaterialData(const SkillMaterialData& material);
    void showMark();

private:
    void event_select();

    SkillMaterialData m_material;
};
