#pragma once

#include "engine/base/geometry.h"
#include "walk/screen_snapshot.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace walk {

class Walk;

// Tests that a screen is up to date after a reconnect. Begins at the home screen, and makes one touch after another,
// each chosen by `choose`, until the connection breaks. After the reconnect, notes what the screen shows, goes home
// and repeats the touches. The newly opened screen must look the same.
class ReconnectCheck {
public:
    struct Touch {
        std::string name;
        engine::Point from;
        std::optional<engine::Point> to = {}; // where a drag ends; empty for a tap
    };

    ReconnectCheck(Walk& walk, std::function<Touch()> choose)
        : m_walk(walk)
        , m_choose(std::move(choose))
    {
    }

    // What gets lost: the request, so that the server doesn't handle it, or only the server's reply.
    enum class Loss { Request, Answer };

    // Breaks the connection at the first request after `quietTouches` touches. Throws StepFailed if the screen differs
    // from a newly opened one. Returns false if nothing could be compared: the connection didn't break, or the screen
    // can't be opened again.
    bool go(int quietTouches, Loss loss);

private:
    struct Stop {
        Touch touch;
        std::string row; // the texts of the list row that was touched
        std::string screens; // the screens that were open after the touch
        bool hasAsked = true; // whether the touch caused a request to the server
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
    std::vector<Stop> m_way; // the touches that lead from the home screen to the current screen
    double m_brokenAt = 0; // when the connection broke, by the game's clock
    // False if a touch sent a request but opened no other screen, or if it sent a request only when it was repeated.
    // The request may have changed something, so the screens can't be compared.
    bool m_isRepeatable = true;
    ScreenSnapshot m_before; // the screen before the touch whose request or reply was lost
};

}
