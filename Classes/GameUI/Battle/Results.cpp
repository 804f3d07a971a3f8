// Registers the screens that open after a battle.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Battle/BattleAwardItemPop.h"
#include "GameUI/Battle/BattlePveRank.h"
#include "GameUI/Battle/BattleResultDetailDlg.h"
#include "GameUI/Battle/FailDlg.h"
#include "GameUI/Battle/SweepResultDlg.h"
#include "GameUI/Battle/ZQJieSuanLayer.h"

// Ties the view ids of the screens after a battle to their classes, so that ZQJieSuanLayer, for
// one, can open the defeat popup by kDefeatView without knowing FailDlg.
void addResults()
{
    ViewRegistry::add<ZQJieSuanLayer>(kSettlementView);
    ViewRegistry::add<BattleResultDetailDlg>(kBattleResultView);
    ViewRegistry::add<FailDlg>(kDefeatView);
    ViewRegistry::add<SweepResultDlg>(kSweepResultView);
    ViewRegistry::add<BattlePveRank>(kStageRankingView);
    ViewRegistry::add<BattleAwardItemPop>(kBattleAwardItemView);
}
