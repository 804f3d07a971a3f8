#pragma once

#include "Framework/Screen.h"

// Asks how many of an item the player wants to buy. The item is the one that was selected when this popup opened. If
// the selection changes later, the popup still sells the same item.
class ShopPopupScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void updatePrice(float) { refresh(); } // because a discount may end
    void step(int by); // with steps of ten, the count becomes a multiple of ten
    void onConfirm();

    int m_storeId = 0; // id of the offer; 0 if the store doesn't have the selected item
    int m_count = 1;
};
