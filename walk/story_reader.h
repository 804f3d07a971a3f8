#pragma once

#include <functional>

// Plays stories like a player in a hurry.
namespace walk {

class Walk;

// Taps through all stories: on the text box, on a button, and on each of the answers in turn.
void readUntil(Walk& walk, const std::function<bool()>& hasArrived);
void readStory(Walk& walk); // taps through the next story to its end

void tellStory(int number); // opens the story over the current screens; it can be skipped, and closes itself at the end

}
