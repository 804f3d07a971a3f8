#pragma once

#include <functional>

// Plays stories like a player in a hurry.
namespace walk {

class Walk;

// Taps through the current story until `hasArrived` returns true. At the first question it chooses the first answer, at
// the second question the second answer, and so on.
void readUntil(Walk& walk, const std::function<bool()>& hasArrived);
void readStory(Walk& walk); // taps through the next story to its end

void tellStory(int number); // opens the story over the current screens; it can be skipped, and closes itself at the end

}
