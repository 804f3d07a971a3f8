#pragma once

#include "engine/base/geometry.h"
#include "walk/screen_snapshot.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace walk {

class Walk;

// A walk from the home screen during which the connection breaks. After reconnecting, the player must see what a newly
// opened screen shows: to compare, the check goes home and takes the same way again.
class ReconnectCheck {
public:
    struct Touch {
        std::string name;
        engine::Point from;
        std::optional<engine::Point> to = {}; // where a drag ends
    };

    ReconnectCheck(Walk& walk, std::function<Touch()> choose)
        : m_walk(walk)
        , m_choose(std::move(choose))
    {
    }

    enum class Loss { Request, Answer }; // the server never got the request, or has handled it

    // Breaks the connection at the first request after `quietTouches` touches. Throws StepFailed if the screen differs
    // from a newly opened one. False: the connection hasn't broken, or did so on a screen that can't be opened again.
    bool go(int quietTouches, Loss loss);

private:
    struct Stop {
        Touch touch;
        std::string screens; // the screens that the touch has led to
        bool hasAsked = true; // whether the touch has sent the server something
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
    double m_brokenAt = 0; // when the connection broke, by the game's clock
    bool m_doesMore = false; // the second time the way sent more: the game had refused some of it before
    ScreenSnapshot m_before; // what was on the screen before the touch whose request or reply was lost
};

}
