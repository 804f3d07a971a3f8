#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/common/CCBCommonView.h"
#include "GameUI/shop/ShopCell.h"
#include "ModelManager/trade/ShopManager.h"

// The store. It has a tab for drawing generals, one for goods, and one for gift packs. It checks neither prices nor
// countdowns, because the server checks every request.
class DrawCardView : public CCBCommonView, public ShopDelegate {
public:
    enum Tab { kDrawTab, kShopTab, kGiftTab };

    bool init() override;
    void refresh() override; // updates the player's money and the countdowns
    void onEnter() override;
    void onExit() override;
    void onForGround() override;

    void onBuyResult(int result) override;

private:
    void openRememberedTab();
    void onTab(int tab);
    void showOffers(const char* list, const std::vector<ZQShopUIData>& offers);
    void reloadOffers(); // reloads only the open tab
    void updateTime(float = 0);
    void onShopBtn(int storeId, int tab);
    void offerRecharge(const std::string& reason);

    TabStrip m_tabs;
    std::vector<ZQShopUIData> m_goods, m_gifts;
};
