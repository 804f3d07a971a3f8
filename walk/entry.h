#pragma once

#include <functional>
#include <string>

// The door through which the desktop's host has a walk played. Only its own copies of the game's library have it.
namespace walk {

struct Request {
    std::string script, name;
    std::string shots; // a folder, or none
    bool withLog = false;
    // A line to the stand-in's process, and its answer; missing with other servers.
    std::function<std::string(const std::string& line)> askServers;
    std::function<void()> loseContext; // the GL context, and gives the game another
    // With a window: shows the frame and passes on what the person does. False once the window is closed.
    std::function<bool()> show;
};

}

// The game has started. Says how it went, and as its last line which views stood on stage. True: it went well.
extern "C" __attribute__((visibility("default"))) bool playWalk(const walk::Request& request);
