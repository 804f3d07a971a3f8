// Requests about generals and their formation.

#include "ModelManager/generals/GeneralRequests.h"

#include "ModelManager/formation/BattleArrayManager.h"
#include "network/commands/Request.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"

using namespace CProto;

// Narrows the values to 16 bits, so a giver of -1 would become 65535. YuanManager::requireGiver
// stops an unchosen giver before it asks for a request.
static void describeTransmit(KungfuTransmit& body, int giver, int general, int type)
{
    body = { .picked_general = uint16_t(giver), .general_id = uint16_t(general), .type = uint16_t(type) };
}

#include "network/commands/defined.def"

#include "ModelManager/generals/GeneralRequests.def"
