#pragma once

#include <cstdint>

namespace CProto {
enum class eVictimType : uint16_t;
}

// Adventures: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/adventures/AdventureRequests.def"
}
