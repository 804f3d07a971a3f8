/*
 * Keeps the rankings of the server and of the player's friends, and works out the player's own
 * place in them. A reply first sets the size limit, and is then passed on by scope and kind; most
 * lists go through updateRankList, which inserts the player, cuts and sorts, and then through
 * updateLocalServerRank, which finds the place. The friends' campaign ranking takes one more step:
 * each change to it ends in updatePveFriendRank, which compares the list with a copy made before
 * the change. The rank from which gains are counted is stored in PveManager, not here. The
 * server's tower ranking isn't kept but handed to the listener.
 */
#include "ModelManager/campaign/RankManager.h"

#include "engine/base/log.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/UserManager.h"

#include <algorithm>
#include <ranges>

using namespace CProto;

namespace {

// Tells updateSelf to find the position by rank_value. updateRankList passes only places from 0
// up, so the two can't be confused.
constexpr int kPlaceByValue = -2;

bool isPlayer(const RankInfo& entry)
{
    return entry.guid == UserManager::Instance()->getGuid();
}

void takeOwnValue(int& value, const RankInfo& own)
{
    // An entry of another player, or one without values, leaves the last known value as it is.
    if (isPlayer(own) && !own.values.empty())
        value = own.values[0];
}

void removeEntry(std::vector<RankInfo>& list, uint64_t guid)
{
    if (auto entry = std::ranges::find(list, guid, &RankInfo::guid); entry != list.end())
        list.erase(entry);
}

// Moves the player to their new place. The rest of the list stays the same.
void updateSelf(std::vector<RankInfo>& list, const RankInfo& own, int place)
{
    if (!isPlayer(own))
        return;
    // The old entry goes first, so that the player isn't listed twice and the new position is
    // counted without it.
    removeEntry(list, own.guid);
    // Because of <=, the player goes above others with the same value. With 90, 70, 70, 50 in the
    // list and 70 for the player, the new entry gets index 1.
    auto beaten = [&](auto& entry) { return entry.rank_value <= own.rank_value; };
    // Places count from 1, so place 3 becomes index 2. Place 0 also goes to the front, and a place
    // beyond the end appends the player.
    list.insert(place == kPlaceByValue ? std::ranges::find_if(list, beaten)
                                       : list.begin() + std::clamp(place - 1, 0, int(list.size())),
        own);
}

}

RankManager* RankManager::Instance()
{
    static RankManager manager;
    return &manager;
}

// The result is a view of the stored list, not a copy. Don't keep it while messages are handled or
// a friend is dropped, as these change the list.
RankManager::Entries RankManager::ranklist(RANK_TYPE type) const
{
    auto* ranking = atIndex(m.rankings, type);
    return ranking ? ranking->entries : Entries();
}

RankInfo RankManager::getRankInfoByGuid(RANK_TYPE type, uint64_t guid) const
{
    // The god ranking isn't searched, so for it the result is always an empty entry.
    auto entries = type == kGodRank ? Entries() : ranklist(type);
    auto* entry = firstWith(entries, &RankInfo::guid, guid);
    return entry ? *entry : RankInfo();
}

int RankManager::getServerRankbyType(RANK_TYPE type) const
{
    // pveFriendIndex counts from 0, so index 4 is rank 5. If the index is above the limit, the
    // place stored with the ranking is returned.
    if (type == kFriendPveRank && m.pveFriendIndex <= m.listExpectNum)
        return m.pveFriendIndex + 1;
    auto* ranking = atIndex(m.rankings, type);
    return ranking ? ranking->place : -1;
}

int RankManager::getServerValuebyType(RANK_TYPE type) const
{
    switch (type) {
    case kServerCombatRank:
    case kFriendCombatRank: return m.zhanliValue;
    case kServerPveRank:
    case kFriendPveRank: return m.pveValue;
    case kGodRank: return m.godValue;
    }
    return -1;
}

void RankManager::parseRankList(const ZQCMD_CSC_RANKLISTSC& reply)
{
    // The limit has to be stored before the entries are taken, because updateRankList cuts the
    // list to it. All lists kept here share it, while a tower limit goes only to the listener.
    if (reply.kind != RankKind::tower)
        m.listExpectNum = int(reply.limit);
    else if (m_tower)
        m_tower->setRankLimit(int(reply.limit));
    engine::log("RankList[type = %d, id=%d, count = %lu]", int(reply.scope), int(reply.kind), reply.entries.size());

    if (reply.scope == RankScope::server)
        takeServerList(reply);
    else if (reply.scope == RankScope::friends)
        takeFriendList(reply);
}

void RankManager::takeServerList(const ZQCMD_CSC_RANKLISTSC& reply)
{
    switch (reply.kind) {
    case RankKind::combat:
        updateRanking(m.rankings[kServerCombatRank], reply, reply.own_place);
        return takeOwnValue(m.zhanliValue, reply.own);
    case RankKind::pve:
        updateRanking(m.rankings[kServerPveRank], reply, reply.own_place);
        return takeOwnValue(m.pveValue, reply.own);
    case RankKind::god:
        // This list stays in the server's order and isn't sorted, so the server's place is stored
        // directly instead of being searched for.
        updateRankList(m.rankings[kGodRank].entries, reply.entries, reply.own, reply.own_place, Order::AsSent);
        m.rankings[kGodRank].place = reply.own_place;
        return takeOwnValue(m.godValue, reply.own);
    case RankKind::tower:
        if (m_tower)
            m_tower->parseZQCMD_CSC_RANKLIST(reply.entries, reply.own, reply.own_place);
    }
}

// The reply doesn't have the player's place among friends, so the client determines it.
void RankManager::takeFriendList(const ZQCMD_CSC_RANKLISTSC& reply)
{
    if (reply.kind == RankKind::combat) {
        // Place 0 stands for "not known yet". It counts as listed, so a reply without entries
        // still moves the player, and it's also the result if the player isn't found in the list.
        updateRanking(m.rankings[kFriendCombatRank], reply, 0);
        if (isPlayer(reply.own))
            m.zhanliValue = int(reply.own.rank_value);
    } else if (reply.kind == RankKind::pve) {
        // This must be a copy, because updateRanking overwrites the list that updatePveFriendRank
        // has to compare with.
        const auto before = m.rankings[kFriendPveRank].entries;
        updateRanking(m.rankings[kFriendPveRank], reply, 0);
        updatePveFriendRank(before);
    } else if (reply.kind == RankKind::tower) {
        updateRanking(m.friendTower, reply, 0);
    }
}

void RankManager::updateRanking(Ranking& ranking, const ZQCMD_CSC_RANKLISTSC& reply, int ownPlace) const
{
    updateRankList(ranking.entries, reply.entries, reply.own, ownPlace, Order::ByValue);
    // The place is looked up only now, since the cut and the sort can both change it.
    ranking.place = updateLocalServerRank(ranking.entries, ownPlace);
}

// If `sent` is empty, only the player's place has changed. A list of friends arrives without the player, so the player
// is added at its end. The list is cut to its limit before it's sorted. So if the friends alone fill the list, the
// player isn't in it.
void RankManager::updateRankList(List& list, Entries sent, const RankInfo& own, int ownPlace, Order order) const
{
    bool listed = ownPlace >= 0 && ownPlace <= m.listExpectNum;
    if (!sent.empty()) {
        list.assign(sent.begin(), sent.end());
        int count = int(sent.size());
        // In a list that keeps the server's order, the player is inserted at the given place:
        // place 3 becomes index 2, and the entries from there on move down by one.
        if (order == Order::AsSent && listed && isPlayer(own) && ownPlace >= 1 && ownPlace <= count)
            list.insert(list.begin() + ownPlace - 1, own);
        else if (order == Order::ByValue || ownPlace >= count)
            list.push_back(own);
    } else if (listed) {
        updateSelf(list, own, ownPlace);
    } else {
        removeEntry(list, own.guid);
    }
    if (m.listExpectNum >= 0 && std::ssize(list) > m.listExpectNum)
        list.resize(size_t(m.listExpectNum));
    // The sort is stable, so a player who was appended ends up below others with the same value.
    if (order == Order::ByValue)
        std::ranges::stable_sort(list, std::greater(), &RankInfo::rank_value);
}

int RankManager::updateLocalServerRank(const List& list, int fallback) const
{
    // A negative fallback means that the server gave no place, so the list isn't searched even if
    // it has the player.
    if (fallback < 0)
        return -1;
    // Searches upwards from the last place within the limit. A player at index 6 gets place 7.
    for (int place = std::min(int(list.size()), m.listExpectNum); place > 0; --place)
        if (isPlayer(list[size_t(place - 1)]))
            return place;
    return fallback;
}

void RankManager::parseAfterPveUpdateRank(const ZQCMD_SC_UPDATERANK_AFTER_PVESC& update)
{
    auto& list = m.rankings[kFriendPveRank].entries;
    const auto before = list;
    if (update.entries.empty())
        updateSelf(list, update.own, kPlaceByValue);
    else
        updateRankList(list, update.entries, update.own, 0, Order::ByValue);
    updatePveFriendRank(before);
}

void RankManager::dropFriend(uint64_t guid)
{
    for (auto* ranking : { &m.rankings[kFriendCombatRank], &m.friendTower }) {
        removeEntry(ranking->entries, guid);
        // Without this friend the player may have moved up. If the list doesn't have the player,
        // the former place stays.
        ranking->place = updateLocalServerRank(ranking->entries, ranking->place);
    }
    auto& list = m.rankings[kFriendPveRank].entries;
    const auto before = list;
    removeEntry(list, guid);
    updatePveFriendRank(before);
}

// Updates the rank from which the game counts how many friends the player has overtaken. If the player's rank has
// become worse, the count starts from the new rank. Friends who have left the list don't count as overtaken.
void RankManager::updatePveFriendRank(const List& before)
{
    auto* campaign = PveManager::Instance();
    auto list = ranklist_pve_friend();
    const int last = campaign->getLastPveFriendRank();
    auto isGone = [&](auto& entry) { return !firstWith(list, &RankInfo::guid, entry.guid); };
    // Counts who has left from positions 0 to `last` of the old list, which are the entries that
    // could have been ahead of the player.
    const auto gone = std::ranges::count_if(before | std::views::take(last + 1), isGone);
    for (int index = 0; index < std::ssize(list); ++index) {
        if (!isPlayer(list[size_t(index)]))
            continue;
        m.pveFriendIndex = index;
        takeOwnValue(m.pveValue, list[size_t(index)]);
        // Suppose the last rank was 5, two friends from that range have left, and the player is
        // now at 2. Then max(2, 5 - 2) stores 3, so the gain is 1 and not 3. If the player has
        // fallen to 8, 8 is stored and the gain is 0.
        campaign->setLastPveFriendRank(std::max(index, last - int(gone)));
    }
}

int RankManager::getPveFriendRankIncr(bool findOvertaken)
{
    int before = PveManager::Instance()->getLastPveFriendRank(), now = m.pveFriendIndex;
    if (now < 0 || now >= before)
        return 0;
    if (findOvertaken) {
        auto list = ranklist_pve_friend();
        m.overFriendGuid = 0;
        // Starts just below the player and stops at the first entry that FriendManager knows, so
        // the nearest overtaken friend is chosen. For a rise from 5 to 2 it checks positions 3, 4
        // and 5.
        for (int index = now + 1; index <= before && index < std::ssize(list) && !m.overFriendGuid; ++index)
            if (auto guid = list[size_t(index)].guid; FriendManager::Instance()->getFriendInfoByGuid(guid))
                m.overFriendGuid = guid;
    }
    return before - now;
}

std::string RankManager::getOverFriendName() const
{
    // The friend may have been removed since the search, and then the name is empty.
    auto* overtaken = m.overFriendGuid ? FriendManager::Instance()->getFriendInfoByGuid(m.overFriendGuid) : nullptr;
    return overtaken ? std::string(overtaken->name) : "";
}

void RankManager::resetPveFriendRankParam()
{
    PveManager::Instance()->setLastPveFriendRank(m.pveFriendIndex);
}

void RankManager::ReleaseData()
{
    // This also sets the limit back to 50 and the places to -1. The tower's listener isn't part of
    // `m`, so it stays registered.
    m = {};
    // Starting from the stored rank makes the gain 0 until a list with the player arrives.
    m.pveFriendIndex = PveManager::Instance()->getLastPveFriendRank();
}
