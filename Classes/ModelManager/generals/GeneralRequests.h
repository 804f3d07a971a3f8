#pragma once

// Generals and their formation: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/generals/GeneralRequests.def"
}
