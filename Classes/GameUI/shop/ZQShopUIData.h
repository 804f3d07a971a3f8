#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace store {
class storeiteminfo;
}

// A row of the store as the player sees it at one moment.
struct ZQShopUIData {
    enum Tab { kGoods, kVipGift, kRechargeGift };

    static ZQShopUIData of(const store::storeiteminfo& row);
    static std::vector<ZQShopUIData> onSale(bool gifts); // or goods; in the table's order

    bool isGift() const { return tab == kVipGift || tab == kRechargeGift; }
    int priceNow() const { return isDiscounted ? discountPrice : price; }

    int tab = kGoods;
    int storeId = 0, itemId = 0;
    std::string icon, name, shortDescription; // the item's; empty when the table lacks it
    int limitToday = 0; // negative: any number
    bool isNew = false, isDiscounted = false;
    int price = 0, discountPrice = 0; // in gold
    int64_t endTime = -1; // of the sale; -1: never
};
