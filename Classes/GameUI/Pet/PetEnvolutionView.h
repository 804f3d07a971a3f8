#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Evolves a pet to its next stage. It shows what the pet gains and what the evolution costs. The server checks whether
// the player can afford it.
class PetEnvolutionView : public PetChangeView {
public:
    bool init() override;
    void refresh() override;
    void playSucAnimation() override;

private:
    void showStep(const CProto::PetGrid& pet, const pet::petBase& info, const pet::petJinJieInfo& step);
    void setItemInfo(ZQIconNode& icon, const _stRebornItem& cost) override;
    void onEvolve();
    void removeAniEff(float);
};
