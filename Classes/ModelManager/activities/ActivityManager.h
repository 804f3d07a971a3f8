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

// The panels of the activities hub. The `uiid` of an activity in the table is the id of its panel. Several activities
// can have the same panel.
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

// ActivityPanel says how the hub creates and places a panel, ActivityMarks which badges an activity has. Each feature
// sets both in the function that features.def lists for it:
//
//     activityPanel(kDivinationPanel) = { .create = [](int) { return make<HDXView>(); } };
//     activityMarks(kDivinationEvent) = { .badge = [] { return HubBadge { HDXManager::Instance()->getLeftTimes() }; },
//         .news = [] { return HDXManager::Instance()->getLeftTimes() > 0; } };
struct ActivityPanel {
    std::function<engine::Node*(int activityId)> create = {}; // creates the panel, which is usually a HubPanel
    std::optional<engine::Point> place = {}; // the panel's position; empty for the centre
};
ActivityPanel& activityPanel(int uiid);

// Functions with which the client decides about an activity's badges. The server can also request a red dot for the
// activity.
struct ActivityMarks {
    std::function<HubBadge()> badge = {}; // the badge on the activity's icon
    std::function<bool()> news = {}; // whether the activity causes a badge on the home screen
};
ActivityMarks& activityMarks(int id);

// The activities that the server runs, the one that's selected in the hub, and the server's announcements.
class ActivityManager : public ModelBaseManager {
public:
    static ActivityManager* Instance();

    // The activities, in the order in which the server first sent them. A new list changes the indexes, so keep ids
    // instead.
    int getActivityCount() const { return int(m_shown.size()); }
    const activity::activityinfo* getActivityInfoByShownIndex(int index) const; // null if there's none
    int getActivityShownIndex(int id) const; // -1 if there's none

    bool isActivityEnableById(int id) const;
    bool hasActivityRedHintById(int id) const;
    bool isActivityHint() const; // whether the home screen shows a badge for the activities

    int getCurrent() const { return m_current; }
    void setCurrent(int index); // also shows the activity in the hub, if the hub is open
    bool select(int id); // returns false if the activity isn't running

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
