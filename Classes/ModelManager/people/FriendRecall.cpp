/*
 * Holds what the server says about inviting lapsed friends back: the period, the friends and the
 * rewards. A successful friend list replaces the friends and the rewards together. Later replies
 * update one friend or just the rewards.
 */
#include "ModelManager/people/FriendRecall.h"

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/RecallMessages.h"

#include <algorithm>

using namespace CProto;

const RefluenceFriendInfo* FriendRecall::getLeftFriendInfoBySortIndex(int index) const
{
    return atIndex(m_lapsed, index);
}

RefluenceBonusInfo* FriendRecall::getLeftBonusInfo(int index)
{
    return atIndex(m_bonuses, index);
}

void FriendRecall::parseInviteLeftFriendEntrance(const ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC& message)
{
    // Replaces the whole period at once. A flag is true only if the server sent exactly 1.
    m_period = { message.open == 1, message.forbidden == 1, message.start_time, message.end_time };
}

void FriendRecall::parseGetLeftFriendList(const ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC& reply)
{
    // After a failed reply, the old friends and rewards stay as they are.
    if (reply.result != 1)
        return;
    m_lapsed.clear();
    for (auto& lapsed : reply.friends)
        m_lapsed.push_back({ .openId = lapsed.openid,
            .name = std::string(lapsed.name),
            .faceId = lapsed.faceID,
            .done = lapsed.closed != 0,
            .pending = lapsed.invited != 0,
            .count = int8_t(lapsed.progress),
            .countLimit = lapsed.progress_end });
    // Keeps the server's order within both groups: if A and C are done, then A, B, C, D becomes B,
    // D, A, C.
    std::ranges::stable_partition(m_lapsed, [](auto& lapsed) { return !lapsed.done; });
    setBonuses(reply.choice);
}

void FriendRecall::parseInviteLeftFriend(const ZQCMD_CSC_INVITE_LEFT_FRIENDSC& reply)
{
    // Here 0 means failure and any other value success, while the list and bonus replies need
    // exactly 1.
    if (reply.result == 0)
        return;
    for (auto& lapsed : m_lapsed) {
        if (lapsed.openId != reply.openid)
            continue;
        // The friend isn't moved, even if `done` changes, so indexes that a screen holds stay
        // correct until the next list.
        lapsed.done = reply.closed != 0;
        lapsed.pending = reply.invited != 0;
        lapsed.count = int8_t(reply.progress);
    }
    ZQTipManager::Instance()->ShowConfrimDialog(kTextInvitationSent);
}

void FriendRecall::parseGetLeftFriendBonus(const ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC& reply)
{
    if (reply.result == 1) // only a successful reply has a list
        setBonuses(reply.choice);
}

void FriendRecall::setBonuses(const FriendBonuses& choice)
{
    // The new records start with `chosen` false, so the player's selection is lost with each new
    // set.
    m_bonuses.clear();
    for (auto& bonus : choice.bonuses)
        m_bonuses.push_back(
            { .kind = bonus.type, .gained = bonus.gained != 0, .key = bonus.number, .value = bonus.award });
    // The cast keeps the sign of a byte: 255 becomes -1, which means that nothing can be chosen.
    m_selectable = int8_t(choice.selectable);
}
