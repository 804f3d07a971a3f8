#pragma once

#include <cstdint>

// Requests to the server about the world map where the player meets generals, and about gifts, chats, dates and
// mini-games with them.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/affection/AffectionRequests.def"
}
