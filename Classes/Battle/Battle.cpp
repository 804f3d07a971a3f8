// Registers the battle scene, and the handler for the server's battle records.

#include "Battle/BattleExits.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "ModelManager/FeatureHooks.h"
#include "network/commands/Replies.h"
#include "network/protocol/BattleRecordMessages.h"

void addBattle()
{
    ViewRegistry::add<BattleScene>(kBattleView);
    onReply(&BattleMovie::ParseBattleDataPacket);
    featureHooks().inBattle = [] { return BattleMovie::Instance()->isInBattle(); };
    addBattleExits();
}
