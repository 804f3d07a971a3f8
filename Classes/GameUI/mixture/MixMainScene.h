/*
 * Connects two interfaces: SlotPickerView asks for the piles and slots and reports taps, and
 * ComposeView lets the model request redraws and the animation. Neither the fragments nor the
 * choice is stored here.
 */
#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/common/SlotPickerView.h"
#include "ModelManager/things/MixManager.h"

// Composing turns five fragments of the same quality into a piece of equipment, which the server chooses.
class MixMainScene : public SlotPickerView, public ComposeView {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;

    void refreshSelect(bool all) override;
    void refreshCost(int cost, bool affordable) override;
    void refreshSuipianList() override { showPiles(); }
    // Redraws a single pile. The source argument is ignored, because `pileAt` reads the count from
    // the manager.
    void setSuipianCellCntByIdx(const _stEquipSource&, int index) override { showPile(index); }
    void playMixSucAni() override;

private:
    void onClickSort(int tab);

    int pileCount() const override;
    std::optional<Pieces> pileAt(int index) const override;
    std::optional<Pieces> slotAt(int index) const override;
    void onClickSuipian(int pile) override;
    void onClickChoose(int slot) override;
    void onClickAuto() override;
    void onClickMix() override;
    void onMixBurst() override;
    // Catches up on the refreshes that were skipped during the animation.
    void onMixSucAniOver() override { refresh(); }

    TabStrip m_qualities;
};
