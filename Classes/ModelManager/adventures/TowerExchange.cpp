// The part of VermoskaManager that handles the tower's exchange and its ranking.

#include "engine/action/scheduler.h"
#include "engine/base/clock.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/vmk.pb.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/UserManager.h"

using namespace CProto;

namespace {

// Converts a server record into a row of the ranking. The name ends at the first zero character,
// if there is one. The row's position isn't set here, because it is known only after
// parseZQCMD_CSC_RANKLIST has sorted the rows.
VmkRankItem towerRankItem(const RankInfo& entry)
{
    constexpr size_t kLongestName = 31;
    // A record may carry fewer values than are read here. The missing ones count as 0.
    auto value = [&](int index) { return index < int(entry.values.size()) ? entry.values[index] : 0; };
    const std::string name(entry.name.begin(), std::ranges::find(entry.name, '\0'));
    return { .guid = entry.guid,
        .name = wholeCharacters(name.substr(0, kLongestName), kLongestName),
        .face = entry.avatar,
        .level = entry.level,
        .vip = int8_t(entry.vip_level),
        .rankValue = int32_t(entry.rank_value),
        .floor = value(0),
        .fights = value(1),
        .isFriend = entry.is_friend != 0 };
}

}

void VermoskaManager::onExgList()
{
    DataPacketFactory::SendVmkExgQuery();
}

void VermoskaManager::onExgReward()
{
    DataPacketFactory::SendVmkRankReward();
}

int VermoskaManager::getExgLeftNum(int slot) const
{
    constexpr int kExchangeSlots = 50;
    // Slots from 50 on have nothing left, whatever the server sent.
    auto* left = slot < kExchangeSlots ? atIndex(m.exchangesLeft, slot) : nullptr;
    return left ? *left : 0;
}

int VermoskaManager::getExgTickNum(bool refresh)
{
    // A negative count means that the tickets haven't been counted yet. Otherwise the stored count
    // is returned, which doesn't follow the inventory until somebody passes true.
    if (refresh || m.tickets < 0)
        m.tickets = InventoryManager::Instance()->getItemTotalOverlap(GlobalManager::Instance()->getVmkExgTickID());
    return m.tickets;
}

bool VermoskaManager::checkExgValide(const vmk::exchangeinfo* offer)
{
    return offer && getExgLeftNum(offer->id()) > 0 && getExgTickNum(false) >= offer->consume_num();
}

void VermoskaManager::markExchangeAtMidnight()
{
    const auto local = engine::Clock::local(int64_t(engine::Clock::seconds()));
    auto& timers = engine::Scheduler::get();
    timers.unscheduleAll(this);
    // The delay is the rest of the local day: at 22:30:15 it is 86400 - 79200 - 1800 - 15 = 5385
    // seconds. The manager's earlier timers are removed first, so repeated calls don't pile up.
    timers.schedule(engine::Callback(this, &VermoskaManager::resetExgRed), 0, 0,
        float(86400 - 3600 * local.tm_hour - 60 * local.tm_min - local.tm_sec));
}

void VermoskaManager::parseVmkExgQuerry(const ZQCMD_VMK_EXCHANGE_QUERYSC& reply)
{
    m.yesterdayRank = reply.yesterdays_rank;
    m.rankRewards = reply.rank_rewards;
    m.exchangesLeft.assign(reply.left.begin(), reply.left.end());
    // The new values are stored before this point, so the view finds them when it is refreshed or
    // opened.
    if (reply.open == 1 && !refreshView(kTowerExchangeView))
        CGame::Instance()->ShowPopup(kTowerExchangeView);
}

void VermoskaManager::parseVmkExchange(const ZQCMD_VMK_EXCHANGESC& reply)
{
    // The server sends the new remainder, so nothing is subtracted here. A failed exchange or an
    // unknown slot changes nothing.
    if (auto* left = atIndex(m.exchangesLeft, reply.exchange); left && reply.result == 0)
        *left = reply.left;
}

void VermoskaManager::parseVmkRankReward(const ZQCMD_VMK_RANK_REWARDSC& reply)
{
    if (reply.result != 0)
        return;
    m.rankRewards = -1;
    m.exchangeRed = false;
}

void VermoskaManager::queryRank()
{
    m.rankingAwaited = true;
    // The popup shows the player's rank among friends, too, but opens as soon as the server's ranking arrives. So the
    // friends' ranking is requested first.
    DataPacketFactory::SendRank(RankScope::friends, RankKind::tower);
    DataPacketFactory::SendRank(RankScope::server, RankKind::tower);
}

int VermoskaManager::getRankItemCount() const
{
    // The ranking can hold one row more than the limit, since the player's own row may be
    // appended. With a limit of 50 and 51 rows, 50 are shown.
    return std::clamp(m.rankLimit, 0, int(m.ranking.size()));
}

const VmkRankItem* VermoskaManager::getRankItemByIndex(int index) const
{
    // Index 0 is the last row shown. A negative index must be caught here, since with 51 rows and
    // a limit of 50, index -1 would reach the hidden row 50.
    return index < 0 ? nullptr : atIndex(m.ranking, getRankItemCount() - 1 - index);
}

int VermoskaManager::getVmkServerRank() const
{
    if (m.ranking.empty() || m.ownRank < 0)
        return -1;
    auto* own = firstWith(m.ranking, &VmkRankItem::guid, UserManager::Instance()->getGuid());
    // Among the rows shown, the position in the sorted list counts. Otherwise the server's number
    // is used: a player at position 51 with a limit of 50 and an own rank of 300 gets 300.
    if (own && own->position <= getRankItemCount())
        return own->position;
    return m.ownRank > 0 ? m.ownRank : -1;
}

// If `entries` is empty, only the player's own rank is updated.
void VermoskaManager::parseZQCMD_CSC_RANKLIST(std::span<const RankInfo> entries, const RankInfo& own, int ownPlace)
{
    auto& rows = m.ranking;
    m.ownRank = ownPlace;
    if (!entries.empty()) {
        rows.clear();
        std::ranges::transform(entries, std::back_inserter(rows), towerRankItem);
        const bool isPlayer = own.guid == UserManager::Instance()->getGuid();
        // The server's list may lack the player. The row is appended here and moved to its place
        // by the sorting below.
        if (ownPlace >= 0 && isPlayer && !firstWith(rows, &VmkRankItem::guid, own.guid))
            rows.push_back(towerRankItem(own));
    } else if (ownPlace < 0 || ownPlace >= m.rankLimit) {
        // The player has no place within the limit any more, so an old row must not remain.
        eraseFirstWith(rows, &VmkRankItem::guid, own.guid);
    } else {
        replaceOrAppend(rows, towerRankItem(own), &VmkRankItem::guid);
    }
    // Equal values keep their order, so an appended row comes after those it ties with. Values of
    // 90, 40 and 90 get the positions 1, 3 and 2.
    std::ranges::stable_sort(rows, std::greater(), &VmkRankItem::rankValue);
    for (int position = 0; auto& row : rows)
        row.position = ++position;
    // On a slow line, the player may tap twice. The second reply must not open the ranking again after it was closed.
    if (std::exchange(m.rankingAwaited, false) && m_panel)
        m_panel->showRank();
}
