/*
 * Holds the state of the treasure bowl and sends its requests. parseOpen stores the counts and the
 * stage from the server's reply. battleComplete stores the result of a fight and marks it as due,
 * and maybeShowResult later opens the popup for it, once per result.
 */
#include "GameUI/Youli/daily/TreasureBowlManager.h"

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "network/commands/DataPacketFactory.h"
#include "network/protocol/GodGeneralMessages.h"

#include <algorithm>
#include <climits>
#include <utility>

TreasureBowlManager* TreasureBowlManager::Instance()
{
    static TreasureBowlManager manager;
    return &manager;
}

void TreasureBowlManager::setCounts(int used, int allowed)
{
    m.used = used;
    // Subtracts in 64 bits so that extreme numbers can't overflow. If 5 are used and 3 allowed, 0
    // are left.
    m.left = int(std::clamp<int64_t>(int64_t(allowed) - used, 0, INT_MAX));
}

void TreasureBowlManager::battleComplete(int damage, int silver)
{
    m.damage = damage;
    m.silver = silver;
    m.isResultDue = true;
}

void TreasureBowlManager::maybeShowResult()
{
    if (std::exchange(m.isResultDue, false))
        CGame::Instance()->ShowPopup(kTreasureBowlResultView);
}

void TreasureBowlManager::sendRequestOpen()
{
    DataPacketFactory::Instance()->Send_ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS();
}

void TreasureBowlManager::sendRequestChanllenge()
{
    DataPacketFactory::Instance()->Send_ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTCS();
}

void TreasureBowlManager::parseOpen(const CProto::ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC& reply)
{
    engine::log("TreasureBowlManager : %d %d %d", reply.alreadyCount, reply.totalCount, reply.stageId);
    setCounts(reply.alreadyCount, reply.totalCount);
    m.stage = reply.stageId;
}
