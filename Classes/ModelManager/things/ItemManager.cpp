/*
 * Keeps the item table in memory and answers lookups by id. readLocalData loads the table and then
 * builds the index, and getItemInfo searches both, so the two must change together. The icon and
 * material queries go through getItemInfo and pass its null result on as an empty path or a null
 * pointer.
 */
#include "ModelManager/things/ItemManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/item.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Pictures.h"

ItemManager* ItemManager::Instance()
{
    static ItemManager manager;
    return &manager;
}

ItemManager::ItemManager()
    : m_table(std::make_unique<item::itemlist>())
{
}

ItemManager::~ItemManager() = default;

const item::iteminfo* ItemManager::getItemInfo(int id) const
{
    return m_byId.find(m_table->items(), id);
}

std::string ItemManager::getSmallIconFullPath(int id) const
{
    auto* info = getItemInfo(id);
    if (!info)
        return {};
    return (info->listtype() == kFragments ? Pictures::equipIcon : Pictures::goodsIcon)(info->iconsmall());
}

// For id 4412003, the division by 10,000 gives 441 and the digit T is 2, so it's returned only for
// type 2.
const item::iteminfo* ItemManager::getCanUsedMaterialById(int id, int equipType) const
{
    // The ids of refining materials look like 441Txxx, where T is the type of equipment.
    return id / 10'000 == 441 && id / 1000 % 10 == equipType ? getItemInfo(id) : nullptr;
}

void ItemManager::showItemDetailView(int id, bool hideConfirm)
{
    // Set before the popup opens, because the popup can only learn its item from
    // getItemDetailViewData.
    m_detail = { id, hideConfirm };
    CGame::Instance()->ClosePopup(kItemView);
    CGame::Instance()->ShowPopup(kItemView);
}

int ItemManager::readLocalData()
{
    ModelParseUtil::loadTable(*m_table);
    m_byId.rebuild(m_table->items(), &item::iteminfo::id);
    return 0;
}

void ItemManager::ReleaseData()
{
    m_table->Clear();
    m_byId.clear();
}
