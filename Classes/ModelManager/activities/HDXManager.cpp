/*
 * Keeps the player's divination state in m and passes changes on to the view. The request methods
 * only send messages; the results arrive later in the parse methods, which store them before they
 * call m_view. A sync can replace the daily counts, the sign with its rewards, or both, while a
 * divination reply replaces only the sign. The view may be missing, so it's checked before each
 * call.
 */
#include "ModelManager/activities/HDXManager.h"

#include "Framework/PendingPushes.h"
#include "Model/vip.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/VipManager.h"

using namespace CProto;

// Null if there's no such entry; both callers then act as if no level allowed extra divinations.
static const vip::vip_add_info* extraDivinations()
{
    return VipManager::Instance()->getvipAddInfoByID(18);
}

HDXManager* HDXManager::Instance()
{
    static HDXManager manager;
    return &manager;
}

int HDXManager::getVipTimesMax() const
{
    auto* extras = extraDivinations();
    // The entries start at VIP level 1, so level 3 reads entry 2 and level 0 asks for entry -1. If
    // the lookup finds nothing, the result is 0.
    auto* own = extras ? atIndex(extras->vip(), Character::Instance()->getVipLevel() - 1) : nullptr;
    return own ? own->content() : 0;
}

int HDXManager::getVipAddFirstLv() const
{
    auto* extras = extraDivinations();
    // Entry i belongs to level i + 1: with contents 0, 0, 2 the result is 3.
    for (int i = 0; extras && i < extras->vip_size(); ++i)
        if (extras->vip(i).content() > 0)
            return i + 1;
    // Also reached if the table has no entry, so a result of 1 doesn't prove that level 1 allows
    // any.
    return 1;
}

std::optional<E_HDX_TYPE> HDXManager::getDivinationRet() const
{
    // Checked before the cast, because -1 stands for no sign and the server's number is stored
    // unchecked.
    if (m.sign < 0 || m.sign > int(E_HDX_TYPE::friendSign))
        return std::nullopt;
    return E_HDX_TYPE(m.sign);
}

std::vector<E_HDX_REWARD_TYPE> HDXManager::getAwards() const
{
    std::vector<E_HDX_REWARD_TYPE> awards;
    // The friend is looked up on each call, so the title can drop out of the list without a new
    // message from the server.
    if (m.title > 0 && m.titleFriend != 0 && FriendManager::Instance()->getFriendInfoByGuid(m.titleFriend))
        awards.push_back(E_HDX_REWARD_TYPE::title);
    if (m.gold > 0)
        awards.push_back(E_HDX_REWARD_TYPE::gold);
    return awards;
}

void HDXManager::requestDivination()
{
    // Otherwise isGoldIcon would go on reporting the previous sign's flag.
    m.signIsGold = false; // the reply may be lost
    DataPacketFactory::SendHDXDivination();
}

void HDXManager::requestDivinationUse(bool accept)
{
    // Call this only while getDivinationRet returns a sign, because m.sign is sent without a range
    // check.
    DataPacketFactory::SendHDXDivinationUse(E_HDX_TYPE(m.sign), accept);
}

void HDXManager::requestHDXGoldBuy()
{
    DataPacketFactory::SendHDXGoldBuy();
    expectPush(ZQCMD_CSC_HDX_SYNC);
}

void HDXManager::requestHDXGetReward(E_HDX_REWARD_TYPE reward, uint64_t friendGuid)
{
    DataPacketFactory::SendHDXGetReward(reward, friendGuid);
}

void HDXManager::showSign()
{
    if (m_view)
        m_view->onDivinationResult(false);
}

void HDXManager::parseZQCMD_CSC_HDX_SYNC(const ZQCMD_CSC_HDX_SYNCSC& sync)
{
    // A part whose bit isn't set keeps its old values: mask 1 updates only the counts, mask 2 only
    // the sign and rewards, mask 3 both.
    if (bit(sync.mask, 0)) {
        m.used = sync.timesPerdayUsed;
        m.bought = sync.timesPerdayVip;
        m.allowed = sync.timesPerday;
    }
    if (bit(sync.mask, 1)) {
        m.sign = sync.divinationRet;
        m.signFriend = sync.fightFriendGuid;
        m.resultLock = sync.friendKeepCount;
        m.gold = sync.rwdGold;
        m.title = sync.rwdTitleID;
        m.titleFriend = sync.titleFriendGuid;
    }
    // If there's still a sign or a reward, it stays on screen until the player has used or collected it.
    if (m_view && !hasAward() && !getDivinationRet())
        m_view->hideGuaResult();
}

void HDXManager::parseZQCMD_CSC_HDX_DIVINATION(const ZQCMD_CSC_HDX_DIVINATIONSC& reply)
{
    m.sign = reply.divinationRet;
    m.signFriend = reply.fightFriendGuid;
    m.signIsGold = reply.goldFlag != 0;
    if (m_view)
        m_view->onDivinationResult(true);
}

void HDXManager::parseZQCMD_CSC_HDX_DIVINATION_USE(const ZQCMD_CSC_HDX_DIVINATION_USESC& reply)
{
    // After a failure, or while the result is locked, the sign stays until a sync or a new
    // divination replaces it.
    if (reply.result == -1 || m.resultLock > 0)
        return;
    m.sign = -1; // the sync that says so may come later
    m.signFriend = 0;
    if (m_view)
        m_view->hideGuaResult();
}

void HDXManager::ReleaseData()
{
    // Also forgets the view, so setView has to be called again before results are shown.
    m = {};
    m_view = nullptr;
}
