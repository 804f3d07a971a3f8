#pragma once

#include "walk/finger.h"
#include "walk/flashes.h"

#include <cstdint>
#include <functional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace walk {

// The time when every walk begins: noon on 1 June 2026, local time. It's always the same, because the game depends on
// date and time.
int64_t beginning();

// What the program provides for a walk. Each function may be empty.
struct WalkEnvironment {
    // Sends a test command to the servers; returns an error message, or an empty string after success.
    std::function<std::string(const std::string& order)> server = {};
    // Returns the flaws since the last call: errors that the game has survived, such as a missing picture. If this
    // function is empty, the flaws are taken from the log.
    std::function<std::vector<std::string>()> takeFlaws = {};
    std::function<void()> show = {}; // shows each frame to a person who watches; without it, most frames aren't drawn
    std::function<void()> loseContext = {}; // destroys the game's textures, and notifies the game
    std::string shots = {}; // the folder for screenshots; empty: none are taken
};

// Thrown if a step can't be done.
struct StepFailed : std::runtime_error {
    using runtime_error::runtime_error;
};

// Plays the game by the steps of steps.def, in simulated time:
//
//     login; tap btn_list; tap "Pets"; until view Pets
//     tap list[0].btn_call; until text "Ember Fox"
//
// A step waits until it can be done. It fails after a time limit, and on any flaw. The simulated time stands still
// while the servers work, so a walk has the same result on a busy machine. Frames are drawn only if there is a new
// screen or a step needs a picture.
class Walk {
public:
    explicit Walk(WalkEnvironment surroundings = {});

    // Returns an error message with the script's name and the line, or an empty string after success. Plays nothing if
    // any step is misspelt.
    std::string play(std::string_view script, const std::string& name = "");
    const std::set<unsigned>& views() const { return m_views; } // all screens that were shown

    // Functions that steps use.
    void frame();
    void wait(double seconds);
    double time() const { return m_time; }
    // Plays frames until `obstacle` returns an empty string. If that takes too long, throws StepFailed with the last
    // string that `obstacle` returned.
    void until(const std::function<std::string()>& obstacle, double usualPatience = 60);
    void withPatience(double seconds, const std::function<void()>& action);
    // Draws every frame while `action` runs, and measures how much the screen flashes.
    Flashes measured(const std::function<void()>& action);
    void order(const std::string& text);
    bool takesOrders() const { return bool(m_around.server); }
    void putAway(double seconds, bool losesContext); // puts the phone away for so many seconds; the game isn't closed
    // Saves a screenshot. In the default folder ".", saves only those that a step asks for.
    void shot(const std::string& file, bool isAskedFor = true);
    void ignoreProgramEnd() { m_ended = false; } // lets the walk continue after the game has asked to be closed
    Finger finger { *this };

private:
    void letServersAnswer();
    void checkFlaws();

    WalkEnvironment m_around;
    std::set<unsigned> m_views;
    double m_time = 0;
    double m_patience = 0; // time limit for steps, in seconds; 0: each step has its own
    unsigned m_answered = 0; // how many of the sent requests the servers have handled
    Flashes* m_flashes = nullptr;
    bool m_drawNext = false;
    bool m_ended = false;
};

void playMonkey(Walk& walk, unsigned seed, int taps);

}
