#pragma once

#include "GameUI/BattleArray/Portrait.h"
#include "ModelManager/formation/BattleArrayManager.h"

// The fighting general or the assist in one column of the edited formation. The functions show this general on a
// screen, and carry out the player's changes. They're used by the formation's pages and by the assist's dialog.
struct FormationPlace : FormationSeat {
    int generalId() const; // negative if there's none
    int wornGrid(int slot) const; // id of the bag slot that holds the equipped piece; negative if there's none
    bool couldWearBetter() const; // whether the game now suggests other equipment for this general

    void showPortrait(ZQCCBNode& file, const PortraitMembers& members) const;
    void showExperience(ZQCCBNode& file, const PortraitMembers& members) const;
    // `holderFormat` has a "%d" for the number of the slot, which counts from 1.
    void showEquipment(ZQCCBNode& file, const char* holderFormat, bool locked = false) const;
    bool isBeingChanged() const; // whether this is the place that the player changed last

    void beginChange() const; // the general or the equipment that the player picks next will be put here
    void pickGeneral() const;
    void openEquipment(int slot) const; // opens the piece's details, or the bag if the slot is empty
    void wearBest() const;
    void openLevelUp() const;
};
