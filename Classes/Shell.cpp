// The screens that belong to no feature.

#include "GameUI/common/CommonListView.h"
#include "GameUI/common/ZQInfoPop.h"
#include "ViewIds.h"
#include "ViewRegistry.h"

void addShell()
{
    ViewRegistry::add(kSelectionView, CommonListView::create);
    ViewRegistry::add(167, ZQInfoPop::create);
}
