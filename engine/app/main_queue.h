#pragma once

#include <functional>

namespace engine {

// Runs the function on the main thread in the next frame. Any thread. Functions run in the order of posting; one that
// is posted while they run waits for the next frame.
void runOnMain(std::function<void()> function);

// Called by the director once a frame.
void runPosted();

// For work that goes on in real time (sockets, downloads, unzipping): a stepped frame waits until it's done, 2 s at
// most. `busy` says whether there is any; it's called on the main thread.
void addBackgroundWork(std::function<bool()> busy);
void waitForBackgroundWork(); // called by the director before a stepped frame

}
