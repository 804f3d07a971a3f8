#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/DailyMissionMessages.h"

#include <optional>

// The tasks of the activity that the player looks at, and their rewards. The server also sends the tasks' texts and
// progress.
class JiangLiManager : public ModelBaseManager {
public:
    static JiangLiManager* Instance();

    const CProto::ZQCMD_CSC_ACTIVITY_TASK_DETAILSC* detail() const { return m_detail ? &*m_detail : nullptr; }
    int getRewardRowCount() const { return m_detail ? int(m_detail->rewardDetails.size()) : 0; }
    const CProto::stRewardDetail* getRewardDetailByIndex(int task) const; // in the server's order; null if there's none

    void requestZQCMD_CSC_ACTIVITY_TASK_DETAIL(int activityId); // also drops the previous activity's tasks
    void requestZQCMD_CSC_ACTIVITY_TASK_REWARD(int task); // claims the reward for one of the activity's tasks
    void parseZQCMD_CSC_ACTIVITY_TASK_DETAIL(const CProto::ZQCMD_CSC_ACTIVITY_TASK_DETAILSC& reply);
    void parseZQCMD_CSC_ACTIVITY_TASK_REWARD(const CProto::ZQCMD_CSC_ACTIVITY_TASK_REWARDSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m_detail.reset(); }

private:
    JiangLiManager() = default;

    std::optional<CProto::ZQCMD_CSC_ACTIVITY_TASK_DETAILSC> m_detail;
    int m_activity = 0;
};
