// Registers the screens of the bag, and those that improve equipment.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Bag/BagSceneList.h"
#include "GameUI/Bag/BatchUseResultDlg.h"
#include "GameUI/Bag/EquipCell.h"
#include "GameUI/Bag/ItemSoldScene.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/Workshop/EquipStrengthenScene.h"
#include "GameUI/Workshop/ForgingSceen.h"

// BagActions opens kStrengthenView and kRefineView by id, and BagSceneList opens kSellView, so the
// class added under an id here decides what they show.
void addBag()
{
    ViewRegistry::add<BagSceneList>(kBagView);
    ViewRegistry::add<ItemSoldScene>(kSellView);
    ViewRegistry::add<BatchUseResultDlg>(kBatchUseView);
    ViewRegistry::add<EquipStrengthenScene>(kStrengthenView);
    ViewRegistry::add<ForgingSceen>(kRefineView);
    // These rows are fixed to the equipment tab and get no formation seat, unlike those of
    // BagSceneList.
    CommonListView::addRows<EquipCell>(
        kListEquipment, [](EquipCell& cell, int row) { cell.show(kBagEquipment, row, BagListData::kFromSelection); });
}
