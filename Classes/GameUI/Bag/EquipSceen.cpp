/*
 * Shows one piece of equipment and lets its owner strengthen, refine or change it. init() copies
 * the piece, the purpose and the seat from the managers, which share these values with other
 * views. For an own piece, the id and the levels are then read from its bag slot; for other
 * pieces, they stay as the opener gave them. Before strengthening or refining, isStillOwned()
 * compares the slot with the copied id.
 */
#include "GameUI/Bag/EquipSceen.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Bag/BagActions.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/Marks.h"
#include "Model/equip.pb.h"
#include "Model/inventory.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/things/InventoryManager.h"

bool EquipSceen::init()
{
    if (!loadScene("publish/Common/UI/xiangqing_zhuangbei.ccbi"))
        return false;
    bind("closebtn", &Screen::close);
    m_piece = EquipManager::Instance()->getEquipDetailViewData();
    m_purpose = InventoryManager::Instance()->getBagListData();
    m_seat = BattleArrayManager::Instance()->getChangedSeat();
    if (m_piece.mode == TEquipDetailData::kOwn) {
        auto* own = InventoryManager::Instance()->getEquipDynamicDataByGridId(m_piece.gridId);
        // The slot is already empty. The popup still opens, and as "closebtn" is bound by now, the
        // player can close it.
        if (!own)
            return true;
        // isStillOwned() later compares the slot's content with this id, so it has to be the id
        // that the slot held when the popup opened.
        m_piece.equipId = int(own->itemid());
        m_piece.solidLevel = int(own->equipsolidlevel());
        m_piece.gradeLevel = int(own->equipgradelevel());
        placeButtons();
    } else {
        setButtonRow(*scene(), false);
    }
    if (auto* info = EquipManager::Instance()->getEquipInfo(m_piece.equipId))
        showPiece(*info);
    return true;
}

void EquipSceen::showPiece(const equip::equipinfo& info)
{
    auto& card = *scene();
    card.setSprite("equipimg", EquipManager::Instance()->getSmallIconFullPath(m_piece.equipId));
    card.setLableBMFont("equipname", info.name());
    card.fitChildWidth("equipname", 300);
    showRating(card, "rating", int(info.quality2()));
    showRichText(card, "descNode", info.desc());

    card.setLableTTF("typenum", EquipValue(info, m_piece.solidLevel, m_piece.gradeLevel).line());
    // A level of 0 hides its background, so a piece that was never strengthened or refined shows
    // no empty mark.
    card.setChildVisible("strelevelbg", m_piece.solidLevel > 0);
    card.setLableTTF("equiplevel", levelText(m_piece.solidLevel));
    card.setChildVisible("duanbg", m_piece.gradeLevel > 0);
    card.setLableTTF("duannum", gradeText(m_piece.gradeLevel));
}

void EquipSceen::placeButtons()
{
    auto* features = ButtonManager::Instance();
    placeButton("strengthen", kShortButton, kTextStrengthen, &EquipSceen::onStrengthenBtnClicked, ButtonLook::Gold);
    placeButton("lianqi", kShortButton, kTextRefine, &EquipSceen::onLianqiBtnClicked);
    placeButton("change", kShortButton, kTextChange, &EquipSceen::onChange);
    scene()->setChildVisible("strengthen", !features->isNeedHidden(kStrengtheningFeature));
    scene()->setChildVisible("lianqi", !features->isNeedHidden(kRefiningFeature));
    scene()->setChildVisible("change", m_purpose.mode == BagListData::kPickEquipment);
    // The three visibilities must be set before this call, which places the buttons according to
    // which of them are visible.
    centreVisible(*scene(), { "strengthen", "lianqi", "change" }, 176);
}

// Closes the popup and returns false if the server has emptied the piece's slot in the bag, or put another piece into
// it.
bool EquipSceen::isStillOwned()
{
    auto* own = InventoryManager::Instance()->getEquipDynamicDataByGridId(m_piece.gridId);
    if (own && int(own->itemid()) == m_piece.equipId)
        return true;
    close();
    return false;
}

void EquipSceen::onStrengthenBtnClicked()
{
    if (isStillOwned())
        BagActions::strengthen(m_piece.gridId, viewID());
}

void EquipSceen::onLianqiBtnClicked()
{
    if (isStillOwned())
        BagActions::refine(m_piece.gridId, viewID());
}

void EquipSceen::onChange()
{
    // Both values go back to the managers before the bag opens, as they tell it for which place
    // the player is choosing. Another view may have overwritten them since init().
    InventoryManager::Instance()->setBagListData(m_purpose);
    BattleArrayManager::Instance()->setChangedSeat(m_seat);
    close();
    CGame::Instance()->ShowPopup(kBagView);
}
