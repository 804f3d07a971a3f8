#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/ActivityRecords.h"

#include <functional>
#include <optional>
#include <vector>

namespace activity {
class activityinfo;
}
namespace CProto {
struct ZQCMD_SC_ACTIVITY_MESSAGESC;
struct ZQCMD_SC_DAILYACTIVITY_SC_LISTSC;
}
namespace engine {
class Node;
}
struct HubBadge;

// The `uiid` of an activity: which panel shows it. Several activities may have the same.
enum ActivityPanelId : int {
    kHoneyPanel = 3,
    kDivinationPanel = 6,
    kDailyMissionsPanel = 7,
    kTaskRewardsPanel = 9,
    kMysticShopPanel = 20,
    kExchangePanel = 26,
    kDivineGeneralPanel = 27,
    kAnnouncementsPanel = 29,
    kTalismanPanel = 30,
    kAppraisalPanel = 34,
    kLimitedStorePanel = 35,
    kWanderingPanel = 36,
};

// What the hub knows about a panel. Each feature sets it in the function that features.def names:
//
//     activityPanel(kDivinationPanel) = { .create = [](int) { return make<HDXView>(); } };
//     activityMarks(kDivinationEvent) = { .badge = [] { return HubBadge { HDXManager::Instance()->getLeftTimes() }; },
//         .news = [] { return HDXManager::Instance()->getLeftTimes() > 0; } };
struct ActivityPanel {
    std::function<engine::Node*(int activityId)> create = {}; // usually a HubPanel
    std::optional<engine::Point> place = {}; // none: in the middle
};
ActivityPanel& activityPanel(int uiid);

// How an activity, by its id, asks for attention besides the server's red hint.
struct ActivityMarks {
    std::function<HubBadge()> badge = {}; // on its icon
    std::function<bool()> news = {}; // whether the home screen shows a badge because of it
};
ActivityMarks& activityMarks(int id);

// The activities that the server runs, which of them is chosen in their hub, and its announcements.
class ActivityManager : public ModelBaseManager {
public:
    static ActivityManager* Instance();

    // In the order in which the server first named them. A new list changes the indexes, so keep ids instead.
    int getActivityCount() const { return int(m_shown.size()); }
    const activity::activityinfo* getActivityInfoByShownIndex(int index) const; // or null
    int getActivityShownIndex(int id) const; // or -1

    bool isActivityEnableById(int id) const;
    bool hasActivityRedHintById(int id) const;
    bool isActivityHint() const; // the home screen's badge

    int getCurrent() const { return m_current; }
    void setCurrent(int index); // if the hub is open, it shows that activity at once
    bool select(int id); // false: the activity isn't running

    const std::vector<CProto::ActivityMessage>& getVecActInfos() const { return m_announcements; }

    void parseZQCMD_SC_DAILYACTIVITY_SC_LIST(const CProto::ZQCMD_SC_DAILYACTIVITY_SC_LISTSC& list);
    void parseZQCMD_SC_ACTIVITY_MESSAGE(const CProto::ZQCMD_SC_ACTIVITY_MESSAGESC& announcements);
    void updateActivityData(const CProto::stActivityData& activity);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    ActivityManager() = default;

    std::vector<CProto::stActivityData> m_shown;
    std::vector<CProto::ActivityMessage> m_announcements;
    int m_current = 0;
};
