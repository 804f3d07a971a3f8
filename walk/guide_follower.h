#pragma once

#include <functional>

// A player who follows the guides.
namespace walk {

class Walk;

// Taps only where a guide points, or anywhere while the guide only talks. Without a guide it takes the way on that a
// popup offers. It reads stories, and skips battles as soon as that's allowed. Throws StepFailed when nothing leads on
// any more.
void followGuide(Walk& walk, const std::function<bool()>& hasArrived);

}
