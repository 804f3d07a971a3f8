/*
 * Draws a skill with its name, level and element, and opens the details on a tap. The list reuses
 * cells for different rows, so setSkillInfo replaces everything that the tap handler needs: the
 * skill's id, whether it is the default one, and the pet it belongs to.
 */
#include "GameUI/Pet/PetSkillCell.h"

#include "GameUI/common/Marks.h"
#include "GameUI/common/ZQIconNode.h"
#include "Model/pet.pb.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"

bool PetSkillCell::init()
{
    m_icon = ZQIconNode::create("publish/pet/pinzhikuang_icon.ccbi");
    if (!TableCell::init() || !m_icon)
        return false;
    m_icon->setPosition(68, 74); // leaves room for the name below
    // Lets touches reach the list as well, so that it can be scrolled by dragging an icon.
    m_icon->setSwallowsTouches(false);
    m_icon->setButtonEvents(engine::Callback(this, &PetSkillCell::onClickIcon));
    addChild(m_icon);
    return true;
}

void PetSkillCell::setSkillInfo(const CProto::stSkillData& skill, bool isDefault, const TPetDetailShowParam& pet)
{
    m_skillId = skill.id;
    m_isDefault = isDefault;
    m_pet = pet;
    // A negative id leaves the cell empty. Visibility is set on each call, because the cell may
    // have been hidden for its previous row.
    m_icon->setVisible(skill.id >= 0);
    m_icon->setContent(kIconPetSkill, skill.id);
    m_icon->getCCBNode()->fitChildWidth("nameLabel", 132);
    m_icon->setLevel(skill.level, true);
    m_icon->setLevelVisible(skill.level != 0);
    auto* info = PetManager::Instance()->getPetSkillInfoByID(skill.id);
    // A skill that isn't in the table is shown with element 0.
    showElement(*m_icon->getCCBNode(), "icon_element", info ? info->elem() : 0);
}

void PetSkillCell::unhighlight()
{
    m_icon->unHighlight();
}

// Opens the skill's details. They have an upgrade button only for the pet's default skill.
void PetSkillCell::onClickIcon(engine::Object*, int)
{
    auto* skills = SkillManager::Instance();
    if (m_pet.viewType != kMyPet || m_pet.type != kDetailOfPet || !m_isDefault)
        return skills->showSkillOriginDataView(m_skillId, m_isDefault ? kPetDefaultSkillCell : kPetSkillCell);
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, kPetDefaultSkillCell, kBagSkills });
    skills->showMyPetSkillDataView(m_skillId, kPetDefaultSkillCell, m_pet.petId);
}
