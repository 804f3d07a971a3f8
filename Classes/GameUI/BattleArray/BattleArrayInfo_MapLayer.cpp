/*
 * Keeps a row of portraits in step with the card pages of the owning screen and with the saved
 * formation. The touch handlers end up in updateHeadSelState, which stores the selected position
 * both here and in the owner. A press also turns the page, and a swap is sent to the server at
 * once.
 */
#include "GameUI/BattleArray/BattleArrayInfo_MapLayer.h"

#include "GameUI/BattleArray/BattleArray_InfoView.h"
#include "GameUI/BattleArray/FormationPlace.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralRequests.h"

using namespace engine;

bool BattleArrayInfo_MapLayer::init(int mapId, BattleArray_InfoView* owner)
{
    if (!PortraitBoard::init(mapId, kFormationHeads))
        return false;
    m_owner = owner;
    auto staySelected = [this](int position) { updateHeadSelState(position); };
    on = { .pressed = [this](int position) { onPressed(position); },
        .tapped = staySelected,
        .swapped = [this](int, int to) { onSwapped(to); },
        .putBack = staySelected };
    initHeadData();
    return true;
}

void BattleArrayInfo_MapLayer::initHeadData()
{
    const auto generals = BattleArrayManager::Instance()->getBattleGeneralIndex(false);
    showHeads(generals, kFramed);
    // Runs only while nothing is selected, so a reload after a server reply keeps the player's
    // selection. The array is indexed by column and the heads by position, hence columnAt. If
    // every column holds -1, nothing gets selected.
    for (int position = 0; position < getMapType() && m_selected == kNowhere; ++position)
        if (generals[size_t(columnAt(position, getMapType()))] != -1)
            m_selected = position;
    updateHeadSelState(m_selected);
}

void BattleArrayInfo_MapLayer::updateHeadSelState(int selected)
{
    m_selected = selected;
    m_owner->setSelColumIndex(selected);
    lightHead(selected);
    auto* formation = BattleArrayManager::Instance();
    const int dottedColumn = formation->bBattleArrayEquipGuid() ? formation->battleArrayEquipGuid_ColumIndex() : -1;
    for (int position = 0; position < getMapType(); ++position) {
        auto* head = getHead(position);
        if (!head)
            continue;
        head->setScale(position == selected ? kFormationHeads.heldScale : kFormationHeads.restScale);
        // The selected head goes without the dot even if its column is the one to mark.
        if (position != selected && columnAt(position, getMapType()) == dottedColumn)
            fileInPlaceholder(*head, "head_cornernotice", "publish/Common/UI/radtip.ccbi");
        else
            fillPlaceholder<Node>(*head, "head_cornernotice", nullptr);
    }
}

void BattleArrayInfo_MapLayer::onPressed(int position)
{
    if (position == kNowhere)
        return;
    updateHeadSelState(position);
    // The owner already has this position from updateHeadSelState, so the page jump below doesn't
    // count as another change of selection.
    FormationPlace { { columnAt(position, getMapType()), kFightingGeneral } }.beginChange();
    m_owner->jumpToPageViewCell(position);
}

void BattleArrayInfo_MapLayer::onSwapped(int to)
{
    auto* formation = BattleArrayManager::Instance();
    formation->setChangeGeneralListType(-1); // so that the swapped equipment isn't marked as new
    updateHeadSelState(to);
    // A swap changes two columns, so the owner refills its pages instead of only the visible one.
    m_owner->updatePageViewData(to);
    DataPacketFactory::SendUpdateMyBattleArray(formation->getNewBattleMapId());
}
