#pragma once

#include "engine/base/object.h"
#include "ModelManager/SlotPicker.h"

// Souls as food. A source is what's left of one of the player's stacks; a slot holds one soul of a source, or none.
struct _stPetUpSrc {
    int count = 0;
    int index = 0; // the source's index
    int petId = 0; // the pet whose souls these are

    int key() const { return petId; }
};

// The screen on which a pet is fed.
class PetFeedingListener : public engine::Delegate {
public:
    virtual void refreshSelect(bool animate) = 0; // the slots have changed
    virtual void setSuipianCellCntByIdx(const _stPetUpSrc& source, int index) = 0;
    virtual void updateDynInfo(bool animate) = 0; // level and experience
    virtual void refreshCost(int cost, bool affordable) = 0;
    // The server has fed the pet. These are called in this order.
    virtual void updateSourceList() = 0;
    virtual void playMixSucAni() = 0;
};

// The souls that the player picks to feed to a pet, while that screen is open. A base of PetManager.
class PetFeeding {
public: // nothing in the game uses getPetSoulSelectSize
    enum Redraw { kRedrawNothing = 0, kRedrawSlots = 1, kRedrawSource = 2, kRedrawBoth = 3 };

    void updateSuipianList(); // every stack becomes a source, the cheapest first; souls that are gone leave their slots
    void clearUpgradeCache() { m_picker = {}; } // leaves neither sources nor slots

    // Null: there's no such source or slot.
    int getPetSoulSourceCnt() const { return int(m_picker.piles().size()); }
    const _stPetUpSrc* getPetUpSrcByIdx(int source) const;
    int getPetSoulSelectSize() const { return int(m_picker.slots().size()); }
    const _stPetUpSrc* getSelectPetUpSrcByIdx(int slot) const;

    void selectBySuipianIdx(int source, Redraw redraw); // fills as many free slots as it can
    void unSelectBySuipanIdx(int slot, bool redraw);
    void onAutoSelectUpSrc(); // fills the free slots, from the first source on
    void clearSelectSuipian() { m_picker.emptySlots(); } // the sources don't get their souls back

    int getPetSoulSelectCnt() const { return m_picker.filled(); } // filled slots
    int getSelectMatExp() const;
    bool isSelectHighLv() const; // a precious soul is among them: ask first

    void send_ZQCMD_CSC_PET_LEVELUP(int gridId) const; // feeds what's in the slots
    void refreshUpScene(bool animate) const; // after feeding

private:
    void tellScreen(_stPetUpSrc source, Redraw redraw) const;

    SlotPicker<_stPetUpSrc> m_picker;
};
