#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace CProto {
struct stArtifice;
}

// Requests to the server about logging in, the player's character, guide and titles.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/SessionRequests.def"
}
