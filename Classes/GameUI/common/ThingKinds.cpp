// Items and equipment in icons, awards and the links of texts.

#include "Framework/ZQTipManager.h"
#include "GameUI/common/ContentKinds.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"

namespace {

// An unknown id gives an empty result, not a Content with blank fields, so callers have to check
// it.
std::optional<Content> findItem(int id)
{
    auto* info = ItemManager::Instance()->getItemInfo(id);
    if (!info)
        return std::nullopt;
    // The last field tells whether the item is a fragment. findEquipment leaves it at its default.
    return Content { info->name(), ItemManager::Instance()->getSmallIconFullPath(id), info->listtype() == kFragments };
}

void openItem(int id)
{
    ItemManager::Instance()->showItemDetailView(id, true);
}

std::optional<Content> findEquipment(int id)
{
    auto* info = EquipManager::Instance()->getEquipInfo(id);
    if (!info)
        return std::nullopt;
    return Content { info->name(), EquipManager::Instance()->getSmallIconFullPath(id) };
}

void openEquipment(int id)
{
    EquipManager::Instance()->showEquipOriginDetailView(id);
}

// Texts may name equipment that isn't released yet, and has a question mark for a picture.
void openLinkedEquipment(int id)
{
    // Compares whole paths, so this works only while getSmallIconFullPath and Pictures::equipIcon
    // build the path of the question mark in the same way.
    if (EquipManager::Instance()->getSmallIconFullPath(id) == Pictures::equipIcon("t_weizhi"))
        ZQTipManager::Instance()->ShowCenterTip(STR_CONST(271), 3);
    else
        openEquipment(id);
}

}

void addThingKinds()
{
    // The three kinds share their functions because ItemManager looks up the ids of all of them.
    // Equipment has a third function for links, so the check for the question mark doesn't affect
    // openEquipment itself.
    addContentKind({ kIconItem, kIconOtherItem, kIconFragment }, { findItem, openItem });
    addContentKind({ kIconEquipment }, { findEquipment, openEquipment, openLinkedEquipment });
}
