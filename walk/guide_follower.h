#pragma once

#include <functional>

// Plays like a player who follows the game's guides.
namespace walk {

class Walk;

// Taps only where a guide points, or anywhere while the guide only shows text. Without a guide, it uses the button with
// which a popup leads on. It taps through stories, and skips battles as soon as the game allows it. Throws StepFailed
// if it finds no way to continue.
void followGuide(Walk& walk, const std::function<bool()>& hasArrived);

}
