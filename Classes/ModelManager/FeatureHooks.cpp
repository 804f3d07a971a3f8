/*
 * Holds the one shared set of hooks and derives from scene, popups and hooks whether the player is
 * busy.
 */
#include "ModelManager/FeatureHooks.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

#include <algorithm>

FeatureHooks& featureHooks()
{
    static FeatureHooks all;
    return all;
}

bool isPlayerBusy()
{
    auto* game = CGame::Instance();
    constexpr int kScenes[] { kLoginScene, kMiniGameScene, kBattleScene };
    constexpr unsigned kPopups[] { kStoryView, kRareCardView, kCardDrawResultView, kTenCardsResultView,
        kCardDrawDetailView };
    // The hooks are asked last, and one that isn't set returns false, so it doesn't make the
    // player busy.
    return std::ranges::count(kScenes, game->CurSceneID()) || std::ranges::any_of(kPopups, openView)
        || featureHooks().inBattle() || featureHooks().skipsFloors();
}
