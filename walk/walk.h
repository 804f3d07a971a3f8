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

// When every walk begins: at noon on 1 June 2026, local time. What happens in the game depends on the day and the hour.
int64_t beginning();

// What a walk needs from the program that plays it. Each may be missing.
struct WalkEnvironment {
    std::function<std::string(const std::string& order)> server = {}; // returns what was wrong; empty: done
    std::function<std::vector<std::string>()> takeFlaws = {}; // by default, takes the log's flaws
    std::function<void()> show = {}; // for a person who watches: shows each frame, and all are drawn
    std::function<void()> loseContext = {}; // destroys the game's textures, and notifies it
    std::string shots = {}; // the folder for pictures; without one none is taken
};

// Thrown when a step can't be done.
struct StepFailed : std::runtime_error {
    using runtime_error::runtime_error;
};

// Plays the game by the steps of steps.def, in simulated time:
//
//     login; tap btn_list; tap "Pets"; until view Pets
//     tap list[0].btn_call; until text "Ember Fox"
//
// A step waits until it can be done, and fails when its time is up, or on any flaw. Time stands still while the servers
// work, so a walk is the same on a busy machine. Frames are drawn only for a new screen or a requested picture.
class Walk {
public:
    explicit Walk(WalkEnvironment surroundings = {});

    // Returns what went wrong, with the script's name and line, or an empty string. If any step is misspelt, none is
    // played.
    std::string play(std::string_view script, const std::string& name = "");
    const std::set<unsigned>& views() const { return m_views; } // all that stood on stage

    // For steps
    void frame();
    void wait(double seconds);
    double time() const { return m_time; }
    // Plays frames until the function no longer names an obstacle; throws StepFailed with the last one.
    void until(const std::function<std::string()>& obstacle, double usualPatience = 60);
    void withPatience(double seconds, const std::function<void()>& action);
    Flashes measured(const std::function<void()>& action); // draws every frame while `action` runs
    void order(const std::string& text);
    bool takesOrders() const { return bool(m_around.server); }
    void putAway(double seconds, bool losesContext); // puts the phone away, with the game still running
    // A picture that no step asks for is only taken if a folder was named.
    void shot(const std::string& file, bool isAskedFor = true);
    void letProgramEnd() { m_ended = false; } // the walk goes on though the game has asked to end
    Finger finger { *this };

private:
    void letServersAnswer();
    void checkFlaws();

    WalkEnvironment m_around;
    std::set<unsigned> m_views;
    double m_time = 0;
    double m_patience = 0; // 0: each step's usual one
    unsigned m_answered = 0; // the sent frames that the servers have answered
    Flashes* m_flashes = nullptr;
    bool m_drawNext = false;
    bool m_ended = false;
};

void playMonkey(Walk& walk, unsigned seed, int taps);

}
