#pragma once

#include "Framework/Screen.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/PagRequest.h"

// Gold for real money. A tap asks the game's web service for an order's id, and with that the host opens its billing
// page. The server credits the gold; the host says when to request it.
class CoinPurchaseScene : public Screen, public PurchaseDelegate, public MHttpResponse {
public:
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;

    void onPurchaseResult() override;
    void HandleHttpData(const std::string& data, const std::string& tag) override;
    void HandleHttpError(int, const std::string&) override { } // the player can tap again

private:
    void order(const ZQPurchaseData& product);
    void onBillingPageUp(float) { m_billing = false; }

    std::vector<ZQPurchaseData> m_products;
    ZQPurchaseData m_ordered; // one at a time; the list may change before its id comes
    bool m_billing = false; // the host's page is on its way up, and doesn't cover this one yet
};
