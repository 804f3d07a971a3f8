#pragma once

#include "engine/base/object.h"
#include "ModelManager/SlotPicker.h"

// Souls that a pet can eat. This struct describes sources and slots. A source is what is left of one of the player's
// stacks of souls. A slot holds one soul from a source, or is empty.
struct _stPetUpSrc {
    int count = 0;
    int index = 0; // the index of the source
    int petId = 0; // the pet whose souls these are

    int key() const { return petId; }
};

// Implemented by the screen on which the player feeds a pet.
class PetFeedingListener : public engine::Delegate {
public:
    virtual void refreshSelect(bool animate) = 0; // called when the slots have changed
    virtual void setSuipianCellCntByIdx(const _stPetUpSrc& source, int index) = 0;
    virtual void updateDynInfo(bool animate) = 0; // shows the pet's new level and experience
    virtual void refreshCost(int cost, bool affordable) = 0;
    // When the server has fed the pet, these two are called in this order.
    virtual void updateSourceList() = 0;
    virtual void playMixSucAni() = 0;
};

// The souls that the player picks to feed to a pet. Only used while the screen for feeding is open. PetManager derives
// from this class.
class PetFeeding {
public:
    enum Redraw { kRedrawNothing = 0, kRedrawSlots = 1, kRedrawSource = 2, kRedrawBoth = 3 };

    // Turns each stack of souls into a source, the cheapest first. Souls that the player no longer has are removed from
    // the slots.
    void updateSuipianList();
    void clearUpgradeCache() { m_picker = {}; } // removes all sources and slots

    // The sources of souls, and the slots with the souls that the pet will eat. Null if the index is out of range.
    int getPetSoulSourceCnt() const { return int(m_picker.piles().size()); }
    const _stPetUpSrc* getPetUpSrcByIdx(int source) const;
    int getPetSoulSelectSize() const { return int(m_picker.slots().size()); }
    const _stPetUpSrc* getSelectPetUpSrcByIdx(int slot) const;

    void selectBySuipianIdx(int source, Redraw redraw); // fills free slots from this source until either runs out
    void unSelectBySuipanIdx(int slot, bool redraw);
    void onAutoSelectUpSrc(); // fills the free slots, starting with the first source
    void clearSelectSuipian() { m_picker.emptySlots(); } // call updateSuipianList afterwards, to refill the sources

    int getPetSoulSelectCnt() const { return m_picker.filled(); } // the number of filled slots
    int getSelectMatExp() const;
    bool isSelectHighLv() const; // whether a precious soul is in a slot; the screen then asks the player first

    void send_ZQCMD_CSC_PET_LEVELUP(int gridId) const; // sends the request to feed the souls in the slots to the pet
    void refreshUpScene(bool animate) const; // redraws the screen after feeding

private:
    void tellScreen(_stPetUpSrc source, Redraw redraw) const;

    SlotPicker<_stPetUpSrc> m_picker;
};
