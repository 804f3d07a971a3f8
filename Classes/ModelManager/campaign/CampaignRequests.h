#pragma once

#include <cstdint>

namespace CProto {
enum class RankKind : uint16_t;
enum class RankScope : uint16_t;
}

// The campaign and the rankings: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/campaign/CampaignRequests.def"
}
