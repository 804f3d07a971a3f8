#pragma once

#include "GameUI/BattleArray/Portrait.h"
#include "ModelManager/formation/BattleArrayManager.h"

// The fighting general or the assist of one column of the edited formation: how a screen shows him, and what the player
// can do there. The formation's card and the assist's dialog have this in common.
struct FormationPlace {
    int column;
    FormationRole role;

    int generalId() const; // negative: none
    int wornGrid(int slot) const; // of the bag; negative: nothing
    bool couldWearBetter() const; // if so, the formation's red dot leads here

    void showPortrait(ZQCCBNode& file, const PortraitMembers& members) const;
    void showExperience(ZQCCBNode& file, const PortraitMembers& members) const;
    void showEquipment(ZQCCBNode& file, const char* holderFormat, bool locked = false) const; // holders count from 1
    bool isBeingChanged() const; // if so, what the player has just changed here shines

    void beginChange() const; // the bag and the generals list put here what the player picks
    void pickGeneral() const;
    void openEquipment(int slot) const; // its detail, or the bag for an empty slot
    void wearBest() const;
    void openLevelUp() const;
};
