#pragma once

#include <span>

struct _stPetUpSrc;

// Requests to the server about pets, skills and card draws.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/pets/PetRequests.def"
}
