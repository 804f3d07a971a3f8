#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/formation/FormationSeat.h"
#include "ModelManager/things/InventoryManager.h"

// A row of the bag, or of the list from which the player picks equipment. It shows a piece of equipment, a stack of
// items or a skill, with up to two buttons. The list's BagListData::Mode decides which buttons. They act on the thing
// that the row was filled with, even if the list has changed since.
class EquipCell : public SceneCell {
public:
    bool init() override;

    // Fills the cell with the thing in this row of the sorted bag. If the row no longer exists, the cell is empty.
    // `seat` is the place in the formation for which the player picks something.
    void show(BAGITEMTYPE kind, int row, int mode, FormationSeat seat = {});

private:
    struct Offer {
        DisplayText caption = ""; // no button if empty
        Handler::OnPress action = {};
        ButtonLook look = ButtonLook::Jade;
        bool enabled = true;
    };

    bool setEquipInfo(int row, int mode, FormationSeat seat);
    bool setItemInfo(int row);
    bool setSkillInfo(int row, int mode, FormationSeat seat);
    void arrangeFor(BAGITEMTYPE kind);
    void offer(const Offer& first, const Offer& second);
};
