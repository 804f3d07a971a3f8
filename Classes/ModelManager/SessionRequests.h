#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace CProto {
struct stArtifice;
}

// Requests to the server about the login, the player's character, the newbie guides and titles.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/SessionRequests.def"
}
