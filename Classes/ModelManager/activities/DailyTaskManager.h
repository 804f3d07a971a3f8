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

// The day's missions, the score that they bring, and the boxes that open as it grows.
class DailyTaskManager : public ModelBaseManager {
public: // nothing in the game uses hasRedHint
    enum BoxState : uint8_t { kReached, kCollected, kNotReached };

    static DailyTaskManager* Instance();

    // The missions: finished ones first, and larger ids before smaller ones
    int getMyTaskCount() const { return int(m.missions.size()); }
    int getTaskIdBySortedIndex(int index) const; // or -1
    static const activity::daily_mission_info* getDailyTaskById(int id); // or null
    static int getTaskTargetCount(int id);
    static std::string getTaskIconFullPath(int id);
    int getTaskCurProgress(int id) const;

    int getCurScore() const { return m.score; }
    int getTotalScore() const { return m.totalScore; } // of all of today's missions
    int getFinalBoxScoe() const; // 0 without boxes

    int getTaskBoxAwardCount() const;
    const activity::daily_mission_award_info_award_info* getTaskRewardDetail(int box) const; // or null
    BoxState getAwardBitStatus(int box) const;

    bool hasRedHint() const { return m_redHint; } // lit until the server says that all boxes are collected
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
