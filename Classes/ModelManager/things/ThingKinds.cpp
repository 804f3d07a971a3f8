// Registers items, equipment, silver and the like as content of icons, awards and links.

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ContentKinds.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"

namespace {

// The last field marks fragments. Their picture comes from the icons of equipment, which
// getSmallIconFullPath takes care of.
std::optional<Content> findItem(int id)
{
    auto* info = ItemManager::Instance()->getItemInfo(id);
    if (!info)
        return std::nullopt;
    return Content { info->name(), ItemManager::Instance()->getSmallIconFullPath(id), info->listtype() == kFragments };
}

void openItem(int id)
{
    // The popup opens with hideConfirm set. If it's already open for another item, it's closed and
    // shown again.
    ItemManager::Instance()->showItemDetailView(id, true);
}

std::optional<Content> findEquipment(int id)
{
    auto* info = EquipManager::Instance()->getEquipInfo(id);
    if (!info)
        return std::nullopt;
    // The fragment mark is left out here, so it keeps its default.
    return Content { info->name(), EquipManager::Instance()->getSmallIconFullPath(id) };
}

void openEquipment(int id)
{
    EquipManager::Instance()->showEquipOriginDetailView(id);
}

// Texts may mention equipment that isn't released yet, whose picture is a question mark. A link to it only shows a tip.
void openLinkedEquipment(int id)
{
    // Full paths are compared, so the name of the question mark has to go through
    // Pictures::equipIcon too.
    if (EquipManager::Instance()->getSmallIconFullPath(id) == Pictures::equipIcon("t_weizhi"))
        ZQTipManager::Instance()->ShowCenterTip(kTextNothingKnown, 3);
    else
        openEquipment(id);
}

int64_t countItems(int id)
{
    // Adds up all stacks: stacks of 99 and 5 count as 104.
    return InventoryManager::Instance()->getItemTotalOverlap(id);
}

int64_t countEquipment(int id)
{
    // Worn pieces don't count. With three pieces, one of them on a general, the result is 2.
    return InventoryManager::Instance()->getDynamicEquipTotalOverlap(id);
}

// Registers a kind whose things all look the same, such as silver. Their ids don't matter.
void addPlainKind(_eIconTypeIndex kind, int name, const char* picture, int (Character::*owned)() const = nullptr)
{
    // Both lambdas are kept after this function returns, so they capture by value. For the picture
    // that copies only the pointer, so callers must pass a string that lives on, such as a
    // literal. The name is looked up at each call.
    auto find = [=](int) { return Content { StringManager::GetString(name), picture }; };
    addContentKind(
        { kind }, { .find = find, .owned = [=](int) { return owned ? (Character::Instance()->*owned)() : 0; } });
}

}

void addThingKinds()
{
    // The three kinds share their functions, so their ids are all looked up in the item table. No
    // separate function for links is given, unlike for equipment below.
    addContentKind(
        { kIconItem, kIconOtherItem, kIconFragment }, { .find = findItem, .open = openItem, .owned = countItems });
    // The functions are given by position: find, open, open from a link, count. Swapping the two
    // in the middle would compile, but would show the tip for icons instead of links.
    addContentKind({ kIconEquipment }, { findEquipment, openEquipment, openLinkedEquipment, countEquipment });
    addPlainKind(kIconSilver, kTextSilver, "publish/Common/UI/YINLIANG_PACK.png", &Character::getSilver);
    addPlainKind(kIconGold, kTextGold, "publish/Common/UI/YUANBAO_PACK.png", &Character::getGold);
    // From here on no getter is passed, so the owned amount of these kinds is reported as 0.
    addPlainKind(kIconChest, kTextTreasureChest, "publish/Equip/jiangli_icon/icon_big_baoxiang.png");
    addPlainKind(kIconExperience, kTextExperience, "publish/Equip/jiangli_icon/icon_big_jingyan.png");
    addPlainKind(kIconEnergy, kTextEnergy, "publish/Equip/jiangli_icon/icon_big_jing.png");
    addPlainKind(kIconSpirit, kTextSpiritPoints, "publish/Equip/jiangli_icon/icon_big_shen.png");
    addPlainKind(kIconAffection, kTextAffection, "publish/Equip/jiangli_icon/icon_big_love.png");
}
