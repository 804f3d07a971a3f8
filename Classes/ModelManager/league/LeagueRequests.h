#pragma once

#include <cstdint>
#include <string>

namespace CProto {
enum class eIspireType : uint16_t;
enum class eLeagueApplyOptType : uint16_t;
enum class eLeagueMemberOptType : uint16_t;
enum class eLeagueStoreType : uint16_t;
}

// The league: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/league/LeagueRequests.def"
}
