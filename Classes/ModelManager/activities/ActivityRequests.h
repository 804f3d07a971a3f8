/*
 * Declares the activity requests from ActivityRequests.def, the same list that
 * ActivityRequests.cpp includes after defined.def.
 */
#pragma once

#include <cstdint>
#include <span>

namespace CProto {
enum class E_HDX_REWARD_TYPE : uint8_t;
enum class E_HDX_TYPE : uint8_t;
enum class JtjbTurnOverTypeConst : uint16_t;
enum class USER_REWARD_TYPE : uint16_t;
}

// Requests to the server about activities.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/activities/ActivityRequests.def"
}
