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

// How the hub shows an adventure. A feature describes its adventure in the function that it has in features.def:
//
//     adventureMode(kArenaAdventure) = { .panel = [] { return make<PingjiaScene>(); },
//         .badge = [] { return HubBadge { PinjianManager::Instance()->getRemainPlayCount() }; },
//         .marksButtonBar = true };
struct AdventureMode {
    std::function<engine::Node*()> panel = {}; // usually a HubPanel
    std::optional<engine::Point> place = {}; // the panel's position; empty for the centre
    std::function<HubBadge()> badge = {};
    bool marksButtonBar = false; // whether a badge on this adventure also puts a badge on the hub's button
};
AdventureMode& adventureMode(int id);

// Which adventures the hub shows, in which order, and which one is selected.
class YouliManager : public ModelBaseManager {
public:
    static YouliManager* Instance();

    int getTotalActivityCount() const; // the number of adventures in the table
    // Counts the rows of the table up to and including the first closed adventure.
    int getActivityCount() const;

    // The adventures that are shown: first the open ones, sorted by `uiid`, then the next one that the player can
    // unlock. Only sortActivityByUiid updates this list.
    void sortActivityByUiid();
    int getYouliShownCount() const { return int(m_shown.size()); }
    const activity::activityinfo* getActivityInfoByShownIndex(int index) const; // null if there's none
    int getActivityShownIndex(int id); // -1 if there's none

    bool isActivityEnableById(int id) const;
    bool isActivityHint() const; // whether an adventure with `marksButtonBar` offers the player something to do

    int getCurrent() const { return m_current; }
    void setCurrent(int index); // selects an adventure; if the hub is open, it shows the adventure at once
    bool select(int id); // returns false if the adventure isn't shown at the player's level

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    YouliManager() = default;

    std::vector<int> m_shown; // the ids of the adventures that are shown
    int m_current = 0;
};
