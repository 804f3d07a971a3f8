#pragma once

#include <cstdint>

// Affection, its world map and its games: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/affection/AffectionRequests.def"
}
