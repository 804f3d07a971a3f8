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

// Of every walk: 1 June 2026, noon by the player's clock. What happens goes by the day and the hour.
int64_t beginning();

// What a walk needs of the program that plays it. Each may be missing.
struct Surroundings {
    std::function<std::string(const std::string& order)> server = {}; // gives what was wrong with it; empty: done
    std::function<std::vector<std::string>()> takeFlaws = {}; // else those of the log
    std::function<void()> show = {}; // somebody watches: every frame is drawn, and this shows it
    std::function<void()> loseContext = {}; // takes all pictures away from the game, and tells it
    std::string shots = {}; // the folder for pictures; without one none is taken
};

// A step can't be done.
struct Stuck : std::runtime_error {
    using runtime_error::runtime_error;
};

// The game plays by itself, in stepped time, by the steps of steps.def:
//
//     login; tap btn_list; tap "Pets"; until view Pets
//     tap list[0].btn_call; until text "Ember Fox"
//
// A step waits until it can be done, and fails when its patience ends; any flaw fails it too. Time stands still while
// the servers work, so a walk is the same on a busy machine. Frames are drawn only where a screen is new, or a
// picture is asked for.
class Walk {
public:
    explicit Walk(Surroundings surroundings = {});

    // Gives what went wrong, with the script's name and line; empty: nothing. A misspelt step keeps all from being
    // played.
    std::string play(std::string_view script, const std::string& name = "");
    const std::set<unsigned>& views() const { return m_views; } // all that stood on stage

    // For steps
    void frame();
    void wait(double seconds);
    double time() const { return m_time; }
    // Plays frames until the function no longer names an obstacle; throws Stuck with the last one.
    void until(const std::function<std::string()>& obstacle, double usualPatience = 60);
    void withPatience(double seconds, const std::function<void()>& deed);
    Flashes measured(const std::function<void()>& deed); // with every frame drawn
    void order(const std::string& text);
    bool takesOrders() const { return bool(m_around.server); }
    void putAway(double seconds, bool losesContext); // the phone, with the game still running
    // One that no step asks for is left out where nobody has named a folder.
    void shot(const std::string& file, bool isAskedFor = true);
    void letProgramEnd() { m_ended = false; } // the walk goes on though the game has asked to end
    Finger finger { *this };

private:
    void letServersAnswer();
    void checkFlaws();

    Surroundings m_around;
    std::set<unsigned> m_views;
    double m_time = 0;
    double m_patience = 0; // 0: each step's usual one
    unsigned m_answered = 0; // frames that were sent
    Flashes* m_flashes = nullptr;
    bool m_drawNext = false;
    bool m_ended = false;
};

void playMonkey(Walk& walk, unsigned seed, int taps);

}
