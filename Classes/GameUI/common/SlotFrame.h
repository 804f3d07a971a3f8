#pragma once

#include "Extensions/ZQCCBNode.h"

// A slot for a piece of equipment, a skill or an assist, 96 x 96 points. It shows the picture with its level, element
// and lock. An empty slot shows what belongs there. The screen handles taps.
//
//     SlotFrame::in(*scene(), "equip1").showEquipment(0, equipId, level);
class SlotFrame : public ZQCCBNode {
public:
    // Returns the holder's slot, and creates it if needed.
    static SlotFrame& in(SceneFileNode& file, const std::string& holder);

    // These functions also undo setLocked and setNew. A negative id empties the slot.
    SlotFrame& showEquipment(int slot, int equipId, int level); // slots count from 0; level 0 is hidden
    SlotFrame& showWorn(int slot, int gridId); // shows the equipment that is in place `gridId` of the player's bag
    SlotFrame& showSkill(int skillId, int level);
    SlotFrame& showGeneral(int generalId, int level);

    void setLocked(bool locked) { setChildVisible("lock", locked); }
    void setNew(bool isNew); // highlights the slot, because the player has just changed it

private:
    SlotFrame& showEmpty(const std::string& frame);
    SlotFrame& showFilled(const std::string& picture, int level, bool withLevel);
    void showSigns(int level, bool withLevel);
};
