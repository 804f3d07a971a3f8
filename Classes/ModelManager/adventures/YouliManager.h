#pragma once

#include "engine/base/geometry.h"
#include "ModelManager/ModelBaseManager.h"

#include <functional>
#include <optional>
#include <vector>

namespace activity {
class activityinfo;
}
namespace engine {
class Node;
}
struct HubBadge;

// What the hub knows about a mode. Each feature sets it in the function that features.def names:
//
//     adventureMode(kArenaAdventure) = { .panel = [] { return make<PingjiaScene>(); },
//         .badge = [] { return HubBadge { PinjianManager::Instance()->getRemainPlayCount() }; },
//         .marksButtonBar = true };
struct AdventureMode {
    std::function<engine::Node*()> panel = {}; // usually a HubPanel
    std::optional<engine::Point> place = {}; // none: in the middle
    std::function<HubBadge()> badge = {};
    bool marksButtonBar = false; // its badge also lights the hub's button
};
AdventureMode& adventureMode(int id);

// Which adventures the hub shows, in which order, and which of them is chosen.
class YouliManager : public ModelBaseManager {
public:
    static YouliManager* Instance();

    int getTotalActivityCount() const; // how many adventures the table has
    int getActivityCount() const; // how many are shown: the open ones at the table's head, and the first closed one

    // The shown list: the open ones by their `uiid`, then the closed one. It stays as it is until it's sorted again.
    void sortActivityByUiid();
    int getYouliShownCount() const { return int(m_shown.size()); }
    const activity::activityinfo* getActivityInfoByShownIndex(int index) const; // or null
    int getActivityShownIndex(int id); // or -1

    bool isActivityEnableById(int id) const;
    bool isActivityHint() const; // one of the modes that mark the button bar has something to do

    int getCurrent() const { return m_current; }
    void setCurrent(int index); // if the hub is open, it shows that adventure at once
    bool select(int id); // false: the adventure isn't shown at the player's level

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    YouliManager() = default;

    std::vector<int> m_shown; // ids
    int m_current = 0;
};
