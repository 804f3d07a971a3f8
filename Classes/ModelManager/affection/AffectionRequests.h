#pragma once

#include <cstdint>

// Requests to the server about affection, its world map and its games.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/affection/AffectionRequests.def"
}
