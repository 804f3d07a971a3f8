/*
 * Holds the one shared set of answers, and combines scene, story view and two answers into the
 * busy check.
 */
#include "ModelManager/FeatureAnswers.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

FeatureAnswers& answers()
{
    static FeatureAnswers all;
    return all;
}

bool isPlayerBusy()
{
    auto* game = CGame::Instance();
    return game->CurSceneID() == kBattleScene || game->CurSceneID() == kLoginScene || openView(kStoryView)
        || answers().inBattle() || answers().skipsFloors();
}
