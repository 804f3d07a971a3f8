/*
 * Shows one reward that has dropped on the battlefield and lets the player pick it up. init()
 * loads the scene file, and setDropInfo() asks lookOfDrop() for a picture and a mark, which it
 * turns into visible and hidden nodes. If the scene can't be loaded or the reward has no look,
 * init() fails. The drop ends in onPick(), which the button calls with true. A call with false
 * lets it fade without counting it as picked.
 */
#include "Battle/render/battle_ui/BattleDrop.h"

#include "Base/AudioManager.h"
#include "Base/FileManager.h"
#include "engine/action/actions.h"
#include "engine/draw/sprite.h"
#include "engine/scene/particles.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"

#include <optional>

using namespace engine;

namespace {

// What is drawn for a reward. The mark selects the extra nodes that setDropInfo() shows, since a
// whole thing and its soul or fragment can share one picture.
struct DropLook {
    enum Mark { kWhole, kSoul, kFragment, kPetSoul };

    std::string icon;
    Mark mark = kWhole;
    bool isFace = false;
};

std::optional<DropLook> lookOfDrop(CProto::eRewardType kind, uint32_t rewardId)
{
    using namespace CProto;
    using enum DropLook::Mark;
    // For fragments of a skill, the skill's id is what remains without the lowest three bits: 8035
    // becomes 1004.
    int id = int(kind == eRewardSkillFragment ? rewardId >> 3 : rewardId);
    switch (kind) {
    case eRewardGeneral:
    case eRewardGeneralSoul:
        if (auto* general = GeneralManager::Instance()->getGeneralInfoByID(id))
            return DropLook { Pictures::card(general->faceid()), kind == eRewardGeneral ? kWhole : kSoul, true };
        break;
    case eRewardItem:
        // Items with ids in this range are looked up as equipment. Of the rest, only ids from
        // 4000000 to 4999998 are looked up as items, and others end without a look.
        if (id >= 1000000 && id <= 1999998)
            return lookOfDrop(eRewardEquipment, rewardId);
        if (auto* item = id >= 4000000 && id <= 4999998 ? ItemManager::Instance()->getItemInfo(id) : nullptr)
            return item->listtype() == kFragments ? DropLook { Pictures::equipIcon(item->iconsmall()), kFragment }
                                                  : DropLook { Pictures::goodsIcon(item->iconsmall()) };
        break;
    case eRewardEquipment:
        if (auto* equipment = EquipManager::Instance()->getEquipInfo(id))
            return DropLook { Pictures::equipIcon(equipment->iconsmall()) };
        break;
    case eRewardSkill:
    case eRewardSkillFragment:
        if (auto* skill = SkillManager::Instance()->getSkillInfoById(id))
            return DropLook { Pictures::skillIcon(skill->icon()), kind == eRewardSkill ? kWhole : kFragment };
        break;
    case eRewardTreasureBox: return DropLook { "publish/Equip/jiangli_icon/icon_big_baoxiang.png" };
    case eRewardGift:
        if (auto* gift = EmotionManager::Instance()->getGiftInfoByID(id))
            return DropLook { Pictures::giftIcon(gift->icon()) };
        break;
    case eRewardPet:
    case eRewardPetSoul:
        if (auto* pet = PetManager::Instance()->getPetInfoByID(id))
            return DropLook { Pictures::card(pet->icon()), kind == eRewardPet ? kWhole : kPetSoul };
        break;
    default: break;
    }
    // Reached by kinds that aren't handled above and by ids whose manager has no entry.
    return std::nullopt;
}

// Replaces the picture of the icon, but keeps its width.
void setIconPath(Sprite& icon, const std::string& path)
{
    // A missing file doesn't stop the drop from being shown. The icon just stays as it is in the
    // scene file.
    if (!FileManager::Instance()->checkFileExist(std::string(path)))
        return log("%s not exist", path);
    // The width is read before the new picture replaces the old one. If the icon was 80 wide and
    // the new picture is 160, the scale becomes 0.5. The minimum of 1 below prevents a division by
    // 0 for an empty picture.
    float width = icon.getBoundingBox().size.width;
    icon.initWithFile(path);
    icon.setScale(width / std::max(icon.getContentSize().width, 1.f));
    icon.setVisible(true);
}

}

BattleDrop* BattleDrop::create(const CProto::DropItem& item)
{
    return make<BattleDrop>(item);
}

bool BattleDrop::init(const CProto::DropItem& item)
{
    m_scene = ZQCCBNode::create("publish/Game/UI/battledrop.ccbi");
    // The scene must be tested first, because setDropInfo() uses it.
    if (!m_scene || !setDropInfo(item))
        return false;
    m_scene->setZQBtnSound("btn", nullptr);
    m_scene->bind(this, { { "btn", [this] { onPick(true); }, kTouchDown } });
    addChild(m_scene);
    m_scene->runAnimationByName("drop");
    return true;
}

bool BattleDrop::setDropInfo(const CProto::DropItem& item)
{
    auto* icon = m_scene->member<Sprite>("itemicon");
    auto look = lookOfDrop(item.kind, item.id);
    if (!icon || !look)
        return false;
    setIconPath(*icon, look->icon);
    if (look->isFace)
        icon->setPosition(0, 5);
    // Souls and fragments share the node "nodeflag", so a fragment needs its own picture in it.
    // The soul of a pet has a separate node, "grp_po".
    if (look->mark == DropLook::kFragment)
        m_scene->setSpriteFrame("yuan", "zhuangbeisuipian.png");
    m_scene->setChildVisible("nodeflag", look->mark == DropLook::kSoul || look->mark == DropLook::kFragment);
    m_scene->setChildVisible("grp_po", look->mark == DropLook::kPetSoul);
    m_scene->setChildVisible("num", item.count > 1);
    m_scene->setLableTTF("num", format("x%d", int(item.count)));
    m_scene->with<Particles>("particle_break", [](Particles& burst) {
        burst.setVisible(true);
        burst.restart();
    });
    return true;
}

void BattleDrop::onPick(bool byPlayer)
{
    // Clears the flag and tests its old value in one step. After a pick, another touch or a later
    // call to fade finds it false, so the drop is counted and removed once.
    if (!std::exchange(m_pickable, false))
        return;
    m_scene->setBtnEnable("btn", false);
    // Must come before the runAction() below, or it would stop the removal as well. The timeline
    // isn't affected, as it's played by m_scene.
    stopAllActions();
    if (byPlayer) {
        ResultManager::Instance()->onPickDrop();
        AudioManager::Instance()->PlayEffect("aniu");
    }
    m_scene->runAnimationByName(byPlayer ? "pick" : "fade");
    // "pick" and "fade" both have this one second. An animation that took longer would be cut off.
    runAction(Sequence::create(Delay::create(1), RemoveSelf::create()));
}
