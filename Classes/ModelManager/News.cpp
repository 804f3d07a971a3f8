#include "ModelManager/News.h"

#include "engine/app/director.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/TitleManager.h"

void showNews()
{
    // While a new scene opens, the news waits. The scene opens its own popup first, and the news then goes on top.
    const bool isEntering = engine::Director::get().getNextScene();
    if (isEntering || ZQTipManager::Instance()->isWaiting() || isPlayerBusy())
        return;
    showNewLevelAndTitle();
    PveManager::Instance()->tellOpenedMap();
}

void showNewLevelAndTitle()
{
    auto* game = CGame::Instance();
    if (auto* growth = YuanManager::Instance(); growth->getNeedShowLevelUp() && !openView(kLevelUpView)) {
        growth->setNeedShowLevelUp(false);
        game->ShowPopup(kLevelUpView);
    }
    if (auto* titles = TitleManager::Instance(); titles->getNewGainedTitleNum() > 0) {
        titles->popNewGainedTitle();
        if (!GuideManager::Instance()->isGuideShow())
            game->ShowPopup(kNewTitleView);
    }
}
