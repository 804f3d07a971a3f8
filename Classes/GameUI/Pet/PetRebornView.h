#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Resets a pet, for a price. The server previews what the player would get back.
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
