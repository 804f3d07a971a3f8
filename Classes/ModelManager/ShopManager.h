#pragma once

class ShopManager {
public:
    static ShopManager* Instance();

    void setSelectedStoreItem(int storeItem); // where the shop opens next
    void requestShopBuyInfo(); // asks the server how much gold the player has now
};
