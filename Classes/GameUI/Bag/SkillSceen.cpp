/*
 * Shows a skill from the bag, of a general or of a pet, and leads on to upgrading or changing it.
 * init() first turns the SkillManager's request into a holder, a skill id and a level, on which
 * both the drawing and the buttons depend. "Upgrade" checks that the feature is open, that the
 * skill is still owned and that an upgrade is allowed, in this order, before it passes the skill
 * to the upgrade view.
 */
#include "GameUI/Bag/SkillSceen.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Bag/BagActions.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Marks.h"
#include "Model/general.datalist.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Elements.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/InventoryManager.h"

namespace {

// Both kinds of pet cell lead to the same holder. Any cell that isn't named here is treated as a
// skill of the bag.
SkillHolder holderOf(BAGCELL_TYPE cell)
{
    switch (cell) {
    case kBornSkillCell: return kBornSkill;
    case kAssistSkillCell: return kAssistSkill;
    case kPetDefaultSkillCell:
    case kPetSkillCell: return kSkillOfPet;
    default: return kSkillOfBag;
    }
}

// Returns false, so that a check can show its reason and refuse in one statement.
bool refuseWithTip(const DisplayText& why)
{
    Screen::tip(why);
    return false;
}

}

bool SkillSceen::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_jineng.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    // Has to run before `m_holder` is tested below and before anything is drawn from `m_skill`.
    initSkillData();
    m_purpose = InventoryManager::Instance()->getBagListData();
    m_seat = BattleArrayManager::Instance()->getChangedSeat();
    if (m_holder == kSkillOfPet)
        showPetSkill();
    else
        showGeneralSkill();
    scene()->setChildVisible("shortdescNode", m_skill.mode == kMySkill);
    if (m_skill.mode == kMySkill)
        placeButtons();
    else
        setButtonRow(*scene(), false);
    return true;
}

void SkillSceen::initSkillData()
{
    m_skill = SkillManager::Instance()->getSkillDetailViewData();
    m_holder = holderOf(m_skill.cell);
    // For a skill that isn't the player's, the id and the level stay as the opener gave them.
    if (m_skill.mode != kMySkill)
        return;
    auto* own = ownSkill();
    // `skillIndex` has two meanings. For a skill of the bag, it's the index of the player's own
    // skill, from which the id is looked up, or -1 if the skill is gone. For a skill of a general
    // or a pet, it's the skill's id itself, and `ownerId` says whose skill it is.
    if (m_holder == kSkillOfBag) {
        m_skill.skillId = own ? own->id() : -1;
        m_skill.ownerId = -1;
    } else {
        m_skill.skillId = m_skill.skillIndex;
    }
    auto* pet = m_holder == kSkillOfPet ? PetManager::Instance()->getPetGridByPetID(m_skill.ownerId) : nullptr;
    // ownSkill() returns null for a pet, so the level comes from the pet's default skill. If there
    // is no pet either, the level is 0.
    m_skill.level = own ? own->level() : pet ? pet->default_skill.level : 0;
}

const skill::skilldata* SkillSceen::ownSkill() const
{
    if (m_holder == kSkillOfBag)
        return SkillManager::Instance()->getSkillDataByDynamicIndex(m_skill.skillIndex);
    auto* general = GeneralManager::Instance()->getGeneralDataByID(m_skill.ownerId);
    // Pets have no skilldata, so a pet's skill gives null, just as a missing general does.
    if (!general || m_holder == kSkillOfPet)
        return nullptr;
    // The result points into the general's data. Callers get it anew each time instead of keeping
    // it, because the server may change that data while the popup is open.
    return m_holder == kBornSkill ? &general->default_skill() : &general->assist_skill();
}

// Returns false if the server has removed the skill or its owner, or given the skill's index to another skill.
bool SkillSceen::isStillOwned() const
{
    // For a pet, it's enough that the pet itself still exists.
    if (m_holder == kSkillOfPet)
        return PetManager::Instance()->getPetGridByPetID(m_skill.ownerId);
    auto* own = ownSkill();
    return own && own->id() == m_skill.skillId;
}

void SkillSceen::showGeneralSkill()
{
    auto* skills = SkillManager::Instance();
    auto* info = skills->getSkillInfoById(m_skill.skillId);
    if (!info)
        return;
    setStaticUI(info->icon(), info->ele(), info->name(), info->desc());
    if (m_skill.mode == kMySkill)
        scene()->setLableTTF(
            "shortdes", skills->getSkillShortDesAttPlus(info->shortdesc(), m_holder, m_skill.skillIndex));
}

void SkillSceen::showPetSkill()
{
    auto* info = PetManager::Instance()->getPetSkillInfoByID(m_skill.skillId);
    if (!info)
        return;
    // Each level of a pet's skill can have its own description. Without an entry for the current
    // level, the skill's general description is shown.
    auto* level = PetManager::Instance()->getPetSkillUpInfoByID(m_skill.skillId, m_skill.level);
    setStaticUI(info->icon(), info->elem(), info->name(), level ? level->desc() : info->desc());
    scene()->setLableTTF("shortdes", info->shortdesc());
}

void SkillSceen::setStaticUI(
    const std::string& icon, int element, const std::string& name, const std::string& description)
{
    auto& card = *scene();
    // Without an icon, the picture from the scene file stays.
    if (!icon.empty())
        card.setSprite("skillimage", Pictures::skillIcon(icon));
    // An unknown element is shown as the plain one.
    showElement(card, "skilltype", Elements::find(element) ? element : kElementPlain);
    card.setLableBMFont("skillname", name);
    card.fitChildWidth("skillname", 300);
    card.setLableTTF("skilllevel", levelText(m_skill.level));
    card.setLableTTF("skilldes", description);
}

void SkillSceen::placeButtons()
{
    const int mode = m_purpose.mode;
    // An assist's skill can't be upgraded here, nor can any skill while the player composes things. In these cases, the
    // "Upgrade" button becomes an "OK" button that closes the popup.
    if (mode == BagListData::kFromCompose || m_holder == kAssistSkill)
        placeButton("yanxi", kWideButton, kTextOk, &Screen::close, ButtonLook::Gold);
    else if (mode == BagListData::kOwnBag || mode == BagListData::kPickSkill)
        placeButton("yanxi", kWideButton, kTextUpgrade, &SkillSceen::onYanxiBtnClicked, ButtonLook::Gold);
    placeButton("change", kWideButton, kTextChange, &SkillSceen::onChange);
    scene()->setChildVisible("yanxi", !ButtonManager::Instance()->isNeedHidden(kSkillUpgradeFeature));
    scene()->setChildVisible("change", mode == BagListData::kPickSkill);
    // Goes by which of the two buttons are visible, so it has to follow the two lines above.
    centreVisible(*scene(), { "yanxi", "change" }, 230);
}

void SkillSceen::onYanxiBtnClicked()
{
    if (!ButtonManager::Instance()->isOpened(kSkillUpgradeFeature, true))
        return;
    // This must come before the checks below, as mayUpgradeGeneralSkill() relies on the skill's
    // existence.
    if (!isStillOwned())
        return close();
    if (m_holder == kSkillOfPet ? !mayUpgradePetSkill() : !mayUpgradeGeneralSkill())
        return;
    // The upgrade view gets the holder, the owner and the index through the SkillManager, so they
    // are stored before it opens.
    SkillManager::Instance()->setSkillUpgradeData({ m_holder, m_skill.ownerId, m_skill.skillIndex });
    close();
    CGame::Instance()->ShowPopup(kSkillUpgradeView);
}

// Call this just after isStillOwned() has returned true, because the result of ownSkill() is used
// without a test for null. The order of the checks decides which reason the player sees if several
// apply.
bool SkillSceen::mayUpgradeGeneralSkill() const
{
    auto* skills = SkillManager::Instance();
    auto* info = skills->getSkillInfoById(m_skill.skillId);
    auto& own = *ownSkill();
    if (!info || !info->canlevelup())
        return refuseWithTip(kTextSkillNotUpgradable);
    // The required level itself is enough: if 30 is needed, a player at 29 is refused and one at
    // 30 passes.
    if (int needed = own.upgrade_data().limit_level(); Character::Instance()->getLevel() < needed)
        return refuseWithTip(StringManager::Format(kTextSkillNeedsLevel, needed));
    // The top level depends on the skill's grade. A skill that has reached it is refused.
    if (own.level() >= skills->skillUpgradeTopLevel(info->grade()))
        return refuseWithTip(kTextSkillAtTopLevel);
    return true;
}

bool SkillSceen::mayUpgradePetSkill() const
{
    auto* pets = PetManager::Instance();
    auto* level = pets->getPetSkillUpInfoByID(m_skill.skillId, m_skill.level);
    // Without an entry for the pet skill's current level, there is no level limit to compare with,
    // so the upgrade is refused.
    if (!level)
        return refuseWithTip(kTextSkillNotUpgradable);
    if (int needed = int(level->levellimit()); Character::Instance()->getLevel() < needed)
        return refuseWithTip(StringManager::Format(kTextSkillNeedsLevel, needed));
    if (m_skill.level > pets->getskillUpgradeTopLevel(m_skill.skillId))
        return refuseWithTip(kTextSkillAtTopLevel);
    return true;
}

void SkillSceen::onChange()
{
    // Restores the purpose and the seat from when the popup opened, since the bag depends on them
    // and other views may have changed them meanwhile.
    InventoryManager::Instance()->setBagListData(m_purpose);
    BattleArrayManager::Instance()->setChangedSeat(m_seat);
    close();
    CGame::Instance()->ShowPopup(kBagView);
}
