#pragma once

#include "Extensions/ZQCCBNode.h"

// A place for one piece of equipment, one skill or one assisting general, 96 x 96: its picture or what belongs there,
// with a level, an element and a lock. The screen handles its taps.
//
//     SlotFrame::in(*scene(), "equip1").showEquipment(0, equipId, level);
class SlotFrame : public ZQCCBNode {
public:
    static SlotFrame& in(SceneFileNode& file, const std::string& holder); // the one that is there, or a new one

    // Each removes the lock and the new-mark. A negative id leaves the slot empty.
    SlotFrame& showEquipment(int slot, int equipId, int level); // slots count from 0; level 0 isn't shown
    SlotFrame& showWorn(int slot, int gridId); // a piece of the player's bag
    SlotFrame& showSkill(int skillId, int level);
    SlotFrame& showGeneral(int generalId, int level);

    void setLocked(bool locked) { setChildVisible("lock", locked); }
    void setNew(bool isNew); // it shines, since the player has just changed it

private:
    SlotFrame& showEmpty(const std::string& frame);
    SlotFrame& showFilled(const std::string& picture, int level, bool withLevel);
    void showSigns(int level, bool withLevel);
};
