#pragma once

// Requests to the server about generals and their formation.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/generals/GeneralRequests.def"
}
