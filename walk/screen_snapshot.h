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

// What a player sees of the game's screens, in words, so that two snapshots can be compared: texts, pictures, and what
// can't be pressed, but no positions. What moves or blinks is complete after enough looks.
class ScreenSnapshot {
public:
    void look(); // adds what is on stage now
    static ScreenSnapshot glimpse();
    // Waits until everything has arrived and come to rest, then looks for as long as things blink. `play` must play the
    // given steps.
    static ScreenSnapshot atRest(const std::function<void(const std::string& steps)>& play);

    // `again` shows the same screen, opened once more. What differs even there won't be compared, nor will the rest of
    // the same thing.
    void keepSteady(const ScreenSnapshot& again);
    // Accepts everything that looks as it did in `before`, a snapshot from before a request that never reached the
    // server.
    void overlookUnchanged(const ScreenSnapshot& before);

    // A line for each part that differs. Ignored are rows that only one of the two has scrolled to, the times on
    // running clocks, and what drifts through the picture or is said by chance.
    std::vector<std::string> differencesFrom(const ScreenSnapshot& other, const std::string& nameOfOther) const;

private:
    void add(engine::Node& node, std::string path);
    bool hasRowOf(const std::string& path) const;
    bool overlooks(const std::string& path) const;
    std::set<std::string> seenAt(const std::string& path, const ScreenSnapshot& other) const;
    std::set<std::string> pathsUnlike(const ScreenSnapshot& other) const;

    std::map<std::string, std::set<std::string>> m_parts; // what is seen of each part, by the names that lead to it
    std::map<std::string, std::set<std::string>> m_drifting; // what is seen of moving parts: petals, fireflies
    // Positions at the first look. Names are part of the key, since a new node may get the address of an old one.
    std::map<std::pair<const engine::Node*, std::string>, engine::Point> m_places;
    std::set<std::string> m_overlooked;
    std::set<std::string> m_changing; // things that aren't compared at all, each name with a blank at its end
};

}
