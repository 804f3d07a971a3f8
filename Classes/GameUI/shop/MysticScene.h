#pragma once

#include "Framework/Screen.h"
#include "GameUI/common/PagedIcons.h"
#include "ModelManager/trade/ShopManager.h"

// The mystic merchant: what the server has put into his stock, four offers a page and the newest first. Also a panel of
// the activities' hub.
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
    ZQCCBNode* m_restockButton = nullptr; // a descendant
    bool m_restockRequested = false; // the next stock begins at its first page
};
