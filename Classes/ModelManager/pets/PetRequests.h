#pragma once

#include <span>

struct _stPetUpSrc;

// Pets, skills and the drawing of cards: what the player asks of the server.
namespace DataPacketFactory {
#include "network/commands/declared.def"

#include "ModelManager/pets/PetRequests.def"
}
