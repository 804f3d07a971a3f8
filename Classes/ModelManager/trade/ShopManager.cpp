/*
 * Holds the data of the store, the mystic shop and the purchases of gold, sends their requests and
 * forwards the results to the screens. The store's items and the products come from local tables.
 * The limits, the mystic offers and the list of what's on sale come from the server, and each
 * message replaces the earlier data completely. Each of the three areas has its own delegate, and
 * without one the data is still stored, but nobody is notified.
 */
#include "ModelManager/trade/ShopManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/charge_item_list.pb.h"
#include "Model/mysticdynamic.pb.h"
#include "Model/store.pb.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/StoreMessages.h"

ShopManager* ShopManager::Instance()
{
    static ShopManager manager;
    return &manager;
}

ShopManager::ShopManager()
    : m_store(std::make_unique<store::storeitemlist>())
    , m_products(std::make_unique<charge_item_list::chargeItemRet>())
    , m_mystic(std::make_unique<mysticdynamic::mystic_list>())
{
}

ShopManager::~ShopManager() = default;

const store::storeiteminfo* ShopManager::getStorItemInfoByID(int id) const
{
    return firstWith(m_store->storeitems(), &store::storeiteminfo::id, id);
}

// Returns 0 for an item without an entry too, so callers can't tell that apart from a limit of 0.
int ShopManager::limitToday(int storeId) const
{
    auto* limit = firstWith(m_limits, &CProto::stStoreItemData::id, storeId);
    return limit ? limit->limit_today : 0;
}

void ShopManager::requestBuy(std::span<const CProto::stStoreBuyItem> items)
{
    // SendShopBuy sends at most 64 lines, so a longer list is cut off.
    DataPacketFactory::SendShopBuy(items);
}

void ShopManager::parseStoreItemData_dynamic(const CProto::ZQCMD_SC_STORE_ITEMS_SYNCSC& message)
{
    // Items that aren't in the new message lose their entries.
    m_limits.assign(message.items.begin(), message.items.end());
}

// Only forwards the result. The limits don't change here, but when the server sends them again.
void ShopManager::parseBuyData_dynamic(const CProto::ZQCMD_CSC_BUYSC& reply)
{
    if (m_shopDelegate)
        m_shopDelegate->onBuyResult(int(reply.result));
}

void ShopManager::showDrawCardView(int tab)
{
    // The tab is stored before the view changes, so that the new view can read it while it's being
    // set up.
    m_drawCardTab = tab;
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kCardDrawView);
}

// Counts down to the time from the last mystic message, measured against the game's clock.
int ShopManager::getMysticRefreshSeconds() const
{
    return secondsUntil(m_mystic->refresh_time(), CGame::Instance()->GetTime());
}

void ShopManager::requestMysticRefresh()
{
    DataPacketFactory::SendShopMysticRefresh();
}

void ShopManager::requestMysticBuy(std::span<const CProto::stMysticStoreItem> items)
{
    DataPacketFactory::SendShopMysticBuy(items);
}

void ShopManager::parseMysticItemData_dynamic(const CProto::ZQCMD_CSC_MYSTIC_ITEMSSC& message)
{
    // The offers are appended below, so without clearing, the old ones would stay in front of the
    // new ones.
    m_mystic->Clear();
    m_mystic->set_refresh_time(message.refresh_time);
    for (auto& sent : message.items) {
        auto* offer = m_mystic->add_item_data();
        offer->set_box_id(sent.box_id);
        offer->set_id(sent.id);
        offer->set_gridid(sent.gridid);
        offer->set_type(uint8_t(sent.type));
        offer->set_subid(sent.subid);
        offer->set_count(sent.count);
        offer->set_moneytype(sent.moneytype);
        offer->set_money(sent.money);
        offer->set_canbuy(uint8_t(sent.canbuy));
    }
    // The screen is told last, when the refresh time and all offers are in place.
    if (m_mysticDelegate)
        m_mysticDelegate->onMysticRefresh();
}

void ShopManager::parseMysticBuyData_dynamic(const CProto::ZQCMD_CSC_MYSTIC_BUYSC& reply)
{
    if (m_mysticDelegate)
        m_mysticDelegate->onMysticBuyResult(int(reply.result));
}

const charge_item_list::charge_item_info* ShopManager::getPurchaseInfoByID(int id) const
{
    return firstWith(m_products->mchargeitemret(), &charge_item_list::charge_item_info::id, id);
}

// Joins the server's list of what's on sale with the local product table. The order is the
// server's. Prices and amounts come from the table, and the special offer comes from the server.
std::vector<ZQPurchaseData> ShopManager::getPurchaseList(bool thisPlatform) const
{
    std::vector<ZQPurchaseData> list;
    for (auto& sale : m_onSale) {
        auto* product = getPurchaseInfoByID(int(sale.id));
        // Products that the table doesn't know are left out. The argument selects platform type 0
        // if it's true and 1 if it's false, so a product with another type is in neither list.
        if (!product || product->plat_type() != (thisPlatform ? 0 : 1))
            continue;
        // A pay type of 1 is the monthly card, which gets commodity type 4. All other products get
        // 0.
        bool monthlyCard = product->pay_type() == 1;
        list.push_back({
            .id = product->id(),
            .commodityId = product->store_id(),
            .commodityType = monthlyCard ? 4 : 0,
            .buyDays = product->buy_day(),
            .purchaseCoin = product->buy_num(),
            .price = product->price(),
            .bonusCoin = product->present_num(),
            .monthlyCard = monthlyCard,
            .onOffer = sale.limited != 0,
            .offerBonus = sale.plus_tip,
        });
    }
    return list;
}

void ShopManager::requestShopBuyInfo()
{
    DataPacketFactory::SendGoldRefresh();
}

void ShopManager::parsePurchaseData_dynamic(const CProto::ZQCMD_SC_CHARAGE_ITEM_LISTSC& message)
{
    // The list is stored before the delegate is told, because getPurchaseList reads it.
    m_onSale.assign(message.items.begin(), message.items.end());
    if (m_purchaseDelegate)
        m_purchaseDelegate->onPurchaseResult();
}

void ShopManager::requestZhaoCaiFu()
{
    DataPacketFactory::Send_ZQCMD_CSC_ZHAOCAIFU_DETAIL();
}

void ShopManager::requestZhaoCaiFuBuy()
{
    // The purchase must be sent before the details are requested. In the other order, the reply
    // could describe the state before this purchase.
    DataPacketFactory::Send_ZQCMD_CS_ZHAOCAIFU_BUY();
    requestZhaoCaiFu(); // the next use costs more, so the player waits for its price
}

void ShopManager::parse_ZQCMD_CSC_ZHAOCAIFU_DETAIL(const CProto::ZQCMD_CSC_ZHAOCAIFU_DETAILSC& reply)
{
    // All three values are replaced together, so the price and the silver belong to the same use.
    m_charm = { reply.leftTimes, reply.goldCost, reply.silverGet };
}

int ShopManager::readLocalData()
{
    // The mystic offers have no local table. They start empty and are filled by
    // parseMysticItemData_dynamic.
    m_mystic->Clear();
    ModelParseUtil::loadTable(*m_store);
    return ModelParseUtil::loadTable(*m_products);
}

void ShopManager::ReleaseData()
{
    m_store->Clear();
    m_products->Clear();
    m_mystic->Clear();
    m_limits.clear();
    // With the delegates gone, a late reply can't reach a screen from before the release.
    m_shopDelegate = nullptr;
    m_mysticDelegate = nullptr;
    m_purchaseDelegate = nullptr;
    m_selectedStoreId = -1;
}
