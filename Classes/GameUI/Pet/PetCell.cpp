/*
 * Shows one row of the pet list, either for a pet or for its souls. setPetInfo and setPetSoulInfo
 * both begin with setBaseInfo, which writes the common parts and resets the others, and then
 * switch on what they need. A row can therefore be filled again with other content. setBaseInfo
 * also stores id and type in m_pet, on which the buttons act later.
 */
#include "GameUI/Pet/PetCell.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"
#include "GameUI/Pet/PetListPop.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"

using engine::format;

bool PetCell::init()
{
    m_icon = ZQIconNode::createForRow();
    if (!m_icon || !loadScene("publish/pet/liebiao_pet_list.ccbi"))
        return false;
    fillPlaceholder(*scene(), "iconNode", m_icon);
    m_icon->setButtonEvents(engine::Callback(this, &PetCell::onClickIcon));
    bind("subOptBtn", &PetCell::onOptClick);
    return true;
}

void PetCell::setBaseInfo(int petId, petDetailType type)
{
    m_pet = { petId, type };
    auto& row = *scene();
    // May be null. The row then has an empty name and element 0.
    auto* base = PetManager::Instance()->getPetInfoByID(petId);
    const bool isPet = type == kDetailOfPet;
    m_icon->setContent(isPet ? kIconPet : kIconPetSoul, petId);
    row.setLableTTF("name_str", base ? base->name() : "");
    placeBehind(row, "petjie", "name_str");
    showElement(row, "icon_element", base ? base->element() : 0);
    row.setLableTTF("zhanliLabel", isPet ? kTextCombatPower : kTextSoulsOwned);
    row.setLableTTF("fight_num", "");
    placeBehind(row, "fight_num", "zhanliLabel");
    row.setChildVisible("subOptBtn", isPet);
    row.setChildVisible("num_node", isPet);
    // Hidden until the caller shows them again, so that nothing remains of the row's previous
    // content.
    for (auto* member : { "node_sel_btn", "petjie", "icon_state_canzhan", "icon_state_shouhu" })
        row.setChildVisible(member, false);
}

void PetCell::setPetInfo(const CProto::PetGrid* pet)
{
    // Null leaves the row and m_pet as they were.
    if (!pet)
        return;
    setBaseInfo(pet->pet_id, kDetailOfPet);
    auto& row = *scene();
    showLevelMark(row, "num_node", pet->level);
    showOrHide(row, "petjie", pet->stage > 0 ? format("+%d", pet->stage) : "");
    row.setLableTTF("fight_num", PetManager::calcBattlePower(*pet));
    row.setChildVisible("icon_state_canzhan", pet->state == CProto::petFighting);
    row.setChildVisible("icon_state_shouhu", pet->state == CProto::petGuarding);
}

void PetCell::setPetSoulInfo(const CProto::PetSoul* souls)
{
    if (!souls)
        return;
    auto* pets = PetManager::Instance();
    const int id = int(souls->pet_id), owned = souls->count;
    setBaseInfo(id, kDetailOfSouls);
    auto* info = pets->getPetSoulInfoByPetID(id);
    // The number stays empty, as setBaseInfo left it, and no button is offered.
    if (!info)
        return;
    const int needed = info->count();
    // A pet that can't be called gets a text in place of the needed number, and returning here
    // leaves it without a button.
    if (needed < 1)
        return scene()->setLableTTF("fight_num", format("%d/%s", owned, StringManager::GetString(kTextCantBeCalled)));
    // With 50 needed, 999 souls read "999/50" and 1000 read "999+/50", which limits the width.
    scene()->setLableTTF("fight_num", owned < 1000 ? format("%d/%d", owned, needed) : format("999+/%d", needed));
    if (!pets->getPetInfoByID(id))
        return;
    // Evolving takes precedence. Calling is offered only if the player doesn't have the pet yet
    // and has enough souls: 50 of 50 will do, 49 won't.
    if (pets->canPetEvolution(id))
        offer(kTextEvolve, &PetManager::onEvolution, ButtonLook::Jade);
    else if (!pets->getPetGridByPetID(id) && owned >= needed)
        offer(kTextCall, &PetManager::onPetCall, ButtonLook::Gold);
}

void PetCell::offer(STR_CONST caption, void (PetManager::*action)(int), ButtonLook look)
{
    // Copies the id instead of reading m_pet on the press, so the button acts on the pet it was
    // made for. setBaseInfo must have set m_pet before.
    auto press = [action, id = m_pet.petId] { (PetManager::Instance()->*action)(id); };
    placeButton("node_sel_btn", kRowButton, caption, press, look).setBtnSwallEvent(kRowButton.button, false);
    scene()->setChildVisible("node_sel_btn", true);
}

void PetCell::unhighlight()
{
    m_icon->unHighlight();
}

void PetCell::onClickIcon(engine::Object*, int)
{
    // ShowPopup is given only the view's id, so the pet has to be handed over through the manager
    // beforehand.
    PetManager::Instance()->setPetDetailParam(m_pet);
    CGame::Instance()->ShowPopup(kPetDetailView);
}

void PetCell::onOptClick()
{
    auto* pets = PetManager::Instance();
    if (!pets->isPetOperatable(m_pet.petId))
        return tip(StringManager::GetString(kTextNotWithThisPet) + StringManager::GetString(kTextOrders));
    auto* pet = pets->getPetGridByPetID(m_pet.petId);
    // The menu opens only if the player has the pet, and is filled only if the popup really is a
    // PetListPop.
    if (auto* menu = pet ? engine::as<PetListPop>(CGame::Instance()->ShowPopup(kPetMenuView)) : nullptr) {
        menu->setPetState(*pet);
        // The popup isn't part of this row, so the button's place is converted to world
        // coordinates.
        menu->setPopPos(node("subOptBtn").toWorldSpaceAR({}));
    }
}
