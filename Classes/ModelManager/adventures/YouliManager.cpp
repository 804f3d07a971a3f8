/*
 * Decides which adventures the hub shows, in what order, and which one is selected. The table's
 * order determines how many are shown. `sortActivityByUiid` then stores their ids in display
 * order, and shown indexes refer to that list until it's sorted again. Open adventures are those
 * that the player's level allows.
 */
#include "ModelManager/adventures/YouliManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/activity.pb.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"

#include <algorithm>
#include <map>

namespace {

const activity::activityinfo* adventureInTable(int index)
{
    return VuzudIVArevovu::Instance()->getActivityByIndex(index, kAdventureActivity);
}

}

AdventureMode& adventureMode(int id)
{
    static std::map<int, AdventureMode> modes;
    // The first request for an id creates its entry. References stay valid, since a map doesn't
    // move its elements.
    return modes[id];
}

YouliManager* YouliManager::Instance()
{
    static YouliManager manager;
    return &manager;
}

int YouliManager::getTotalActivityCount() const
{
    return VuzudIVArevovu::Instance()->getActivityCount(kAdventureActivity);
}

int YouliManager::getActivityCount() const
{
    int open = 0;
    while (isActivityOpen(adventureInTable(open)))
        ++open;
    // The first locked adventure is shown too, as a preview. If 3 of 8 are open, this gives 4. If
    // all 8 are, the limit keeps it at 8, and an empty table gives 0.
    return std::min(open + 1, getTotalActivityCount());
}

void YouliManager::sortActivityByUiid()
{
    std::vector<const activity::activityinfo*> rows;
    for (int i = 0, count = getActivityCount(); i < count; ++i)
        rows.push_back(adventureInTable(i));
    // False sorts before true, so open adventures come first, and each group is ordered by `uiid`.
    std::ranges::stable_sort(rows, {}, [](auto* row) { return std::pair(!isActivityOpen(row), row->uiid()); });
    m_shown.clear();
    for (auto* row : rows)
        m_shown.push_back(row->id());
}

const activity::activityinfo* YouliManager::getActivityInfoByShownIndex(int index) const
{
    if (index < 0 || index >= getYouliShownCount())
        return nullptr;
    // The list holds ids and not pointers, so it doesn't refer to rows of a table that has been
    // reloaded.
    return VuzudIVArevovu::Instance()->getActivityById(m_shown[index]);
}

int YouliManager::getActivityShownIndex(int id)
{
    if (m_shown.empty())
        sortActivityByUiid();
    auto found = std::ranges::find(m_shown, id);
    return found == m_shown.end() ? -1 : int(found - m_shown.begin());
}

bool YouliManager::isActivityEnableById(int id) const
{
    return isActivityOpen(VuzudIVArevovu::Instance()->getActivityById(id));
}

bool YouliManager::isActivityHint() const
{
    const int count = getActivityCount();
    if (count == 1)
        return false;
    for (int i = 0; i < count; ++i) {
        int id = adventureInTable(i)->id();
        if (auto& mode = adventureMode(id); mode.marksButtonBar && isActivityEnableById(id) && mode.badge().isLit())
            return true;
    }
    return false;
}

void YouliManager::setCurrent(int index)
{
    // Choosing the current index again does nothing, which spares the hub from rebuilding its
    // panel.
    if (index < 0 || index >= getYouliShownCount() || index == m_current)
        return;
    m_current = index;
    withView<HubView>(kAdventureView, [=](auto& hub) { hub.setSelectIndex(index); });
}

bool YouliManager::select(int id)
{
    // Sorted anew, because the player's level may have opened more adventures since. An unknown id
    // gives -1, which `setCurrent` ignores.
    sortActivityByUiid();
    int index = getActivityShownIndex(id);
    setCurrent(index);
    return index >= 0;
}

int YouliManager::readLocalData()
{
    m_current = 0;
    return 0;
}

void YouliManager::ReleaseData()
{
    m_shown.clear();
    m_current = 0;
}
