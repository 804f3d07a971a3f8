#pragma once

#include <functional>
#include <string>

// The function with which the desktop's host plays a walk. Only the desktop's copies of the game's library export it.
namespace walk {

struct Request {
    std::string script, name;
    std::string shots; // a folder, or none
    bool withLog = false;
    // Sends a line to the stand-in servers' process, and returns its answer; empty with other servers.
    std::function<std::string(const std::string& line)> askServers;
    std::function<void()> loseContext; // destroys the GL context, and gives the game another
    // Only with a window: shows the frame, and passes on the person's input. False once the window is closed.
    std::function<bool()> show;
};

}

// For a game that has started. Prints how the walk went, and in the last line which views were on stage. True: it
// succeeded.
extern "C" __attribute__((visibility("default"))) bool playWalk(const walk::Request& request);
