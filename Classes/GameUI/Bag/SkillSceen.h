#pragma once

#include "Framework/Screen.h"
#include "ModelManager/skills/SkillManager.h"

// The details of a general's or a pet's skill. If the player owns the skill, there are buttons to upgrade or change it.
// The mode in BagListData decides which buttons. The popup also shows other players' skills, and skills that nobody
// owns, as the table describes them. The SkillManager opens this popup.
class SkillSceen : public Screen {
public:
    bool init() override;

private:
    void initSkillData();
    const skill::skilldata* ownSkill() const; // null for a pet's skill
    bool isStillOwned() const;

    void showGeneralSkill();
    void showPetSkill();
    void setStaticUI(const std::string& icon, int element, const std::string& name, const std::string& description);
    void placeButtons();

    void onYanxiBtnClicked();
    bool mayUpgradeGeneralSkill() const; // if false, also shows a tip that says why
    bool mayUpgradePetSkill() const;
    void leaveFor(unsigned viewId);

    TSkillDetailData m_skill; // the id and level are set no matter who owns the skill
    SkillHolder m_holder = kSkillOfBag;
};
