#pragma once

#include "network/protocol/GeneralMessages.h"

#include <string>

// Writes a table with all ids below `count`, as if it had been downloaded: the bundle's generals, with copies of them
// in the gaps. Returns the file's path.
std::string downloadGenerals(int count);
CProto::ZQCMD_SC_USERGENERAL_FULLDATASC generalList(int count); // the player owns the first `count`, and their souls
