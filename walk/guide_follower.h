#pragma once

#include <functional>

// Plays the game by following its guides, as a new player would.
namespace walk {

class Walk;

// Taps where the guide points, until `hasArrived` returns true. While no guide is shown, leaves popups with the button
// that continues the game, taps through stories, and skips battles if the game allows it. Throws StepFailed if there is
// no progress.
void followGuide(Walk& walk, const std::function<bool()>& hasArrived);

}
