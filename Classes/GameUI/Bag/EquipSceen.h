#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/EquipManager.h"

// The details of a piece of equipment. If the player owns the piece, there are buttons to improve or change it. The
// popup also shows other players' pieces, and pieces that nobody owns, as the table describes them. The EquipManager
// opens this popup.
class EquipSceen : public Screen {
public:
    bool init() override;

private:
    void showPiece(const equip::equipinfo& info);
    void placeButtons();
    bool isStillOwned(); // if false, this has also closed the popup

    void onStrengthenBtnClicked();
    void onLianqiBtnClicked();
    void leaveFor(unsigned viewId);

    TEquipDetailData m_piece;
};
