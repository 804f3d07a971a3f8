/*
 * Supplies the hub with icons, panels and covers for the running activities. The activity manager
 * holds both the list and the current index, so the view asks it each time and keeps no copy.
 * Messages from the server lead to a refresh of the icons, and a choice by the player goes to the
 * manager through `choose`. Panels come from a table that the features fill with their own create
 * functions, as `addActivities` does for the announcements.
 */
#include "GameUI/Activity/ActivityMainScene.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Activity/ActivityShowView.h"
#include "Model/activity.pb.h"
#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/EventIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/NoticeMessages.h"

using namespace engine;

bool ActivityMainScene::init()
{
    if (!Hub::init())
        return false;
    // Messages that arrive in quick succession are joined, so the icons aren't rebuilt for each of
    // them. `refresh` is virtual, so the call ends up in this class.
    listenDebounced({ ZQCMD_SC_ACTIVITYS_SYN, ZQCMD_CSC_HDX_SYNC, ZQCMD_CSC_DAILYMISSION_ALL_AWARD_COLLECTED,
                        ZQCMD_JTJB_NEW_INFO_QUERY },
        &Screen::refresh);
    return true;
}

void ActivityMainScene::onEnter()
{
    Hub::onEnter();
    reloadListFromStart(kList);
    auto* activities = ActivityManager::Instance();
    int index = activities->getCurrent();
    // During the divination guide, the screen opens at the divination event, whichever activity
    // was current before.
    if (GuideManager::Instance()->showId() == kDivinationGuide) {
        tellGuide();
        index = activities->getActivityShownIndex(kDivinationEvent);
    }
    if (index == activities->getCurrent())
        setSelectIndex(index);
    else
        activities->setCurrent(index);
}

void ActivityMainScene::showExitTipDialog()
{
    // The list is brought up to date before the dialog covers it. The dialog's button then closes
    // the whole screen.
    reloadList(kList);
    ZQTipManager::Instance()->ShowConfrimDialog(kTextEventsChanged, kPlainText, Callback(this, &Screen::close));
}

int ActivityMainScene::iconCount() const
{
    return ActivityManager::Instance()->getActivityCount();
}

const Hub::Entry* ActivityMainScene::entryAt(int index) const
{
    // `index` counts the icons as shown. `chosen` and `choose` use the same numbering.
    return ActivityManager::Instance()->getActivityInfoByShownIndex(index);
}

int ActivityMainScene::chosen() const
{
    return ActivityManager::Instance()->getCurrent();
}

void ActivityMainScene::choose(int index)
{
    ActivityManager::Instance()->setCurrent(index);
}

HubBadge ActivityMainScene::badgeOf(const Entry& entry) const
{
    constexpr int kDailyMissions = 7; // the id of the activity that never gets a red dot
    // A badge function that a feature has registered for this id takes precedence. Without one,
    // only activities with the task rewards panel can get a plain dot, and only while the manager
    // has a hint for them.
    if (auto& badge = activityMarks(entry.id()).badge)
        return badge();
    return { .plain = entry.id() != kDailyMissions && entry.uiid() == kTaskRewardsPanel
            && ActivityManager::Instance()->hasActivityRedHintById(entry.id()) };
}

void ActivityMainScene::showPanel(const Entry& entry)
{
    // The table goes by `uiid`, so several activities can share a kind of panel; the id tells
    // `create` which one to show. Nothing is added if no create function is registered.
    if (auto& panel = activityPanel(entry.uiid()); panel.create)
        addPanel(panel.create(entry.id()), panel.place);
}

void ActivityMainScene::showCover(const Entry& entry)
{
    static const std::map<int, const char*> kCovers = { { kDivinationPanel, "yaoqian_no" },
        { kDailyMissionsPanel, "mrmb_no" }, { kMysticShopPanel, "yiyushangren_no" }, { kTalismanPanel, "zcfu_view_no" },
        { kHoneyPanel, "yl_allm_no" } };
    // An activity that isn't in the table has no cover. For `kHoneyPanel` the file is
    // publish/ui/youli/yl_allm_no.ccbi.
    auto file = kCovers.find(entry.uiid());
    if (file == kCovers.end())
        return;
    auto* cover = addCover(format("publish/ui/youli/%s.ccbi", file->second), entry);
    // Not every cover has a speech label, hence the check before the text starts to run.
    if (cover && cover->hasMember("talk"))
        cover->startTalkLabel("talk", 30);
}

void addActivities()
{
    ViewRegistry::add<ActivityMainScene>(kActivityView);
    onReply(&ActivityManager::parseZQCMD_SC_DAILYACTIVITY_SC_LIST);
    onReply(&ActivityManager::parseZQCMD_SC_ACTIVITY_MESSAGE);
    featureHooks().activityNews = [] { return ActivityManager::Instance()->isActivityHint(); };
    featureHooks().selectActivity = [](int id) { return ActivityManager::Instance()->select(id); };
    featureHooks().otherActivity = [](auto& activity) { ActivityManager::Instance()->updateActivityData(activity); };
    // The id isn't needed, because this panel lists the announcements of all activities.
    activityPanel(kAnnouncementsPanel) = { .create = [](int) { return make<ActivityShowView>(); } };
}
