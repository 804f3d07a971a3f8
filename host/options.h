#pragma once

#include "host/surface/surface.h"
#include "walk/entry.h"

#include <string>
#include <vector>

namespace host {

// What the command line says, and the line "#! OPTIONS" at the head of a walk's file.
struct Options {
    Surface::Options surface;
    bool gallery = false;
    std::string data, settings;
    bool walks = false;
    walk::Request walk;
};

Options readOptions(const std::vector<std::string>& arguments); // ends the process with the help, or with a mistake

}
