#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

namespace activity {
class daily_mission_award_info_award_info;
class daily_mission_info;
}
namespace CProto {
struct ZQCMD_CSC_DAILYMISSION_GETAWARDSC;
struct ZQCMD_CSC_DAILYMISSION_QUERYSC;
}

// The day's missions, the score that they bring, and the reward boxes that the score opens.
class DailyTaskManager : public ModelBaseManager {
public:
    enum BoxState : uint8_t { kReached, kCollected, kNotReached };

    static DailyTaskManager* Instance();

    // The missions. Finished ones come first. Within each group, larger ids come first.
    int getMyTaskCount() const { return int(m.missions.size()); }
    int getTaskIdBySortedIndex(int index) const; // -1 if there's none
    static const activity::daily_mission_info* getDailyTaskById(int id); // null if there's none
    static int getTaskTargetCount(int id);
    static std::string getTaskIconFullPath(int id);
    int getTaskCurProgress(int id) const;

    int getCurScore() const { return m.score; }
    int getTotalScore() const { return m.totalScore; } // the score for finishing all of today's missions
    int getFinalBoxScoe() const; // the score that opens the last box; 0 if there are no boxes

    int getTaskBoxAwardCount() const;
    const activity::daily_mission_award_info_award_info* getTaskRewardDetail(int box) const; // null if there's none
    BoxState getAwardBitStatus(int box) const;

    bool hasRedHint() const { return m_redHint; } // true until the server says that the player has collected all boxes
    void setRedHintStatus(bool lit) { m_redHint = lit; }

    void sendRequestDailyTaskInfo();
    void sendRequestGainReward(int box);
    void parseDailyTaskInfo(const CProto::ZQCMD_CSC_DAILYMISSION_QUERYSC& reply);
    void parseDailyTaskGainRewardResult(const CProto::ZQCMD_CSC_DAILYMISSION_GETAWARDSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    static constexpr int kCounters = 128, kMissions = 32, kBoxes = 8;

    DailyTaskManager() = default;

    struct Day {
        std::array<uint16_t, kCounters> counters {};
        std::array<BoxState, kBoxes> boxes {};
        std::vector<int> missions;
        uint16_t score = 0, totalScore = 0;
        int boxList = 0;
    };
    Day m;
    bool m_redHint = true;
};
