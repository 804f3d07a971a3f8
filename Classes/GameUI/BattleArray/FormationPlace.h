#pragma once

#include "GameUI/BattleArray/Portrait.h"
#include "ModelManager/formation/BattleArrayManager.h"

// The fighting general or the assist in one column of the edited formation. The functions show this general on a
// screen, and carry out what the player changes there. The formation's pages and the assist's dialog use them.
struct FormationPlace {
    int column;
    FormationRole role;

    int generalId() const; // negative if there's none
    int wornGrid(int slot) const; // id of the bag slot that holds the equipped piece; negative if there's none
    bool couldWearBetter() const; // whether the formation's red dot is about better equipment for this general

    void showPortrait(ZQCCBNode& file, const PortraitMembers& members) const;
    void showExperience(ZQCCBNode& file, const PortraitMembers& members) const;
    // `holderFormat` has a "%d" for the number of the slot, which counts from 1.
    void showEquipment(ZQCCBNode& file, const char* holderFormat, bool locked = false) const;
    bool isBeingChanged() const; // whether the player last changed a general with this role

    void beginChange() const; // what the player picks next, in the bag or the list of generals, will be put here
    void pickGeneral() const;
    void openEquipment(int slot) const; // opens the piece's details, or the bag if the slot is empty
    void wearBest() const;
    void openLevelUp() const;
};
