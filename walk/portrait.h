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

// What a player sees of the game's screens, in words, so that two can be held against each other: texts, pictures, and
// what can't be pressed, without places. What moves or blinks is seen whole if somebody looks long enough.
class Portrait {
public:
    void look(); // at what is on stage now, in addition to what it has seen
    static Portrait glimpse();
    // Once everything has come and stands still, and for as long as things blink. Whoever asks plays the steps.
    static Portrait atRest(const std::function<void(const std::string& steps)>& play);

    // Another look at the same screen, newly opened once more: what isn't alike even then won't be compared, nor what
    // belongs to the same thing.
    void keepSteady(const Portrait& again);
    // What was there just so before something was tried that the server never heard of is right as it is.
    void overlookUnchanged(const Portrait& before);

    // A line for each part that isn't alike. Rows that only one of the two has scrolled to don't count, clocks are
    // alike while both run, and what drifts through the picture or is said by chance is overlooked.
    std::vector<std::string> differencesFrom(const Portrait& other, const std::string& nameOfOther) const;

private:
    void add(engine::Node& node, std::string path);
    bool hasRowOf(const std::string& path) const;
    bool overlooks(const std::string& path) const;
    std::set<std::string> seenAt(const std::string& path, const Portrait& other) const;
    std::set<std::string> pathsUnlike(const Portrait& other) const;

    std::map<std::string, std::set<std::string>> m_parts; // what is seen there, by the names that lead to it
    std::map<std::string, std::set<std::string>> m_drifting; // of them: petals, fireflies
    // At the first look. By their names as well: a new node may lie where an old one was.
    std::map<std::pair<const engine::Node*, std::string>, engine::Point> m_places;
    std::set<std::string> m_overlooked;
    std::set<std::string> m_changing; // things of which nothing is compared, with a blank behind their names
};

}
