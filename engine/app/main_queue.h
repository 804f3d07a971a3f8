#pragma once

#include <functional>

namespace engine {

// Runs the function on the main thread at the next frame. Any thread; the order of posting is kept, and what is
// posted during the round runs in the next one.
void runOnMain(std::function<void()> function);

// Called by the director once a frame.
void runPosted();

// Work of real time (sockets, downloads, unzipping) that a stepped frame waits for, 2 s at most, until it has nothing
// left to do. The probe says whether there is work; it's called on the main thread.
void addBackgroundWork(std::function<bool()> busy);
void waitForBackgroundWork(); // the director, before a stepped frame

}
