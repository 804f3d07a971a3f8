#pragma once

#include <functional>
#include <string>

// The desktop host calls playWalk() to play a walk. Only the game's library for the desktop exports this function.
namespace walk {

struct Request {
    std::string script, name;
    std::string shots; // the folder for screenshots; empty: none are taken
    bool withLog = false;
    bool spoils = false; // calls spoilSelections
    // Sends a line to the process of the development servers, and returns its reply. The function is empty if the game
    // uses other servers.
    std::function<std::string(const std::string& line)> askServers;
    std::function<void()> loseContext; // destroys the GL context, and gives the game a new one
    // Shows the frame in a window, and passes the window's input to the game. Returns false once the window is closed.
    // The function is empty if there is no window.
    std::function<bool()> show;
};

}

// Plays a walk in a game that is already running, and returns whether the walk succeeded. Prints an error report if the
// walk failed, and then a line with the names of all screens that were shown.
extern "C" __attribute__((visibility("default"))) bool playWalk(const walk::Request& request);
