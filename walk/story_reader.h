#pragma once

#include <functional>

// Stories, as a hurried player takes them.
namespace walk {

class Walk;

// Taps through all stories that come: on the box, on a button, on each answer in turn.
void readUntil(Walk& walk, const std::function<bool()>& hasArrived);
void readStory(Walk& walk); // the next one, to its end

void tellStory(int number); // over what is open; it may be skipped, and closes at its end

}
