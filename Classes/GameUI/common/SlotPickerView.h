#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/ContentKinds.h"

#include <optional>

class IconCell;

// A screen on which the player moves pieces from piles into five slots, to use them up together. A manager's SlotPicker
// stores which pieces are in the slots. The scene file needs the styles "picker.slot" and "picker.piles", the buttons
// "auto" and "mix", a node "result", and a timeline "hecheng" in which the slots' icons fly to "result".
class SlotPickerView : public Screen {
protected:
    struct Pieces {
        int id, count;
    };

    bool loadPicker(const std::string& path, _eIconTypeIndex kind);
    void showSlots();
    void showPile(int index);
    void showPiles() { reloadList("tablesource"); }
    void playMix(); // takes one and a half seconds
    bool isMixing() const { return m_mixing; }

    virtual int pileCount() const = 0;
    virtual std::optional<Pieces> pileAt(int index) const = 0;
    virtual std::optional<Pieces> slotAt(int index) const = 0;

    virtual void onClickSuipian(int pile) = 0;
    virtual void onClickChoose(int slot) = 0;
    virtual void onClickAuto() = 0;
    virtual void onClickMix() = 0;
    virtual void onMixBurst() { }
    virtual void onMixSucAniOver() = 0;

private:
    void fillPile(IconCell& cell, int index);
    void showArrows();
    void flash(const char* file, float seconds);

    _eIconTypeIndex m_kind = kIconNothing;
    bool m_mixing = false;
};
