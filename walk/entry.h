#pragma once

#include <functional>
#include <string>

// The desktop host calls playWalk() to play a walk. Only the game's library for the desktop exports this function.
namespace walk {

struct Request {
    std::string script, name;
    std::string shots; // the folder for screenshots; empty: none are taken
    bool withLog = false;
    // Sends a line to the process of the development servers, and returns its reply. The function is empty if the game
    // uses other servers.
    std::function<std::string(const std::string& line)> askServers;
    std::function<void()> loseContext; // destroys the GL context, and gives the game a new one
    // Shows the frame in a window, and passes the person's input to the game. Returns false once the window is closed.
    // The function is empty if there is no window.
    std::function<bool()> show;
};

}

// Plays a walk in a game that is already running. Prints the result, and in the last line the screens that were shown.
// Returns whether the walk succeeded.
extern "C" __attribute__((visibility("default"))) bool playWalk(const walk::Request& request);
