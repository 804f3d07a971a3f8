#pragma once

#include "Framework/Screen.h"
#include "GameUI/Pet/PetCard.h"

class PetManager;

// The details of a pet or its souls, opened by the PetManager. If they belong to the player, there are buttons, for
// example to call the pet or to level it up. The popup can also show another player's pet, or one that nobody owns.
class PetInfoDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    using Option = void (PetManager::*)(int petId);

    void showSkills(const TPetDetailShowData& pet);
    bool offerRaising(); // returns whether it has added any button
    bool offerUseOfSouls(const TPetDetailShowData& souls);
    bool offer(const std::string& holder, bool available, STR_CONST caption, Option option, ButtonLook look);

    LoadedSheets m_sheets { PetCard::kStateSheet };
    TPetDetailShowParam m_pet; // a copy, because popups above this one change the PetManager's parameters
    std::vector<CProto::stSkillData> m_skills; // the default skill comes first
    bool m_offers = true; // the window has a row of buttons
};
