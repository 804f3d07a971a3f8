// Requests about the campaign and rankings.

#include "ModelManager/campaign/CampaignRequests.h"

#include "network/commands/Request.h"
#include "network/protocol/PveMessages.h"
#include "network/protocol/RankMessages.h"

using namespace CProto;

namespace {

// Narrows each number to one signed byte, so chapter, map and stage arrive unchanged only between
// -128 and 127.
void aimAt(StageAddress& address, int chapter, int map, int stage)
{
    address = { int8_t(chapter), int8_t(map), int8_t(stage) };
}

}

#include "network/commands/defined.def"

#include "ModelManager/campaign/CampaignRequests.def"
