#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace CProto {
enum class eFriendOperation : uint16_t;
}

// Requests to the server about other players, friends, mails and the chat.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/people/SocialRequests.def"
}
