// The campaign's screens: chapters, maps and stages.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/pve/AwardTipScene.h"
#include "GameUI/pve/BattleDetailDlgScene.h"
#include "GameUI/pve/BoxScene.h"
#include "GameUI/pve/NewMapOpenDlg.h"
#include "GameUI/pve/PVEListScene.h"
#include "GameUI/pve/PVEMapScene.h"
#include "ModelManager/FeatureAnswers.h"

void addCampaign()
{
    ViewRegistry::add<PVEListScene>(kChapterView);
    ViewRegistry::add<PVEMapScene>(kCampaignMapView);
    ViewRegistry::add<BattleDetailDlgScene>(kStageView);
    ViewRegistry::add<AwardTipScene>(kAwardTipView);
    ViewRegistry::add<BoxScene>(kStageBoxView);
    ViewRegistry::add<NewMapOpenDlg>(kNewMapView);
    answers().challengeWaitChanged = [] { refreshView(kStageView); };
}
