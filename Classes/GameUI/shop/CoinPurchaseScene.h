#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/PagRequest.h"

// Sells gold for real money. A tap on a product requests an order id from the game's web service, and then opens the
// host application's billing page. After the payment, the server adds the gold, and the host application tells the game
// to request the player's new amount of gold.
class CoinPurchaseScene : public Screen, public PurchaseDelegate, public MHttpResponse {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;

    void onPurchaseResult() override;
    void HandleHttpData(const std::string& data, const std::string& tag) override;
    void HandleHttpError(int, const std::string&) override { } // does nothing, because the player can tap again

private:
    void order(const ZQPurchaseData& product);
    void onBillingPageUp(float) { m_billing = false; }

    std::vector<ZQPurchaseData> m_products;
    // A copy, because the list may change before the order id arrives. There's only one order at a time.
    ZQPurchaseData m_ordered;
    bool m_billing = false; // true for a second after each order, while the billing page opens
};
