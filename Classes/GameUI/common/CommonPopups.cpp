/*
 * Ties two popup classes to the ids under which the ViewRegistry knows them.
 */
#include "Battle/GainGeneralPopup.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/VipBuyTipDlg.h"

void addCommonPopups()
{
    ViewRegistry::add<GainGeneralPopup>(kGainGeneralView);
    ViewRegistry::add<VipBuyTipDlg>(kVipDialogView);
}
