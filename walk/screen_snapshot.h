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
    // Waits until everything has loaded and stopped moving. Then looks many times within two seconds, to see blinking
    // things as well. It waits by calling `play` with steps such as "wait 4".
    static ScreenSnapshot atRest(const std::function<void(const std::string& steps)>& play);

    // `again` is a snapshot of the same screen, taken after opening it a second time. What differs between the two
    // snapshots depends on chance, so later comparisons ignore it.
    void keepSteady(const ScreenSnapshot& again);
    // Later comparisons ignore everything that looks the same in this snapshot and in `before`.
    void overlookUnchanged(const ScreenSnapshot& before);

    // Returns a line for each part that differs. Ignores running clocks, drifting decorations and random remarks of
    // characters. Compares only the list rows that are in both snapshots, because a list may have been scrolled.
    std::vector<std::string> differencesFrom(const ScreenSnapshot& other, const std::string& nameOfOther) const;

private:
    void add(engine::Node& node, std::string path);
    bool hasRowOf(const std::string& path) const;
    bool overlooks(const std::string& path) const;
    std::set<std::string> seenAt(const std::string& path, const ScreenSnapshot& other) const;
    std::set<std::string> pathsUnlike(const ScreenSnapshot& other) const;

    // What each part of the screen shows. The key lists the names of the nodes from the scene down to the part.
    std::map<std::string, std::set<std::string>> m_parts;
    // The same as m_parts, but only for parts that move, such as petals and fireflies.
    std::map<std::string, std::set<std::string>> m_drifting;
    // Where each node was when look() first saw it. The key includes the node's name, because a new node may get the
    // address of a destroyed one.
    std::map<std::pair<const engine::Node*, std::string>, engine::Point> m_places;
    std::set<std::string> m_overlooked;
    // Names of things whose parts are all excluded from comparisons. Each name ends with a blank, so that "card1 "
    // doesn't match the parts of "card10".
    std::set<std::string> m_changing;
};

}
