/*
 * Finds rows of the tower's table by key and turns a missing row into null or 0. `readLocalData`
 * has to fill the table first. Before that, and after `ReleaseData`, lookups find nothing and the
 * list of offers is empty.
 */
#include "ModelManager/adventures/VmkManager.h"

#include "engine/base/log.h"
#include "Model/vmk.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"

#include <algorithm>

VmkManager* VmkManager::Instance()
{
    static VmkManager manager;
    return &manager;
}

VmkManager::VmkManager()
    : m_vmkTable(std::make_unique<vmk::vmklist>())
{
}

VmkManager::~VmkManager() = default;

const vmk::dialoginfo* VmkManager::getDialogByid(int id) const
{
    return firstWith(m_vmkTable->dialogs(), &vmk::dialoginfo::id, id);
}

int VmkManager::getStoryByLevel(int floor) const
{
    auto* row = firstWith(m_vmkTable->levelattrs(), &vmk::levelattrinfo::id, floor);
    return row ? row->firsttime_story_id() : 0;
}

int VmkManager::getRetryCost(int retries) const
{
    // `times` has to equal the number of revivals already used, so the row with 0 prices the first
    // one.
    auto* row = firstWith(m_vmkTable->resuscitates(), &vmk::resuscitateinfo::times, retries);
    return row ? row->gold() : 0;
}

std::vector<const vmk::exchangeinfo*> VmkManager::getExgInfos() const
{
    std::vector<const vmk::exchangeinfo*> offers;
    for (auto& offer : m_vmkTable->exchange())
        if (offer.is_show())
            offers.push_back(&offer);
    // Only the pointers are sorted. Offers with the same `sort_id` keep the table's order.
    std::ranges::stable_sort(offers, {}, &vmk::exchangeinfo::sort_id);
    return offers;
}

int VmkManager::readLocalData()
{
    int result = ModelParseUtil::loadTable(*m_vmkTable);
    ENGINE_ASSERT(result == 0, "load vmk.proto.dat error");
    return result;
}

void VmkManager::ReleaseData()
{
    m_vmkTable->Clear();
}
