#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/EquipManager.h"

// The detail of a piece of equipment: one of the player's own, with buttons to improve or change it, a plain one from
// the table, or another player's. The EquipManager opens it.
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
