#pragma once

#include "Framework/Screen.h"
#include "GameUI/Pet/PetCard.h"

class PetManager;

// The detail of a pet or its souls: the player's own, with buttons to call and raise it, a plain one from the table, or
// another player's. The PetManager opens it.
class PetInfoDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    using Option = void (PetManager::*)(int petId);

    void showSkills(const TPetDetailShowData& pet);
    bool offerRaising(); // true if it offers any
    bool offerUseOfSouls(const TPetDetailShowData& souls);
    bool offer(const std::string& holder, bool available, STR_CONST caption, Option option, ButtonLook look);

    LoadedSheets m_sheets { PetCard::kStateSheet };
    TPetDetailShowParam m_pet; // a copy: the screens that open above this one change the manager's
    std::vector<CProto::stSkillData> m_skills; // the default one first
    bool m_offers = true; // the window has its row of buttons
};
