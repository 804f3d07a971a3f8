/*
 * Joins a row of the store table with its item and the current time into a snapshot, and selects
 * the offers that are on sale. Dates are turned into seconds first, and 0 stands for a date that
 * is empty or unreadable.
 */
#include "GameUI/shop/ZQShopUIData.h"

#include "Base/ZQStringTool.h"
#include "Framework/CGame.h"
#include "Model/item.pb.h"
#include "Model/store.pb.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/trade/ShopManager.h"

static int64_t timeOfStoreDate(const std::string& date) // 0 if the date is empty or can't be read
{
    return date.empty() ? 0 : ZQStringTool::GetSecsByFormatTimeString(date);
}

ZQShopUIData ZQShopUIData::of(const store::storeiteminfo& row)
{
    // A missing date counts as 0, which is never ahead of the current time, so such an offer is
    // neither new nor discounted.
    auto isAhead = [](const std::string& date) { return CGame::Instance()->GetTime() < timeOfStoreDate(date); };
    const int64_t end = timeOfStoreDate(row.buyendtime());
    auto* known = ItemManager::Instance()->getItemInfo(int(row.itemid()));
    // The default instance has empty texts, so an unknown item still gives a usable offer.
    auto& item = known ? *known : item::iteminfo::default_instance();
    return {
        .tab = int(row.tab()),
        .storeId = int(row.id()),
        .itemId = int(row.itemid()),
        .icon = item.icon(),
        .name = item.name(),
        .shortDescription = item.shortdesc(),
        .limitToday = ShopManager::Instance()->limitToday(int(row.id())),
        .isNew = isAhead(row.newendtime()),
        .isDiscounted = isAhead(row.price2endtime()),
        .price = int(row.price()),
        .discountPrice = int(row.price2()),
        .endTime = end > 0 ? end : -1,
    };
}

// An end date that can't be parsed has a different effect on each kind of offer: goods are sold forever, gifts aren't
// sold at all.
std::vector<ZQShopUIData> ZQShopUIData::onSale(bool gifts)
{
    std::vector<ZQShopUIData> offers;
    for (auto& row : ShopManager::Instance()->getStoreItems().storeitems()) {
        auto offer = of(row);
        // A negative end time can mean no date or an unreadable one, so the original text has to
        // tell them apart. An offer is still on sale in the very second in which it ends.
        const bool isOver =
            offer.endTime < 0 ? gifts && !row.buyendtime().empty() : offer.endTime < CGame::Instance()->GetTime();
        if (!isOver && (gifts ? offer.isGift() : offer.tab == kGoods))
            offers.push_back(std::move(offer));
    }
    return offers;
}
