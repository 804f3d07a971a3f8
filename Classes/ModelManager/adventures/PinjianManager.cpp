/*
 * Stores what the server says about the arena and turns the player's taps into requests. The query
 * and action functions only send, and the matching parse functions later put the replies into one
 * shared struct, from which the getters read. The player's rank comes with the rivals and with the
 * top list, and pvpBattle sends the latest one along with the rival's.
 */
#include "ModelManager/adventures/PinjianManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/Lookup.h"

using namespace CProto;

PinjianManager* PinjianManager::Instance()
{
    static PinjianManager manager;
    return &manager;
}

void PinjianManager::setPlayCounts(int used, int allowed)
{
    m.fightsUsed = used;
    m.fightsAllowed = allowed;
}

const PinjianRankItem* PinjianManager::getRival(int slot) const
{
    return atIndex(m.rivals, slot);
}

const PinjianWuBangItem* PinjianManager::getTopListItemByIndex(int index) const
{
    // With 10 entries, index 0 becomes 9 and index 9 becomes 0. Index 10 becomes -1, for which
    // there is no entry.
    return atIndex(m.topList, getTopListCount() - 1 - index);
}

const PinjianExchangeItem* PinjianManager::getExchangeItemByIndex(int index) const
{
    return atIndex(m.exchangeList, getExchangeListCount() - 1 - index);
}

void PinjianManager::queryRivalList()
{
    DataPacketFactory::SendPINJIAN_OPEN();
}

void PinjianManager::queryWuBang()
{
    DataPacketFactory::SendPINJIAN_TOPLIST();
}

void PinjianManager::queryExchange()
{
    DataPacketFactory::SendPRESTIGE_EXCHANGE_LIST();
}

void PinjianManager::getAward()
{
    DataPacketFactory::SendPINJIAN_AWARD();
}

void PinjianManager::exchangeItem(int id)
{
    DataPacketFactory::SendPRESTIGE_EXCHANGE(id);
}

void PinjianManager::pvpBattle(int slot)
{
    // The rank shown with the rival is sent too. An empty slot sends nothing.
    if (auto* rival = getRival(slot))
        DataPacketFactory::SendPINJIAN_FIGHT(m.rank, uint32_t(rival->guid), rival->rank);
}

void PinjianManager::battleComplete()
{
    YouliManager::Instance()->select(kArenaAdventure);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kAdventureView);
}

void PinjianManager::parseZQCMD_CSC_PINJIAN_OPEN(const ZQCMD_CSC_PINJIAN_OPENSC& reply)
{
    // This drops the whole reply, including the fight counts, the rank and the award.
    if (!m.panel || !m.panel->isRunning())
        return;
    const size_t count = std::min<size_t>(reply.rivals.size(), kRivals);
    std::vector<PinjianRankItem> offered(reply.rivals.begin(), reply.rivals.begin() + count);
    std::ranges::stable_sort(offered, {}, &PinjianRankItem::rank);
    // If fewer rivals arrive than before, the last slots keep their old rivals.
    m.rivals.resize(std::max(m.rivals.size(), count));
    // Ranks 3, 9, 5 and 7 are sorted to 3, 5, 7, 9 and stored as 9, 7, 5, 3, so that slot 0 has
    // the worst rank.
    std::ranges::reverse_copy(offered, m.rivals.begin());

    setPlayCounts(reply.fights_used, reply.fights_allowed);
    m.rank = reply.rank;
    m.lastRank = reply.last_rank;
    m.award = reply.rank_award;
    m.isAwardPending = reply.award_ready == 1;
}

void PinjianManager::parseZQCMD_CSC_PINJIAN_TOPLIST(const ZQCMD_CSC_PINJIAN_TOPLISTSC& reply)
{
    m.topList.assign(reply.players.begin(), reply.players.end());
    m.rank = reply.rank;
}

void PinjianManager::parseZQCMD_CSC_PINJIAN_AWARD(const ZQCMD_CSC_PINJIAN_AWARDSC& reply)
{
    if (reply.result == 0)
        m.isAwardPending = false;
}

void PinjianManager::parseZQCMD_CSC_PRESTIGE_EXCHANGE_LIST(const ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC& reply)
{
    m.exchangeList.assign(reply.entries.begin(), reply.entries.end());
}

void PinjianManager::parseZQCMD_CSC_PRESTIGE_EXCHANGE(const ZQCMD_CSC_PRESTIGE_EXCHANGESC& reply)
{
    if (reply.result != 0)
        return;
    // The reply carries only changed entries. They are replaced in place, which keeps the list's
    // order, and an id that isn't in the list is ignored.
    for (auto& changed : reply.entries)
        for (auto& entry : m.exchangeList)
            if (entry.exchangeId == changed.exchangeId)
                entry = changed;
}
