#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Resets a pet to level 1 and undoes its evolutions, for a price. In return, the player gets back everything that the
// evolutions cost, and some of the souls that the pet was fed with. The screen lists all this before the player pays.
class PetRebornView : public PetChangeView {
public:
    bool init() override;
    void onEnter() override;
    void refresh() override;
    void playSucAnimation() override;

private:
    void showPrice();
    void updateReturnTable();
    void setItemInfo(ZQIconNode& icon, const _stRebornItem& item) override;
    void onReborn();
    void sendRebornQuest();
    void onAnimationOver(float);
};
