#pragma once

#include "Framework/Screen.h"
#include "ModelManager/skills/SkillManager.h"

// The detail of a general's or a pet's skill: one of the player's own, with buttons to upgrade or change it, a plain
// one from the table, or another player's. The SkillManager opens it; the mode of the bag's BagListData says which
// buttons there are.
class SkillSceen : public Screen {
public:
    bool init() override;

private:
    void initSkillData();
    const skill::skilldata* ownSkill() const; // null for a pet's
    bool isStillOwned() const;

    void showGeneralSkill();
    void showPetSkill();
    void setStaticUI(const std::string& icon, int element, const std::string& name, const std::string& description);
    void placeButtons();

    void onYanxiBtnClicked();
    bool mayUpgradeGeneralSkill() const; // if not, a tip says why
    bool mayUpgradePetSkill() const;
    void leaveFor(unsigned viewId);

    TSkillDetailData m_skill; // its id and level are set for any owner
    SkillHolder m_holder = kSkillOfBag;
};
