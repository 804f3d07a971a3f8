// Registers the formation's screens.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/BattleArray/BattleArray_CmpDlg.h"
#include "GameUI/BattleArray/BattleArray_InfoView.h"
#include "GameUI/BattleArray/BattleArray_MapView.h"
#include "GameUI/BattleArray/BattleArray_YuanhuDlg.h"

// Ties the view ids of the formation to their classes, so that BattleArrayInfo_BigShowCell, for
// one, can open kAssistView by its id without including the dialog's header.
void addFormation()
{
    ViewRegistry::add<BattleArray_InfoView>(kFormationView);
    ViewRegistry::add<BattleArray_MapView>(kFormationMapView);
    ViewRegistry::add<BattleArray_YuanhuDlg>(kAssistView);
    ViewRegistry::add<BattleArray_CmpDlg>(kFormationCompareView);
}
