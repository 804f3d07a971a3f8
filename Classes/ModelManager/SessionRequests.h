#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace CProto {
struct stArtifice;
}

// Logging in, the player's character, guide and titles: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/SessionRequests.def"
}
