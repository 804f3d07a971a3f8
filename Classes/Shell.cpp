// The screens that belong to no feature.

#include "FirstStartScene.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/common/ZQInfoPop.h"
#include "ViewIds.h"
#include "ViewRegistry.h"

void addShell()
{
    ViewRegistry::add(kFirstStartView, FirstStartScene::create);
    ViewRegistry::add(kSelectionView, CommonListView::create);
    ViewRegistry::add(167, ZQInfoPop::create);
}
