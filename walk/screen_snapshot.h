#pragma once

#include "engine/base/geometry.h"

#include <functional>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class Node;
}

namespace walk {

// Describes in words what a player sees, so that two snapshots of a screen can be compared: texts, pictures, and which
// controls are disabled, but no positions. Moving and blinking things need several calls of look().
class ScreenSnapshot {
public:
    void look(); // adds what is visible now
    static ScreenSnapshot glimpse();
    // Waits until everything has loaded and stopped moving. Then looks until all blinking things have been seen. `play`
    // must play the given steps.
    static ScreenSnapshot atRest(const std::function<void(const std::string& steps)>& play);

    // `again` is a snapshot of the same screen, opened once more. Parts that differ between the two change by chance,
    // so they are excluded from later comparisons, with the other parts of the same thing.
    void keepSteady(const ScreenSnapshot& again);
    // Excludes everything that looks as it did in `before`, a snapshot from before a request that never reached the
    // server.
    void overlookUnchanged(const ScreenSnapshot& before);

    // Returns a line for each part that differs. Ignores rows that only one of the snapshots has scrolled to, the times
    // on running clocks, drifting decorations, and random remarks of characters.
    std::vector<std::string> differencesFrom(const ScreenSnapshot& other, const std::string& nameOfOther) const;

private:
    void add(engine::Node& node, std::string path);
    bool hasRowOf(const std::string& path) const;
    bool overlooks(const std::string& path) const;
    std::set<std::string> seenAt(const std::string& path, const ScreenSnapshot& other) const;
    std::set<std::string> pathsUnlike(const ScreenSnapshot& other) const;

    // What each part shows, by the names of the nodes that lead to it.
    std::map<std::string, std::set<std::string>> m_parts;
    // What each moving part shows, such as petals and fireflies.
    std::map<std::string, std::set<std::string>> m_drifting;
    // Positions at the first look. The key includes the node's name, because a new node may get the address of a
    // destroyed one.
    std::map<std::pair<const engine::Node*, std::string>, engine::Point> m_places;
    std::set<std::string> m_overlooked;
    std::set<std::string> m_changing; // things that are excluded from comparisons; each name ends with a blank
};

}
