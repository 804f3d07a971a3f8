// Requests to the server about adventures.

#include "ModelManager/adventures/AdventureRequests.h"

#include "network/commands/Request.h"
#include "network/protocol/ContestMessages.h"
#include "network/protocol/EnergyStageMessages.h"
#include "network/protocol/FragmentMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/PrestigeMessages.h"
#include "network/protocol/TowerMessages.h"
#include "network/protocol/WanderingMessages.h"
#include "network/protocol/WorldBossMessages.h"

using namespace CProto;

namespace {

void rob(FragmentRobbery& robbery, int fragment, eVictimType victim, int npc, uint64_t player)
{
    // Braces don't accept an int for a narrower field, hence the casts. Values must fit 16 bits:
    // 65537 would become 1.
    robbery = { uint16_t(fragment), victim, uint16_t(npc), player };
}

}

#include "network/commands/defined.def"

#include "ModelManager/adventures/AdventureRequests.def"

// `awaitReply` only decides whether the request is sent as Reply::Awaited or Reply::None; the body
// is the same, with the boss whose ranking is wanted.
void DataPacketFactory::SendZQCMD_CSC_BOSS_LIST(int boss, bool awaitReply)
{
    request<ZQCMD_CSC_BOSS_LISTCS>([&](auto& body) { body.boss = boss; }, awaitReply ? Reply::Awaited : Reply::None);
}
