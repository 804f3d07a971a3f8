/*
 * Keeps the social data that the server sends about friends, and answers lookups in it by index,
 * guid or platform id. Friend lists are merged into the stored friends, while requests, events and
 * presents are replaced by each new list. Online times and memberships are stored apart from the
 * friends, by guid. The display order is a list of positions in m_friends, so it has to be rebuilt
 * after a change to the friends or their online times. Replies to operations end up in one shared
 * result, which the next reply overwrites.
 */
#include "ModelManager/people/FriendManager.h"

#include "Base/ZQStringTool.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "Framework/Reconnect.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/commands/Request.h"

using namespace CProto;

namespace {

// Collects the guids from the friend lists that arrive. dropMissing() compares the stored friends
// with it.
ResyncedKeys toldFriends;

// Whether `list` has a player who isn't in the `old` list. After a reconnect, the server repeats lists that the player
// may not have looked at yet. In that case, the result is also true if the previous one (`hadNews`) was true.
template <class Record>
bool hasNews(const auto& list, const std::vector<Record>& old, bool hadNews)
{
    // Outside a resync, a list with only known guids gives false, even if `hadNews` is true: with
    // 5 and 7 in `old`, a new list with just 5 has no news. An empty list gives false in both
    // cases.
    return firstWhere(list, [&](auto& record) { return !firstWith(old, &Record::guid, record.guid); })
        || (hadNews && isResyncing() && !list.empty());
}

}

FriendManager* FriendManager::Instance()
{
    static FriendManager manager;
    return &manager;
}

const stFriendDataProto* FriendManager::getFriendInfoByIndex(int index) const
{
    return atIndex(m_friends, index);
}

stFriendDataProto* FriendManager::getFriendInfoByGuid(uint64_t guid)
{
    return firstWith(m_friends, &Player::guid, guid);
}

const stFriendDataProto* FriendManager::getFriendInfoByOpendId(const std::string& openId) const
{
    return firstWhere(m_friends, [&](auto& player) { return player.openid == openId; });
}

const stFriendDataProto* FriendManager::getFriendInfoBySortIndex(int index) const
{
    // Goes through two lists: if m_sorted is {0, 2, 1}, index 1 gives the friend at position 2 of
    // m_friends. The count of friends can be larger than m_sorted, and then the last indexes give
    // null.
    auto* position = atIndex(m_sorted, index);
    return position ? atIndex(m_friends, *position) : nullptr;
}

std::string FriendManager::checkGetFriendNickName(uint64_t guid) const
{
    auto* player = firstWith(m_friends, &Player::guid, guid);
    return player ? std::string(player->name) : "";
}

std::string FriendManager::trimCheckGetFriendNickName(uint64_t guid) const
{
    return ZQStringTool::getTrimedName(checkGetFriendNickName(guid), 6);
}

int FriendManager::getFriendOnlineTimeByGuid(uint64_t guid) const
{
    return valueAt(m_onlineTimes, guid);
}

int FriendManager::getFriendHuiyuanFlagByGuid(uint64_t guid) const
{
    return valueAt(m_memberships, guid);
}

void FriendManager::parseFriendList(const ZQCMD_CSC_FRIENDINFO_LISTSC& list)
{
    engine::log("FriendManager[friendlistcount = %d]", list.friends.size());
    // Has to hear each list, or dropMissing() would remove friends whom the server did send.
    toldFriends.hear(list.friends, &Player::guid);
    for (auto& player : list.friends) {
        replaceOrAppend(m_friends, keptCopy(player), &Player::guid);
        // A player who is now a friend no longer needs an open request.
        DeleteFriendNewInfoByGuid(player.guid);
    }
    for (auto& state : list.online_states)
        m_onlineTimes[state.guid] = state.last_online;
    for (auto& member : list.memberships)
        m_memberships[member.guid] = int8_t(member.membership);
    // Comes after the online times are stored, because the sorting reads them.
    sortByOnline();
}

void FriendManager::dropMissing()
{
    // Walks through a copy, because DeleteFriendById() erases from m_friends and reorders it
    // during the loop.
    for (auto& player : std::vector(m_friends))
        if (toldFriends.lacks(int64_t(player.guid)))
            DeleteFriendById(player.guid);
}

void FriendManager::DeleteFriendById(uint64_t guid)
{
    eraseFirstWith(m_friends, &Player::guid, guid);
    RankManager::Instance()->dropFriend(guid);
    m_onlineTimes.erase(guid);
    m_memberships.erase(guid);
    // Erasing moves the later friends one place forward, so the positions in m_sorted are wrong
    // until they are rebuilt.
    sortByOnline();
}

// Reorders m_friends itself by rising power, then rebuilds m_sorted. A pointer to a friend from
// before the call may point to another player afterwards. For the powers 5 (A), 5 (B) and 3 (C),
// the first swap exchanges A and C, which gives C, B, A. A stable sort would give C, A, B.
void FriendManager::sortByOnline()
{
    // These swaps decide the order of friends with equal power. A standard sort would order them differently.
    for (auto place = m_friends.begin(); place != m_friends.end(); ++place)
        for (auto later = place + 1; later != m_friends.end(); ++later)
            if (place->power > later->power)
                std::iter_swap(place, later);

    // Two passes put the offline friends before the online ones, and each group keeps its order by
    // power. With the online times -1, 0, 50 and -3 at the positions 0 to 3, m_sorted becomes {1,
    // 2, 0}, and position 3 is left out.
    m_sorted.clear();
    auto addThose = [this](auto belongs) {
        for (int position = 0; position < GetFriendInfoCount(); ++position)
            if (belongs(getFriendOnlineTimeByGuid(m_friends[size_t(position)].guid)))
                m_sorted.push_back(position);
    };
    addThose([](int time) { return time >= 0; });
    addThose([](int time) { return time == -1; });
}

void FriendManager::parseFriendNotice(const ZQCMD_CSC_FRIENDNOTICESC& notice)
{
    // Index 0 is skipped and stays 0. There is room for four values after it.
    std::ranges::copy(notice.values, m_listData.begin() + 1);
}

void FriendManager::parseFriendOperation(const ZQCMD_CSC_FRIEND_OPSC& reply)
{
    m_result = { reply.type, reply.guid, reply.isSucceed == 1 };
    engine::log("FriendManager_OperationRet[isSucceed=%d, type = %d]", int(m_result.success), int(reply.type));
    // Accepting and ignoring both settle the request, so it leaves the list. After a failure it
    // stays, and the player can try again.
    if (m_result.success && (reply.type == eFriendOperation::accept || reply.type == eFriendOperation::ignore))
        DeleteFriendNewInfoByGuid(reply.guid);
    if (m_result.success && (reply.type == eFriendOperation::accept || reply.type == eFriendOperation::ask))
        DataPacketFactory::SendFriendList(); // some servers only send the new friend when asked
    if (!m_result.success)
        dropAwaitedFight();
}

const stFriendDataProto* FriendManager::getFriendNewInfoByIndex(int index) const
{
    return atIndex(m_requests, index);
}

const stFriendDataProto* FriendManager::getFriendNewInfoByGuid(uint64_t guid) const
{
    return firstWith(m_requests, &Player::guid, guid);
}

void FriendManager::parseFriendNewList(const ZQCMD_CSC_FRIEND_NEWSC& list)
{
    // Has to run before m_requests is cleared, because it compares the new list with the old one.
    m_hasNewRequest = hasNews(list.players, m_requests, m_hasNewRequest);
    m_requests.clear();
    for (auto& player : list.players)
        m_requests.push_back(keptCopy(player));
}

void FriendManager::DeleteFriendNewInfoByGuid(uint64_t guid)
{
    eraseFirstWith(m_requests, &Player::guid, guid);
    // With no requests left, there's nothing new to point out to the player.
    if (m_requests.empty())
        m_hasNewRequest = false;
}

const stFriendEventDataProto* FriendManager::getFriendEventInfoByIndex(int index) const
{
    return atIndex(m_events, index);
}

void FriendManager::parseFriendEventList(const ZQCMD_CSC_FRIENDEVENT_LISTSC& list)
{
    engine::log("Friend_eventlist[count = %d]", list.events.size());
    m_events.assign(list.events.begin(), list.events.end());
}

const stFriendPresent* FriendManager::getFriendPresentInfoByIndex(int index) const
{
    return atIndex(m_presents, index);
}

void FriendManager::parseFriendPresentList(const ZQCMD_CSC_FRIEND_PRESENTLISTSC& list)
{
    engine::log("FriendManager[presentlistcount = %d ramiancount = %d]", list.presents.size(), int(list.ramiancount));
    // The order matters: the comparison needs the old presents, and setClaimsLeft() comes last so
    // that it can turn the flag off again. A new present with 0 claims left therefore doesn't set
    // hasNewPresent().
    m_hasNewPresent = hasNews(list.presents, m_presents, m_hasNewPresent);
    m_presents.assign(list.presents.begin(), list.presents.end());
    setClaimsLeft(list.ramiancount);
}

void FriendManager::parseFriendGetPresent(const ZQCMD_CSC_FRIEND_GET_PRESENTSC& reply)
{
    // Shares m_result with the friend operations. The type kPresentClaimed tells the two kinds of
    // reply apart.
    m_result = { FriendOperationResult::kPresentClaimed, reply.guid, reply.isSucceed == 1 };
    setClaimsLeft(reply.ramiancount);
}

void FriendManager::setClaimsLeft(int claims)
{
    m_claimsLeft = claims;
    // A later rise in the number of claims doesn't bring the flag back. That takes another list of
    // presents.
    if (claims == 0)
        m_hasNewPresent = false;
}

void FriendManager::DeletePresentInfoByGuid(uint64_t giver)
{
    // Removes all presents from this giver, not just the first one.
    std::erase_if(m_presents, [giver](auto& present) { return present.guid == giver; });
    if (m_presents.empty())
        m_hasNewPresent = false;
}

void FriendManager::sendFriendFight(uint64_t guid)
{
    DataPacketFactory::SendFriendOperation(eFriendOperation::challenge, guid);
    m_lastOpponent = guid;
    // The rest starts when the request is sent, not when the server agrees. That's why
    // dropAwaitedFight() has to take it back after a refusal.
    setFightCD(guid);
}

void FriendManager::dropAwaitedFight()
{
    // Looks at the request that was sent last, not at a reply, so it also works when no reply
    // came. Other operations leave the fight times alone.
    const auto request = lastRequest<ZQCMD_CSC_FRIEND_OPCS>();
    if (request.opType == eFriendOperation::challenge)
        m_lastFights.erase(request.guid);
}

void FriendManager::setFightCD(uint64_t guid)
{
    m_lastFights[guid] = int64_t(engine::Clock::steady());
}

bool FriendManager::isFightInCD(uint64_t guid)
{
    constexpr int kRest = 300; // the wait between two fights with the same friend, in seconds
    auto fight = m_lastFights.find(guid);
    // The limit itself still counts as rest: after a fight at 1000, the result is true at 1300 and
    // false at 1301.
    if (fight != m_lastFights.end() && int64_t(engine::Clock::steady()) - fight->second <= kRest)
        return true;
    // Forgets a rest that is over, so the map doesn't keep old fights.
    m_lastFights.erase(guid);
    return false;
}

void FriendManager::ReleaseData()
{
    m_friends.clear();
    m_sorted.clear();
    m_requests.clear();
    m_events.clear();
    m_presents.clear();
    // Ends the rest after fights for all friends. The number of claims left, the last result and
    // the last opponent keep their values.
    m_lastFights.clear();
    m_hasNewRequest = m_hasNewPresent = false;
    releaseViewedPlayer();
    releaseRecall();
}
