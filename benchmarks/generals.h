#pragma once

#include "network/protocol/GeneralMessages.h"

#include <string>

// Writes a table of generals with the ids 0 to `count` - 1 to the folder of downloads, and returns its path. Ids that
// the game's own table lacks get copies of other generals.
std::string downloadGenerals(int count);
// The message for a player who owns the first `count` generals, and their souls.
CProto::ZQCMD_SC_USERGENERAL_FULLDATASC generalList(int count);
