#pragma once

#include "host/surface/surface.h"
#include "walk/entry.h"

#include <string>
#include <vector>

namespace host {

// The options on the command line. A script that plays the game can add options in its first line, "#! OPTIONS".
struct Options {
    Surface::Options surface;
    bool gallery = false;
    std::string data, settings;
    bool walks = false;
    walk::Request walk;
};

Options readOptions(const std::vector<std::string>& arguments); // ends the process after --help or a mistake

}
