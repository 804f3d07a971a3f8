#pragma once

#include "Framework/Screen.h"
#include "ModelManager/formation/FormationSeat.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"

// The details of a piece of equipment, opened by the EquipManager. If the player owns the piece, there are buttons to
// improve or change it. The popup can also show another player's piece, or one that nobody owns.
class EquipSceen : public Screen {
public:
    bool init() override;

private:
    void showPiece(const equip::equipinfo& info);
    void placeButtons();
    bool isStillOwned(); // closes the popup if the player no longer owns the piece

    void onStrengthenBtnClicked();
    void onLianqiBtnClicked();
    void onChange();

    TEquipDetailData m_piece;
    // If the popup has opened from the formation, these say for which slot of which general "Change" opens the bag.
    BagListData m_purpose;
    FormationSeat m_seat;
};
