/*
 * Keeps the server's last description of the store and answers the panel's questions from it. An
 * info reply replaces everything, while a purchase reply replaces one offer. Both count only after
 * setOpen(true), so call that before requesting the store.
 */
#include "ModelManager/activities/DurhalManager.h"

#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Lookup.h"

using namespace CProto;

DurhalManager* DurhalManager::Instance()
{
    static DurhalManager manager;
    return &manager;
}

const stLimitStoreItemInfo* DurhalManager::getStoreItemByIndex(int index) const
{
    return atIndex(m_store.entries, index);
}

// Gives 0 if the selected index has no offer, which can happen because a new store doesn't reset
// the selection.
int DurhalManager::getFreeItemCount() const
{
    auto* offer = getStoreItemByIndex(m_selected);
    return offer ? int(offer->freeList.size()) : 0;
}

const stFreeList* DurhalManager::getFreeItemByIndex(int index) const
{
    auto* offer = getStoreItemByIndex(m_selected);
    return offer ? atIndex(offer->freeList, index) : nullptr;
}

void DurhalManager::requestZQCMD_CSC_TIMELIMIT_STORE_INFO()
{
    DataPacketFactory::Send_ZQCMD_CSC_TIMELIMIT_STORE_INFO();
}

void DurhalManager::requestZQCMD_CSC_TIMELIMIT_STORE_BUY(int entryId)
{
    DataPacketFactory::Send_ZQCMD_CSC_TIMELIMIT_STORE_BUY(entryId);
}

void DurhalManager::parseZQCMD_CSC_TIMELIMIT_STORE_INFOSC(const ZQCMD_CSC_TIMELIMIT_STORE_INFOSC& reply)
{
    if (m_open)
        m_store = reply;
}

void DurhalManager::parseZQCMD_CSC_TIMELIMIT_STORE_BUYSC(const ZQCMD_CSC_TIMELIMIT_STORE_BUYSC& reply)
{
    if (!m_open || !reply.success)
        return;
    // The offer is replaced where it stands, so the indexes and the selection stay valid.
    if (auto* offer = firstWith(m_store.entries, &stLimitStoreItemInfo::id, reply.entry.id))
        *offer = reply.entry;
}
