#pragma once

#include "engine/base/geometry.h"
#include "walk/portrait.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace walk {

class Walk;

// A walk from the home screen on which the line breaks. Connected again, the player has to see what he'd see if he had
// just come there: he goes home, and takes the same way once more.
class Outing {
public:
    struct Touch {
        std::string name;
        engine::Point from;
        std::optional<engine::Point> to = {}; // of a drag
    };

    Outing(Walk& walk, std::function<Touch()> choose)
        : m_walk(walk)
        , m_choose(std::move(choose))
    {
    }

    enum class Loss { Request, Answer }; // the server hasn't heard of it, or has done it

    // Breaks the line under the first request after so many touches. Throws Stuck where the screen differs from itself.
    // False: the line hasn't broken, or where it did isn't a place to which one can go.
    bool go(int quietTouches, Loss loss);

private:
    struct Stop {
        Touch touch;
        std::string screens; // to which it has led
        bool hasAsked = true; // the server
    };
    enum class Answer { Came, Lost };

    void play(const std::string& steps);
    void goHome();
    Answer touch(const Touch& touch);
    void remember(Stop stop);
    bool goAgain(size_t stops, const std::string& goal);
    bool holdAgainstNewlyOpened(Loss loss);

    Walk& m_walk;
    std::function<Touch()> m_choose;
    std::vector<Stop> m_way; // without detours
    double m_brokenAt = 0; // by the game's clock
    bool m_doesMore = false; // when taken again: the game had refused some of it the first time
    Portrait m_before; // the touch that was lost
};

}
