#pragma once

#include "Framework/Screen.h"

// Asks how many to buy. It sells the row of the store that was selected when it opened, whatever is selected later.
class ShopPopupScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void updatePrice(float) { refresh(); } // a reduced price may end
    void step(int by); // steps of ten land on tens
    void onConfirm();

    int m_storeId = 0; // 0: there is no such row
    int m_count = 1;
};
