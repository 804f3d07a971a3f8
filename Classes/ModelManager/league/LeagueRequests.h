/*
 * Turns a .def list of league requests into declarations; LeagueRequests.cpp includes the same
 * list for the definitions.
 */
#pragma once

#include <cstdint>
#include <string>

namespace CProto {
// The underlying types must match those in the full definitions.
enum class eIspireType : uint16_t;
enum class eLeagueApplyOptType : uint16_t;
enum class eLeagueMemberOptType : uint16_t;
enum class eLeagueStoreType : uint16_t;
}

// Requests to the server about the league.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/league/LeagueRequests.def"
}
