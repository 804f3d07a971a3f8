// Registers the popups that open when an icon is tapped, and the lists in which the player picks something.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Bag/EquipSceen.h"
#include "GameUI/Bag/ItemSceen.h"
#include "GameUI/Bag/SkillSceen.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/common/GeneralCell.h"
#include "GameUI/common/InventoryListView.h"
#include "GameUI/General/GeneralDetail.h"
#include "GameUI/Pet/PetInfoDlg.h"

// Ties each view id to the class that shows it, so other code can open a view by its id alone.
void addDetails()
{
    ViewRegistry::add<ItemSceen>(kItemView);
    ViewRegistry::add<EquipSceen>(kEquipmentView);
    ViewRegistry::add<SkillSceen>(kSkillDetailView);
    ViewRegistry::add<GeneralDetail>(kGeneralView);
    ViewRegistry::add<PetInfoDlg>(kPetDetailView);
    ViewRegistry::add<InventoryListView>(kThingChoiceView);
    // This list has no view class of its own: CommonListView supplies the view, and the callbacks
    // fill and reset its rows. ListManager decides which general belongs to a row, so its list
    // must be ready before the view opens.
    CommonListView::addRows<GeneralCell>(
        kListGenerals,
        [](GeneralCell& cell, int row) {
            cell.setGeneralInfo(ListManager::Instance()->getGeneralIdForCommonList(row), kDetailFromSelection);
        },
        &GeneralCell::unHighlight);
}
