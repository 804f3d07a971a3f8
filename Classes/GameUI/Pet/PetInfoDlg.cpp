/*
 * Shows a pet or its souls, with the skills and the actions that are open to the player. init
 * copies the PetManager's parameters and picks one of two layouts by their type. Each refresh
 * draws the card, takes the detail data from the PetManager, and uses it for the skills, the
 * counts and the buttons.
 */
#include "GameUI/Pet/PetInfoDlg.h"

#include "Base/TextIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/Pet/PetSkillCell.h"
#include "ModelManager/pets/PetManager.h"
#include "network/protocol/ServerCommand.h"

#include <utility>

bool PetInfoDlg::init()
{
    m_pet = PetManager::Instance()->getPetDetailParam();
    if (!loadScene(m_pet.type == kDetailOfSouls ? "publish/pet/xiangqing_pet_jingpo.ccbi"
                                                : "publish/pet/xiangqing_pet_lingchong.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    showList<PetSkillCell>("skilltable",
        { .cellSize = { 136, 120 },
            .count = [this] { return int(m_skills.size()); },
            .fill = [this](PetSkillCell& cell, int i) { cell.setSkillInfo(m_skills[size_t(i)], i == 0, m_pet); },
            .unhighlighted = &PetSkillCell::unhighlight,
            .ifEmpty = &node("no_skills") });
    listen({ ZQCMD_SC_PET_LIST }, &Screen::refresh);
    return true;
}

void PetInfoDlg::refresh()
{
    // Another player's pet is drawn from cached data, because a lookup by id would lead to the
    // player's own pets.
    if (m_pet.viewType == kOthersPet)
        PetCard::setPetShowInfoByCache(scene(), m_pet.viewType, m_pet.type);
    else
        PetCard::setPetShowInfoByID(scene(), m_pet.petId, m_pet.viewType, m_pet.type);
    auto& pet = PetManager::Instance()->getPetDetailViewData();
    // Souls have a count unless the view shows an entry of the table. A pet also needs a level
    // above 0.
    const bool isSomebodys = m_pet.viewType != kPetOfTable && (m_pet.type == kDetailOfSouls || pet.level > 0);
    scene()->setChildVisible("grp_cnt", isSomebodys);
    showSkills(pet);
    if (m_pet.type == kDetailOfSouls) {
        scene()->setChildVisible("grp_call", pet.soulsToCall > 0);
        scene()->setChildVisible("grp_nocall", pet.soulsToCall <= 0);
        scene()->setLableTTF("callnum", pet.soulsToCall);
    }
    const bool offers = m_pet.type == kDetailOfPet ? offerRaising() : offerUseOfSouls(pet);
    // Changes the window only if the answer differs from the last one. m_offers starts as true, so
    // a first refresh with buttons leaves the layout alone, and one without them removes the row.
    if (std::exchange(m_offers, offers) != offers)
        setButtonRow(*scene(), offers);
}

// Lists the pet's skills. If a pet can't be called, the list stays empty, because its souls only serve as food for
// other pets.
void PetInfoDlg::showSkills(const TPetDetailShowData& pet)
{
    m_skills.clear();
    if (pet.soulsToCall > 0) {
        m_skills.push_back(pet.defaultSkill);
        if (m_pet.type == kDetailOfPet)
            m_skills.insert(m_skills.end(), pet.skills.begin(), pet.skills.end());
    }
    reloadList("skilltable");
}

bool PetInfoDlg::offerRaising()
{
    auto* pets = PetManager::Instance();
    const bool may = pets->getPetGridByPetID(m_pet.petId) && pets->isPetOperatable(m_pet.petId);
    bool offers = offer("shengji_node", may, kTextLevelUp, &PetManager::onPetUpgrade, ButtonLook::Gold);
    // The operator |= makes every call run, where || would stop at the first success. Each call is
    // needed, because it also shows or hides its own button.
    offers |= offer("jinhua_node", may, kTextEvolve, &PetManager::onEvolution, ButtonLook::Jade);
    offers |= offer("chongsheng_node", may, kTextRebirth, &PetManager::onPetReborn, ButtonLook::Jade);
    return offers;
}

bool PetInfoDlg::offerUseOfSouls(const TPetDetailShowData& souls)
{
    auto* pets = PetManager::Instance();
    // Once the player has the pet, its souls can't call it again, so the same place offers
    // evolution instead.
    if (pets->getPetGridByPetID(m_pet.petId))
        return offer("zhaohuan_node", pets->canPetEvolution(m_pet.petId), kTextEvolve, &PetManager::onEvolution,
            ButtonLook::Gold);
    // A soulsToCall of 0 means that the pet can't be called. Without the first test, 0 owned souls
    // would be enough for it.
    const bool enough = souls.soulsToCall > 0 && souls.ownedSouls >= souls.soulsToCall;
    return offer("zhaohuan_node", enough, kTextCall, &PetManager::onPetCall, ButtonLook::Gold);
}

bool PetInfoDlg::offer(const std::string& holder, bool available, STR_CONST caption, Option option, ButtonLook look)
{
    // The button is placed even if it isn't offered, and its holder's visibility decides whether
    // it can be seen. The id is captured by value, so the tap acts on this popup's pet whatever
    // the PetManager's parameters say by then.
    placeButton(
        holder, kWideButton, caption, [option, id = m_pet.petId] { (PetManager::Instance()->*option)(id); }, look);
    const bool offered = available && m_pet.viewType == kMyPet;
    scene()->setChildVisible(holder, offered);
    return offered;
}
