#pragma once

#include <functional>

namespace engine {

// Runs the function on the main thread in the next frame. Thread-safe. Functions run in the order of posting. If one of
// them posts another, that one runs a frame later.
void runOnMain(std::function<void()> function);

// Called by the director once a frame.
void runPosted();

// Registers work that runs in real time, such as sockets, downloads and unzipping. Before a stepped frame, the director
// waits up to 2 s until such work is done. `busy` returns whether it's in progress, and is called on the main thread.
void addBackgroundWork(std::function<bool()> busy);
void waitForBackgroundWork(); // called by the director before a stepped frame

}
