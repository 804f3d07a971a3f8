// Battles are played back from the server's record.

#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "Battle/WaysBack.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "ModelManager/FeatureAnswers.h"
#include "network/commands/Replies.h"
#include "network/protocol/BattleRecordMessages.h"

void addBattle()
{
    ViewRegistry::add<BattleScene>(kBattleView);
    onReply(&BattleMovie::ParseBattleDataPacket);
    answers().inBattle = [] { return BattleMovie::Instance()->isInBattle(); };
    addWaysBack();
}
