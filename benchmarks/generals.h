#pragma once

#include "network/protocol/GeneralMessages.h"

#include <string>

// Writes a table of generals with the ids 0 to `count` - 1 to the folder of downloads, and returns its path. Ids that
// the game's own table lacks get copies of other generals.
std::string downloadGenerals(int count);
// Returns the server's message about the generals that the player owns. It lists the generals with the ids 0 to
// `count` - 1, and souls of each.
CProto::ZQCMD_SC_USERGENERAL_FULLDATASC generalList(int count);
