/*
 * Keeps the day's fight counts, the stage and the last result of the treasure bowl. A fight's
 * result is only stored by battleComplete, and the popup appears when maybeShowResult is called
 * later.
 */
#include "ModelManager/adventures/TreasureBowlManager.h"

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "network/protocol/GodGeneralMessages.h"

#include <algorithm>
#include <climits>
#include <utility>

TreasureBowlManager* TreasureBowlManager::Instance()
{
    static TreasureBowlManager manager;
    return &manager;
}

void TreasureBowlManager::setCounts(int used, int left)
{
    m.used = used;
    m.left = left;
}

void TreasureBowlManager::battleComplete(int damage, int silver)
{
    m.damage = damage;
    m.silver = silver;
    m.isResultDue = true;
}

void TreasureBowlManager::maybeShowResult()
{
    // The flag is cleared before the popup opens, so another call shows nothing until the next
    // fight ends.
    if (std::exchange(m.isResultDue, false))
        CGame::Instance()->ShowPopup(kTreasureBowlResultView);
}

void TreasureBowlManager::sendRequestOpen()
{
    DataPacketFactory::Send_ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOCS();
}

void TreasureBowlManager::sendRequestChanllenge()
{
    DataPacketFactory::Send_ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_FIGHTCS();
}

void TreasureBowlManager::parseOpen(const CProto::ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC& reply)
{
    engine::log("TreasureBowlManager : %d %d %d", reply.alreadyCount, reply.totalCount, reply.stageId);
    // The subtraction uses 64 bits so that it can't overflow. With 5 fights used of 3, the result
    // of -2 is stored as 0.
    const int64_t left = int64_t(reply.totalCount) - reply.alreadyCount;
    setCounts(reply.alreadyCount, int(std::clamp<int64_t>(left, 0, INT_MAX)));
    m.stage = reply.stageId;
}
