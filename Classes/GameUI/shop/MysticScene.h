#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/PagedIcons.h"
#include "ModelManager/trade/ShopManager.h"

#include <utility>
#include <vector>

// The mystic merchant's shop, which is also a panel of the activities hub. It shows the server's current stock, with
// four offers on each page and the newest offers first.
class MysticScene : public Screen, public MysticShopDelegate {
public:
    static MysticScene* create() { return engine::make<MysticScene>(); }
    ~MysticScene() override;
    bool init() override;
    void refresh() override;
    void onEnter() override;
    void onExit() override;

    void onMysticRefresh() override;
    void onMysticBuyResult(int result) override;

private:
    engine::Node* createOffer(int index);
    void showRiches();
    void onRestock();

    PagedIcons m_offers;
    std::vector<std::pair<unsigned, unsigned>> m_stock; // the ids of the offers
    ZQCCBNode* m_restockButton = nullptr; // a descendant of this node
    bool m_restockRequested = false; // the player has requested new stock; when it arrives, the first page is shown
};
