#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace store {
class storeiteminfo;
}

// A snapshot of a store offer, which isn't updated when the offer changes.
struct ZQShopUIData {
    enum Tab { kGoods, kVipGift, kRechargeGift };

    static ZQShopUIData of(const store::storeiteminfo& row);
    static std::vector<ZQShopUIData> onSale(bool gifts); // returns either the gifts or the goods, in the table's order

    bool isGift() const { return tab == kVipGift || tab == kRechargeGift; }
    int priceNow() const { return isDiscounted ? discountPrice : price; }

    int tab = kGoods;
    int storeId = 0, itemId = 0;
    std::string icon, name, shortDescription; // from the item table; empty if the table doesn't contain the item
    int limitToday = 0; // no limit if negative
    bool isNew = false, isDiscounted = false;
    int price = 0, discountPrice = 0; // in gold
    int64_t endTime = -1; // when the sale ends, or -1 if it doesn't
};
