#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Resets a pet to level 1 and undoes its evolutions, for a price. The player gets back a part of the food and the cost
// of the evolutions. The screen shows beforehand what that will be.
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
