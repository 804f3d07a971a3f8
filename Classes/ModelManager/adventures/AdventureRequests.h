#pragma once

#include <cstdint>

namespace CProto {
enum class eVictimType : uint16_t;
}

// Requests to the server about adventures.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/adventures/AdventureRequests.def"
}
