#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/PagRequest.h"

// Sells gold for real money. A tap requests an order id from the game's web service. With that id, the host application
// opens its billing page. The server adds the gold. The host says when the game should request the new amount.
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
    bool m_billing = false; // the host's billing page is opening, but doesn't cover this screen yet
};
