/*
 * Holds what the evolution and rebirth screens share. loadChange reads the pet's id from the
 * PetManager once, loads the layout and sets up a list whose rows the derived class draws through
 * setItemInfo. The pet and its base data are looked up by that id on each call, so a refresh sees
 * the latest state. Leaving the screen clears the cached list.
 */
#include "GameUI/Pet/PetChangeView.h"

#include "GameUI/common/IconCell.h"
#include "GameUI/Pet/PetCard.h"
#include "ModelManager/Character.h"

bool PetChangeView::loadChange(const std::string& path)
{
    auto* pets = PetManager::Instance();
    m_petId = pets->getPetDetailParam().petId;
    if (!loadScene(path))
        return false;
    bind("backbtn", &Screen::close);
    showList<IconCell>("returntable",
        { .file = "publish/pet/pinzhikuang_icon.ccbi",
            .cellSize = IconCell::kSize,
            .count = [pets] { return pets->getPetRebornReturnCnt(); },
            .fill =
                [this, pets](IconCell& cell, int index) {
                    // Without an item at this index, the cell stays as it was.
                    if (auto* item = pets->getRebornRetItemByIdx(index))
                        setItemInfo(cell.icon(), *item);
                },
            .unhighlighted = &IconCell::unhighlight });
    return true;
}

void PetChangeView::onExit()
{
    Screen::onExit();
    PetManager::Instance()->clearRebornCache();
}

const CProto::PetGrid* PetChangeView::ownPet() const
{
    return PetManager::Instance()->getPetGridByPetID(m_petId);
}

const pet::petBase* PetChangeView::petInfo() const
{
    return PetManager::Instance()->getPetInfoByID(m_petId);
}

void PetChangeView::showPet()
{
    PetCard::setPetShowInfoByID(scene(), m_petId, kMyPet, kDetailOfPet);
}

void PetChangeView::updateMoney()
{
    scene()->setLableTTF("label_silver", Character::Instance()->getSilverString());
    scene()->setLableTTF("label_gold", Character::Instance()->getGoldString());
}
