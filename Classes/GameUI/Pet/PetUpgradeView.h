#pragma once

#include "GameUI/common/SlotPickerView.h"
#include "ModelManager/pets/PetFeeding.h"

// Feeds souls to a pet, with a preview of the result. The PetManager's parameters say which pet it is.
class PetUpgradeView : public SlotPickerView, public PetFeedingListener {
public:
    bool init() override;
    void refresh() override;
    void onExit() override;

    void refreshSelect(bool animate) override;
    void setSuipianCellCntByIdx(const _stPetUpSrc&, int index) override { showPile(index); }
    void updateDynInfo(bool animate) override;
    void refreshCost(int cost, bool affordable) override;
    void updateSourceList() override;
    void playMixSucAni() override;

private:
    void updateExpYuce();
    void updateYuceProgressVisible(float);
    void doMix();

    int pileCount() const override;
    std::optional<Pieces> pileAt(int index) const override;
    std::optional<Pieces> slotAt(int index) const override;
    void onClickSuipian(int pile) override;
    void onClickChoose(int slot) override;
    void onClickAuto() override;
    void onClickMix() override;
    void onMixSucAniOver() override;

    int m_petId = 0;
    int m_shownLevel = 0, m_shownPercent = 0; // what the experience bar shows now
};
