/*
 * Loads the layouts of the list and its rows, and gives each row the id of the general at that
 * index in the chosen sort order.
 */
#include "GameUI/General/AssetsSelectList.h"

#include "ModelManager/generals/GeneralManager.h"

using namespace engine;

bool AssetsSelectListView::init()
{
    return loadScene("publish/Common/UI/liebiao_bg_common.ccbi");
}

bool GeneralListCell::init()
{
    return loadScene("publish/2zone/generalCellView.ccbi");
}

int SelectGeneralDelegate::numberOfCellsInTableView(TableView*)
{
    return GeneralManager::Instance()->getGeneralCount();
}

TableCell* SelectGeneralDelegate::tableCellAtIndex(TableView* table, int index)
{
    auto* generals = GeneralManager::Instance();
    // Reuses a cell that the table no longer needs, so the id must be set on old and new cells
    // alike.
    auto* cell = as<GeneralListCell>(table->dequeueCell());
    if (!cell)
        cell = make<GeneralListCell>();
    if (cell)
        cell->setGeneralId(m_sortType == kByLevel ? generals->getGeneralIdBySortIndex_level(index)
                                                  : generals->getGeneralIdBySortIndex_quality(index));
    return cell;
}
