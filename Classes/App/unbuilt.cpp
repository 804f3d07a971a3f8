// What the shell calls of features that aren't built yet, with the least that lets it run. A feature that comes takes
// its lines out of here.

#include "engine/base/log.h"
#include "ModelManager/ShopManager.h"

ShopManager* ShopManager::Instance()
{
    static ShopManager manager;
    return &manager;
}
void ShopManager::setSelectedStoreItem(int) { }
void ShopManager::requestShopBuyInfo()
{
    engine::log("Would ask for the player's gold");
}
