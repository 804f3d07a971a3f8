// The contents of the bag. The bag's sorted lists are in BagOrder.cpp.

#include "ModelManager/things/InventoryManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/BagGrids.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/MixManager.h"
#include "network/protocol/BagMessages.h"

// The grid ids that bag messages have mentioned. parseInventory fills them, and dropMissing treats
// all other grids as gone. Items and equipment are kept apart because each has its own grids.
static ResyncedKeys toldItems, toldEquips;

InventoryManager* InventoryManager::Instance()
{
    static InventoryManager manager;
    return &manager;
}

InventoryManager::InventoryManager()
    : m_items(std::make_unique<BagGrids>())
    , m_equips(std::make_unique<BagGrids>())
{
}

InventoryManager::~InventoryManager() = default;

void InventoryManager::parseInventory(const CProto::ZQCMD_SC_USERBAG_SYNSC& message)
{
    toldItems.hear(message.items, &CProto::stContainerGridData::gridid);
    toldEquips.hear(message.equips, &CProto::stContainerGridData::gridid);
    for (auto& grid : message.equips) {
        // A flag of 0 means that the grid is now empty. Any other value stores the grid, whether
        // it's new or changed.
        if (grid.changeflag == 0)
            m_equips->remove(grid.gridid);
        else
            m_equips->put(grid);
    }

    // Collects what matters from all grids of the message, so that the notices are updated once at
    // the end and not for each grid.
    News news;
    for (auto& grid : message.items) {
        if (grid.changeflag == 0)
            removeItem(grid.gridid, news);
        else
            putItem(grid, news);
    }

    // Each message turns the badges for composable items and for new items on or off. But while the server repeats all
    // data after a reconnect, a badge that's on stays on.
    auto* notices = NoticeManager::Instance();
    auto setBadge = [notices](NOTICE_TYPE badge, bool lit) {
        notices->setNoticeByType(badge, lit || (isResyncing() && notices->getNoticeByType(badge)));
    };
    if (news.practise)
        notices->updateBattleGenCanPractise();
    setBadge(kComposeItem, news.composable);
    setBadge(kNewItem, news.gift && CGame::Instance()->isInGame());
}

// Must run after the server has repeated the whole bag, because a grid that it hasn't mentioned by
// then is removed.
void InventoryManager::dropMissing()
{
    // The inner lambda keeps a reference to the set. That's valid after the outer one returns,
    // because both sets are static.
    auto isGone = [](const ResyncedKeys& told) { return [&](auto& entry) { return told.lacks(entry.gridid()); }; };
    News news;
    // The list of missing stacks is complete before the first removal, so the loop doesn't walk
    // through the container that it changes.
    for (auto* stack : m_items->where(isGone(toldItems)))
        removeItem(int(stack->gridid()), news);
    for (auto* piece : m_equips->where(isGone(toldEquips)))
        m_equips->remove(int(piece->gridid()));
    if (news.practise)
        NoticeManager::Instance()->updateBattleGenCanPractise();
}

void InventoryManager::removeItem(int gridId, News& news)
{
    auto* entry = m_items->find(gridId);
    if (!entry)
        return;
    // The item id has to be read before the entry is removed. The flag is only ever switched on
    // here, so one practise item among many grids is enough.
    news.practise |= NoticeManager::isPractiseItem(entry->itemid());
    m_items->remove(gridId);
    withView<BagView>(kBagView, [gridId](auto& bag) { bag.notifyItemDelete(gridId); });
}

void InventoryManager::putItem(const CProto::stContainerGridData& grid, News& news)
{
    constexpr uint32_t kGiftBagType = 6;
    auto* old = m_items->find(grid.gridid);
    // Copied before the new data is stored, since the old entry belongs to the same grid and may
    // not keep its count.
    uint32_t before = old ? old->overlap() : 0;
    if (old && old->itemid() != grid.itemid) // the old item is gone, and another one has taken its slot
        withView<BagView>(kBagView, [&](auto& bag) { bag.notifyItemDelete(grid.gridid); });
    auto& entry = m_items->put(grid);
    news.practise |= NoticeManager::isPractiseItem(grid.itemid);

    auto* info = getItemStaticDataById(grid.itemid);
    // An unknown item or an unchanged count isn't news.
    if (!info || grid.overlap == before)
        return;
    // Only growth counts: a stack of gift bags that goes from 3 to 5 is new, but one that goes
    // from 5 to 3 isn't.
    bool gift = info->type() == kGiftBagType && grid.overlap > before;
    // Before the player is in the game, the bag is being filled and everything would look new. The
    // mark is set before the early return below, so it doesn't depend on what earlier stacks
    // reported.
    entry.set_shownew(gift && CGame::Instance()->isInGame());
    if (news.composable && news.gift)
        return;
    if (info->listtype() == kFragments)
        news.composable = MixManager::Instance()->canSuipianMix(grid.itemid);
    news.gift |= gift;
}

void InventoryManager::parseDiscardEquip(const CProto::ZQCMD_SC_EQUIPS_DISCARD_SYNSC& message)
{
    // Replaces the previous list, so isEquipLost answers for the latest message only.
    m_discarded.assign(message.equip_ids.begin(), message.equip_ids.end());
}

InventoryManager::Entries InventoryManager::getItems() const
{
    return m_items->all();
}

int InventoryManager::getItemCount() const
{
    return m_items->size();
}

const inventory::inventoryitem* InventoryManager::getItemDynamicDataByIndex(int index) const
{
    return m_items->at(index);
}

const inventory::inventoryitem* InventoryManager::getItemDynamicDataByGridId(int gridId) const
{
    return m_items->find(gridId);
}

InventoryManager::Entries InventoryManager::getItemDynamicDataByEquipType(int type) const
{
    return m_items->where(
        [type](auto& stack) { return ItemManager::Instance()->getCanUsedMaterialById(stack.itemid(), type); });
}

int InventoryManager::getItemTotalOverlap(int itemId) const
{
    return m_items->total(itemId);
}

const item::iteminfo* InventoryManager::getItemStaticInfoByGridId(int gridId) const
{
    auto* stack = m_items->find(gridId);
    return stack ? getItemStaticDataById(stack->itemid()) : nullptr;
}

const item::iteminfo* InventoryManager::getItemStaticDataById(int itemId)
{
    return ItemManager::Instance()->getItemInfo(itemId);
}

InventoryManager::Entries InventoryManager::getEquips() const
{
    return m_equips->all();
}

int InventoryManager::getEquipCount() const
{
    return m_equips->size();
}

const inventory::inventoryitem* InventoryManager::getEquipDynamicDataByGridId(int gridId) const
{
    return m_equips->find(gridId);
}

const inventory::inventoryitem* InventoryManager::getEquipDynamicDataById(int equipId) const
{
    // Worn pieces are included, unlike in freePieces. If there are several copies, the first one
    // listed is returned.
    auto pieces = m_equips->where([equipId](auto& piece) { return int(piece.itemid()) == equipId; });
    return pieces.empty() ? nullptr : pieces.front();
}

InventoryManager::Entries InventoryManager::freePieces(int equipId) const
{
    return m_equips->where([equipId](auto& piece) { return int(piece.itemid()) == equipId && !isWorn(piece); });
}

const inventory::inventoryitem* InventoryManager::getEquipDynamicDataById_isNotOn_theBestQuality(int equipId) const
{
    auto* info = EquipManager::Instance()->getEquipInfo(equipId);
    auto pieces = freePieces(equipId);
    if (!info || pieces.empty())
        return nullptr;
    // All candidates have the same id and so the same quality, which leaves the strengthening
    // level to decide. The list mustn't be empty here, as the maximum of an empty range is
    // undefined.
    auto* best = std::ranges::max(pieces, {}, &Entry::equipsolidlevel);
    // Since this is the highest level among the unused copies, 0 means that none of them has been
    // strengthened. Such equipment is only held back if both quality values are 0 too.
    bool worthless = info->quality() == 0 && info->quality2() == 0 && best->equipsolidlevel() == 0;
    return worthless ? nullptr : best;
}

InventoryManager::Entries InventoryManager::getEquipDynamicDataByQuality(int quality, bool includeWorn) const
{
    return m_equips->where([&](auto& piece) {
        auto* info = EquipManager::Instance()->getEquipInfo(piece.itemid());
        // Equipment without a row in the table has no known quality and is left out.
        return info && int(info->quality()) == quality && (includeWorn || !isWorn(piece));
    });
}

int InventoryManager::getDynamicEquipTotalOverlap(int equipId) const
{
    // Counts entries and not their overlap, so each unused piece counts as one.
    return int(freePieces(equipId).size());
}

bool InventoryManager::isEquipLost(int equipId) const
{
    return std::ranges::find(m_discarded, equipId) != m_discarded.end();
}

std::string InventoryManager::getDuanString(int grade)
{
    if (grade < 1 || grade > 10)
        return {};
    // Needs the texts for one to ten to have consecutive ids: grade 3 uses kTextOne + 2.
    return StringManager::GetString(kTextOne + grade - 1) + StringManager::GetString(kTextGrade);
}

// Reads nothing from the device. It empties the bag, which parseInventory then fills from the
// server's messages.
int InventoryManager::readLocalData()
{
    *m_items = {};
    *m_equips = {};
    // The sorted list holds grid ids, which would point to emptied grids if it were kept.
    m_sorted = {};
    return 0;
}

void InventoryManager::ReleaseData()
{
    readLocalData();
    // Only a full release forgets the discarded equipment; readLocalData alone keeps it.
    m_discarded.clear();
}
