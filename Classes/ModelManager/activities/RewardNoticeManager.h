#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/ActivityRecords.h"

#include <utility>
#include <vector>

namespace CProto {
struct ZQCMD_SC_REWARD_NOTICESC;
}

// Rewards that the server has granted while the player was away. They're shown once, over the home screen.
class RewardNoticeManager : public ModelBaseManager {
public:
    static constexpr size_t kMostEntries = 8;

    static RewardNoticeManager* Instance();

    bool checkShowRewardNotice() { return std::exchange(m_due, false); }
    void showLater() { m_due = !m_entries.empty(); } // called if the notice closes before the player has seen it
    const std::vector<CProto::RewardNotice>& getRewardNoticeData() const { return m_entries; }
    void parseZQCMD_SC_REWARD_NOTICE(const CProto::ZQCMD_SC_REWARD_NOTICESC& push);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    RewardNoticeManager() = default;

    std::vector<CProto::RewardNotice> m_entries;
    bool m_due = false;
};
