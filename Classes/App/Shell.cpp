// Registers the screens that belong to no feature.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/common/ZQInfoPop.h"
#include "Update/FirstStartScene.h"

void addShell()
{
    ViewRegistry::add<FirstStartScene>(kFirstStartView);
    ViewRegistry::add(kSelectionView, CommonListView::create);
    ViewRegistry::add<ZQInfoPop>(kInfoView);
}
