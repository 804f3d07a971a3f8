/*
 * Holds the task list of one activity at a time, together with the activity's id. Requesting
 * details empties the list until a successful reply fills it, and rewards can be claimed only for
 * tasks in the list.
 */
#include "ModelManager/activities/JiangLiManager.h"

#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Lookup.h"
#include "network/commands/Request.h"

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
    // Dropped before the id changes, so that a row of the old activity can't be claimed under the
    // new id.
    m_detail.reset();
    m_activity = activityId;
    DataPacketFactory::SendZQCMD_CSC_ACTIVITY_TASK_DETAIL(activityId);
}

void JiangLiManager::requestZQCMD_CSC_ACTIVITY_TASK_REWARD(int task)
{
    if (getRewardDetailByIndex(task))
        DataPacketFactory::SendZQCMD_CSC_ACTIVITY_TASK_REWARD(m_activity, task);
}

void JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_DETAIL(const ZQCMD_CSC_ACTIVITY_TASK_DETAILSC& reply)
{
    if (reply.result == 0)
        m_detail = reply;
}

void JiangLiManager::parseZQCMD_CSC_ACTIVITY_TASK_REWARD(const ZQCMD_CSC_ACTIVITY_TASK_REWARDSC& reply)
{
    // The activity and row are taken from the request. If the player has moved on to another
    // activity, the row would belong to the wrong list.
    const auto request = lastRequest<ZQCMD_CSC_ACTIVITY_TASK_REWARDCS>();
    if (!m_detail || request.activityId != m_activity || reply.result != 0)
        return;
    if (auto* task = atIndex(m_detail->rewardDetails, request.rowIndex))
        task->state = reply.buttonStatus;
}
