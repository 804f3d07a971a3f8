/*
 * Keeps the activities that the server runs, with their red dots, the selection and the
 * announcements. A list message decides which activities are in m_shown, and later updates only
 * change entries that are already there. The records come from the table in VuzudIVArevovu, looked
 * up by id. The panels and marks that features register are kept outside the manager, so
 * ReleaseData doesn't remove them.
 */
#include "ModelManager/activities/ActivityManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/NoticeMessages.h"

#include <algorithm>
#include <map>

using namespace CProto;

// An unknown id gets an empty entry, so test its functions before calling them. A map keeps
// references valid when other entries are added.
ActivityPanel& activityPanel(int uiid)
{
    static std::map<int, ActivityPanel> panels;
    return panels[uiid];
}

ActivityMarks& activityMarks(int id)
{
    static std::map<int, ActivityMarks> marks;
    return marks[id];
}

ActivityManager* ActivityManager::Instance()
{
    static ActivityManager manager;
    return &manager;
}

const activity::activityinfo* ActivityManager::getActivityInfoByShownIndex(int index) const
{
    if (index < 0 || index >= getActivityCount())
        return nullptr;
    return VuzudIVArevovu::Instance()->getActivityById(m_shown[index].type);
}

int ActivityManager::getActivityShownIndex(int id) const
{
    auto found = std::ranges::find(m_shown, id, &stActivityData::type);
    return found == m_shown.end() ? -1 : int(found - m_shown.begin());
}

bool ActivityManager::isActivityEnableById(int id) const
{
    return isActivityOpen(VuzudIVArevovu::Instance()->getActivityById(id));
}

bool ActivityManager::hasActivityRedHintById(int id) const
{
    int index = getActivityShownIndex(id);
    return index >= 0 && m_shown[index].redHint;
}

// An activity counts only while it's enabled. Then either the server's red dot or the client's own
// `news` function is enough.
bool ActivityManager::isActivityHint() const
{
    return std::ranges::any_of(m_shown, [this](auto& shown) {
        auto& news = activityMarks(shown.type).news;
        return isActivityEnableById(shown.type) && (shown.redHint || (news && news()));
    });
}

// Ignores the -1 that select() passes for an activity that isn't running.
void ActivityManager::setCurrent(int index)
{
    if (index < 0 || index >= getActivityCount() || index == m_current)
        return;
    m_current = index;
    withView<HubView>(kActivityView, [=](auto& hub) { hub.setSelectIndex(index); });
}

bool ActivityManager::select(int id)
{
    int index = getActivityShownIndex(id);
    setCurrent(index);
    return index >= 0;
}

void ActivityManager::parseZQCMD_SC_DAILYACTIVITY_SC_LIST(const ZQCMD_SC_DAILYACTIVITY_SC_LISTSC& list)
{
    auto& running = list.activityIds;
    // Remember the id, because the index may mean another activity after the erasure. If 5, 8, 9
    // are shown with 8 selected and the server sends 8, 9, 12, the selection moves from index 1 to
    // 0.
    const int selected = m_current < getActivityCount() ? m_shown[m_current].type : -1;
    // Activities that go on keep their entries, and so their red dots and their order. The same
    // ids in another order therefore change nothing.
    bool changed = std::erase_if(m_shown, [&](auto& shown) { return !std::ranges::count(running, shown.type); }) > 0;
    for (uint32_t id : running)
        if (id <= UINT16_MAX && getActivityShownIndex(id) < 0) { // larger ids don't fit in `type`
            m_shown.push_back({ .type = uint16_t(id) });
            changed = true;
        }
    m_current = std::max(getActivityShownIndex(selected), 0); // the first one if the selected activity has ended
    if (changed)
        withView<HubView>(kActivityView, [](auto& hub) { hub.showExitTipDialog(); });
}

void ActivityManager::parseZQCMD_SC_ACTIVITY_MESSAGE(const ZQCMD_SC_ACTIVITY_MESSAGESC& announcements)
{
    m_announcements.assign(announcements.messages.begin(), announcements.messages.end());
}

// Replaces the whole entry, including the red dot. Data for an activity that isn't in the list is
// dropped, so the list has to arrive first.
void ActivityManager::updateActivityData(const stActivityData& activity)
{
    if (int index = getActivityShownIndex(activity.type); index >= 0)
        m_shown[index] = activity;
}

int ActivityManager::readLocalData()
{
    m_current = 0;
    return 0;
}

// A logout also clears the activities, because their red dots belong to the player who logs out.
void ActivityManager::ReleaseData()
{
    m_shown.clear();
    m_announcements.clear();
    m_current = 0;
}
