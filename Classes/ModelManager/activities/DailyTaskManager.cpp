/*
 * Holds the state of the daily missions and combines it with the tables in VuzudIVArevovu. A query
 * reply replaces the whole state: it brings counters, a score, mission ids and the id of a box
 * list, from which progress, order and box states are worked out. A reply about a collected reward
 * then changes just one box. The red hint is kept apart from this state, and the replies don't
 * touch it.
 */
#include "ModelManager/activities/DailyTaskManager.h"

#include "engine/base/format.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/DailyMissionMessages.h"

#include <ranges>

using namespace activity;

namespace {

const daily_mission_award_info* missionBoxes(int listId)
{
    return firstWith(VuzudIVArevovu::Instance()->getActivityListDat().dmai(), &daily_mission_award_info::id, listId);
}

}

DailyTaskManager* DailyTaskManager::Instance()
{
    static DailyTaskManager manager;
    return &manager;
}

int DailyTaskManager::getTaskIdBySortedIndex(int index) const
{
    return numberAt(m.missions, index);
}

const daily_mission_info* DailyTaskManager::getDailyTaskById(int id)
{
    return firstWith(VuzudIVArevovu::Instance()->getActivityListDat().dmi(), &daily_mission_info::id, id);
}

int DailyTaskManager::getTaskTargetCount(int id)
{
    auto* mission = getDailyTaskById(id);
    return mission ? mission->count() : 0;
}

std::string DailyTaskManager::getTaskIconFullPath(int id)
{
    auto* mission = getDailyTaskById(id);
    return mission ? engine::format("publish/Equip/TitleIcon/%s.png", mission->icon()) : "";
}

// Adds up the counters that the mission's conditions point to: if its conditions are 3 and 7 and
// these counters stand at 2 and 1, the progress is 3. Only the first num_cond_id conditions count,
// and those without a counter are skipped.
int DailyTaskManager::getTaskCurProgress(int id) const
{
    auto* mission = id >= 0 && id < kCounters ? getDailyTaskById(id) : nullptr;
    if (!mission)
        return 0;
    uint16_t sum = 0;
    for (int condition : mission->cond_id() | std::views::take(std::max(0, mission->num_cond_id())))
        if (auto* counter = atIndex(m.counters, condition))
            sum += *counter;
    return sum;
}

int DailyTaskManager::getTaskBoxAwardCount() const
{
    // Only the low byte of num_award is the count, so 261 means 5. The other two limits keep box
    // indexes within the table's list and within m.boxes.
    auto* list = missionBoxes(m.boxList);
    return list ? std::min({ list->num_award() & 0xff, list->award_size(), kBoxes }) : 0;
}

const daily_mission_award_info_award_info* DailyTaskManager::getTaskRewardDetail(int box) const
{
    return box >= 0 && box < getTaskBoxAwardCount() ? &missionBoxes(m.boxList)->award(box) : nullptr;
}

// Without boxes, the index is -1, which finds no record.
int DailyTaskManager::getFinalBoxScoe() const
{
    auto* last = getTaskRewardDetail(getTaskBoxAwardCount() - 1);
    return last ? uint16_t(last->score()) : 0;
}

DailyTaskManager::BoxState DailyTaskManager::getAwardBitStatus(int box) const
{
    auto* state = atIndex(m.boxes, box);
    return state ? *state : kReached;
}

void DailyTaskManager::sendRequestDailyTaskInfo()
{
    DataPacketFactory::SendDailyTaskQuery();
}

void DailyTaskManager::sendRequestGainReward(int box)
{
    DataPacketFactory::SendDailyTaskRewardFetch(box);
}

void DailyTaskManager::parseDailyTaskInfo(const CProto::ZQCMD_CSC_DAILYMISSION_QUERYSC& reply)
{
    // This also clears the old counters, boxes and missions. The score and boxList must be set
    // before the loop over the boxes, which reads them through getTaskRewardDetail, and the
    // counters before the sort.
    m = { .score = reply.curScore, .boxList = int(reply.rewardId) };
    std::copy_n(reply.condProgress.begin(), std::min<int>(reply.condProgress.size(), kCounters), m.counters.begin());

    const int collected = reply.awardBits.empty() ? 0 : reply.awardBits[0];
    for (int box = 0; box < kBoxes; ++box) {
        auto* detail = getTaskRewardDetail(box);
        // A score that's too low outweighs the collected bit. With a score of 50, boxes at 30 and
        // 60, and only bit 0 set, box 0 is kCollected and box 1 is kNotReached.
        m.boxes[box] = detail && m.score < detail->score() ? kNotReached : collected >> box & 1 ? kCollected : kReached;
    }

    // Missions that the table doesn't have are left out of both the list and the total score.
    for (int id : reply.myTaskIds | std::views::take(kMissions))
        if (auto* mission = getDailyTaskById(id)) {
            m.missions.push_back(id);
            m.totalScore += mission->score();
        }
    // Compares pairs of "finished" and id in descending order: if 4 and 6 are finished and 9
    // isn't, the order is 6, 4, 9.
    std::ranges::sort(m.missions, std::greater(),
        [this](int id) { return std::pair(getTaskCurProgress(id) >= getTaskTargetCount(id), id); });
}

void DailyTaskManager::parseDailyTaskGainRewardResult(const CProto::ZQCMD_CSC_DAILYMISSION_GETAWARDSC& reply)
{
    if (auto* state = atIndex(m.boxes, reply.boxIndex); state && reply.result == 0)
        *state = kCollected;
}

void DailyTaskManager::ReleaseData()
{
    m = {};
    m_redHint = true;
}
