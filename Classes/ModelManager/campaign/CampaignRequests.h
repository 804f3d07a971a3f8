#pragma once

#include <cstdint>

namespace CProto {
enum class RankKind : uint16_t;
enum class RankScope : uint16_t;
}

// Requests to the server about the campaign and the rankings.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/campaign/CampaignRequests.def"
}
