#pragma once

#include "Framework/Screen.h"
#include "GameUI/shop/ZQShopUIData.h"

// How many? It sells the row of the store that was selected when it opened, whatever is selected later.
class ShopPopupScene : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void step(int by); // steps of ten land on tens
    void onConfirm();

    ZQShopUIData m_offer;
    int m_count = 1;
};
