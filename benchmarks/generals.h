#pragma once

#include "network/protocol/GeneralMessages.h"

#include <string>

// A table with all ids below `count`, as if it had been downloaded: the bundle's generals, and copies of them in the
// gaps. Gives its file.
std::string downloadGenerals(int count);
CProto::ZQCMD_SC_USERGENERAL_FULLDATASC generalList(int count); // the player owns the first so many, and their souls
