#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace CProto {
enum class eFriendOperation : uint16_t;
}

// Other players: friends, mails and the chat: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/people/SocialRequests.def"
}
