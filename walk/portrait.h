#pragma once

#include <map>
#include <set>
#include <string>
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

    // A line for each part that isn't alike. Rows that only one of the two has scrolled to don't count, clocks are
    // alike while both run, and what somebody says by chance is overlooked.
    std::vector<std::string> differencesFrom(const Portrait& other, const std::string& nameOfOther) const;

private:
    void add(engine::Node& node, std::string path);
    bool hasRowOf(const std::string& path) const;

    std::map<std::string, std::set<std::string>> m_parts; // what is seen there, by the names that lead to it
};

}
