// Registers the screens on which players buy goods of the store, offers of the mystic merchant, and gold.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/shop/CoinPurchaseScene.h"
#include "GameUI/shop/MysticScene.h"
#include "GameUI/shop/ShopPopupScene.h"
#include "ModelManager/activities/ActivityManager.h"

void addShops()
{
    ViewRegistry::add<ShopPopupScene>(kShopItemView);
    ViewRegistry::add<MysticScene>(kMysticShopView);
    ViewRegistry::add<CoinPurchaseScene>(kRechargeView);
    activityPanel(kMysticShopPanel) = { [](int) { return MysticScene::create(); }, engine::Point { 0, -65 } };
}
