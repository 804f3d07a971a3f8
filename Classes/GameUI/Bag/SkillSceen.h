#pragma once

#include "Framework/Screen.h"
#include "ModelManager/formation/FormationSeat.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"

// The details of a general's or a pet's skill, opened by the SkillManager. If the player owns the skill, there are
// buttons to upgrade or change it, depending on the mode in BagListData. The popup can also show another player's
// skill, or one that nobody owns.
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
    void onChange();

    TSkillDetailData m_skill; // what the popup shows; unlike in the SkillManager, `skillId` and `level` are always set
    SkillHolder m_holder = kSkillOfBag;
    // If the popup has opened from the formation, these say for which general "Change" opens the bag.
    BagListData m_purpose;
    FormationSeat m_seat;
};
