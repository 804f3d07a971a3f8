// Registers the campaign's screens: chapters, maps and stages.

#include "Base/TextIds.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/pve/AwardTipScene.h"
#include "GameUI/pve/BattleDetailDlgScene.h"
#include "GameUI/pve/BoxScene.h"
#include "GameUI/pve/NewMapOpenDlg.h"
#include "GameUI/pve/PVEListScene.h"
#include "GameUI/pve/PVEMapScene.h"
#include "ModelManager/campaign/PveManager.h"

// Opens the stage that a link names. If the player hasn't won it yet, offers to open the list of chapters instead.
static void openLinkedStage(int chapter, int map, int stage)
{
    auto* game = CGame::Instance();
    auto* campaign = PveManager::Instance();
    if (!campaign->getStageFinished(chapter, map, stage)) {
        // Runs only if the player agrees. It captures nothing, so it can safely be called after
        // this function has returned.
        auto setOut = [] { CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kChapterView); };
        return ZQTipManager::Instance()->ShowDialog(
            { .text = kTextStageNotWon, .left = { kTextLetsGo, setOut }, .right = { kTextCancel } });
    }
    // Elite maps have their own range of indexes, so the map's index is enough to tell the mode. A
    // link can therefore lead from one mode into the other.
    campaign->checkAndSetElitFlag(map);
    campaign->setCurrentLocation(chapter, map, stage);
    // If the map screen is already open, it is told about the new location and the stage opens on
    // top of it, without a change of view.
    if (withView<PveMapListener>(kCampaignMapView, [](auto& view) { view.notifySyncData(); })) {
        game->ClosePopups();
        game->ShowPopup(kStageView);
    } else {
        // The map screen isn't there yet, so the request is left with the manager before the view
        // changes. That way it is in place when the screen opens.
        campaign->requestPveChallengeNext();
        game->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
    }
}

void addCampaign()
{
    ViewRegistry::add<PVEListScene>(kChapterView);
    ViewRegistry::add<PVEMapScene>(kCampaignMapView);
    ViewRegistry::add<BattleDetailDlgScene>(kStageView);
    ViewRegistry::add<AwardTipScene>(kPrizeView);
    ViewRegistry::add<BoxScene>(kStageBoxView);
    ViewRegistry::add<NewMapOpenDlg>(kNewMapView);
    ZQTextLink::add("1:3", openLinkedStage);
}
