#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Evolves a pet to its next stage: shows what the pet gains and what that costs. The server decides whether the player
// can afford it.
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
