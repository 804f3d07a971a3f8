#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/common/CCBCommonView.h"
#include "GameUI/shop/ShopCell.h"
#include "ModelManager/trade/ShopManager.h"

// The store: a tab on which generals are drawn, one with goods, and one with gift packs. It checks no price and no
// countdown: the server decides on every request.
class DrawCardView : public CCBCommonView, public ShopDelegate {
public:
    enum Tab { kDrawTab, kShopTab, kGiftTab };

    bool init() override;
    void refresh() override; // the player's riches, and the countdowns
    void onEnter() override;
    void onExit() override;
    void onForGround() override;

    void onBuyResult(int result) override;

private:
    void openRememberedTab();
    void onTab(int tab);
    void showOffers(const char* list, const std::vector<ZQShopUIData>& offers);
    void reloadOffers(); // of the tab that is open
    void updateTime(float = 0);
    void onShopBtn(int storeId, int tab);
    void offerRecharge(const std::string& reason);

    TabStrip m_tabs;
    std::vector<ZQShopUIData> m_goods, m_gifts;
};
