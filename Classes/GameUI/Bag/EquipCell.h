#pragma once

#include "Framework/SceneOwner.h"
#include "ModelManager/things/InventoryManager.h"

// A row of the bag, and of the list from which equipment is picked: a piece, a stack of items or a skill, with up to
// two actions. The mode of the BagListData says which. Its buttons act on the thing that was shown, not on the row's
// number.
class EquipCell : public SceneCell {
public:
    bool init() override;

    // `row` is an index into the manager's sorted list. If the thing is gone, the cell shows nothing.
    void show(BAGITEMTYPE kind, int row);

private:
    struct Offer {
        DisplayText caption = ""; // none: no button
        Handler::OnPress action = {};
        ButtonLook look = ButtonLook::Jade;
    };

    bool setEquipInfo(int row);
    bool setItemInfo(int row);
    bool setSkillInfo(int row);
    void arrangeFor(BAGITEMTYPE kind);
    void offer(const Offer& first, const Offer& second);
};
