#pragma once

#include <functional>

// A player who does as he's told.
namespace walk {

class Walk;

// Taps only where a guide points, or anywhere when it only talks. Where no guide speaks he takes the way on that a popup
// offers; he reads stories, and ends battles as soon as that's allowed. Fails when nothing leads on any more.
void followGuide(Walk& walk, const std::function<bool()>& hasArrived);

}
