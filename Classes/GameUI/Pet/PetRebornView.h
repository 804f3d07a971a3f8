#pragma once

#include "GameUI/Pet/PetChangeView.h"

// Resets a pet to its beginning, for a price. The server sends a preview of what the player gets back.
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
