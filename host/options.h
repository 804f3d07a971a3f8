#pragma once

#include "host/surface/surface.h"
#include "walk/entry.h"

#include <string>
#include <vector>

namespace host {

// The options on the command line, and in the line "#! OPTIONS" at the top of a walk's file.
struct Options {
    Surface::Options surface;
    bool gallery = false;
    std::string data, settings;
    bool walks = false;
    walk::Request walk;
};

Options readOptions(const std::vector<std::string>& arguments); // ends the process after --help or a mistake

}
