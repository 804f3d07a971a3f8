#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/EquipManager.h"

// A piece of equipment: the player's own, with the ways to improve or change it, the table's, or another player's. The
// EquipManager opens it.
class EquipSceen : public Screen {
public:
    bool init() override;

private:
    void showPiece(const equip::equipinfo& info);
    void placeButtons();
    bool isStillOwned(); // else the popup closes

    void onStrengthenBtnClicked();
    void onLianqiBtnClicked();
    void leaveFor(unsigned viewId);

    TEquipDetailData m_piece;
};
