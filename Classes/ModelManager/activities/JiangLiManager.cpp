#include "ModelManager/activities/JiangLiManager.h"

#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Lookup.h"

using namespace CProto;

JiangLiManager* JiangLiManager::Instance()
{
    static JiangLiManager manager;
    return &manager;
}

const stRewardDetail* JiangLiManager::getRewardDetailByIndex(int task) const
{
    return m_detail ? atIndex(m_detail->rewardDetails, task) : nullptr;
}

void JiangLiManager::requestZQCMD_CSC_ACTIVITY_TASK_DETAIL(int activityId)
{
    m_detail.reset();
    m_activity = activityId;
    m_claimed = -1;
    DataPacketFactory::SendZQCMD_CSC_ACTIVITY_TASK_DETAIL(activityId);
}

void JiangLiManager::requestZQCMD_CSC_ACTIVITY_TASK_REWARD(int task)
{
    if (!getRewardDetailByIndex(task))
        return;
    m_claimed = task;
    DataPacketFactory::SendZQCMD_CSC_ACTIVITY_TASK_REWARD(m_activity, task);
}

void JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_DETAIL(const ZQCMD_CSC_ACTIVITY_TASK_DETAILSC& reply)
{
    if (reply.result == 0)
        m_detail = reply;
}

void JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_REWARD(const ZQCMD_CSC_ACTIVITY_TASK_REWARDSC& reply)
{
    if (auto* task = m_detail ? atIndex(m_detail->rewardDetails, m_claimed) : nullptr; task && reply.result == 0)
        task->state = reply.buttonStatus;
}
