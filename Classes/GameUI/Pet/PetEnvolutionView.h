#pragma once

#include "GameUI/Pet/PetChangeView.h"

// A pet's next stage: what it gains and what that takes. Whether the player can afford it, the server decides.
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
