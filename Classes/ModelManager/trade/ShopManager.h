#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace CProto {
struct stChargeItemInfo;
struct stMysticStoreItem;
struct stStoreBuyItem;
struct stStoreItemData;
struct ZQCMD_CSC_BUYSC;
struct ZQCMD_CSC_MYSTIC_BUYSC;
struct ZQCMD_CSC_MYSTIC_ITEMSSC;
struct ZQCMD_CSC_ZHAOCAIFU_DETAILSC;
struct ZQCMD_SC_CHARAGE_ITEM_LISTSC;
struct ZQCMD_SC_STORE_ITEMS_SYNCSC;
}
namespace charge_item_list {
class charge_item_info;
class chargeItemRet;
}
namespace mysticdynamic {
class mystic_list;
}
namespace store {
class storeiteminfo;
class storeitemlist;
}

// Implemented by screens that are notified of purchases. A result of 0 is success.
class ShopDelegate : public engine::Delegate {
public:
    virtual void onBuyResult(int result) = 0;
};
class MysticShopDelegate : public engine::Delegate {
public:
    virtual void onMysticRefresh() = 0;
    virtual void onMysticBuyResult(int result) = 0;
};
class PurchaseDelegate : public engine::Delegate {
public:
    virtual void onPurchaseResult() = 0; // despite the name, called when the products on sale have changed
};

// A product that is bought for real money.
struct ZQPurchaseData {
    int id = 0;
    std::string commodityId; // the product's id on the platform's billing page
    int commodityType = 0; // 4 for the monthly card
    int buyDays = 0;
    int purchaseCoin = 0; // the gold that the player gets
    int price = 0;
    int bonusCoin = 0;
    bool monthlyCard = false;
    bool onOffer = false;
    int offerBonus = 0;
};

// An offer of the fortune charm, which turns gold into silver.
struct _stZhaoCaiInfo {
    int leftTimes = 0;
    int goldCost = 0;
    int silverGet = 0;
};

// The screen from which the player shares a picture.
enum SHARE_TYPE {
    kShareFormation = 0,
    kShareArenaRank = 1,
    kShareRanking = 2,
    kShareTowerRank = 3,
    kShareOtherRanking = 4, // the ranking screen while it shows the campaign ranking
    kShareStageRank = 5,
    kShareStory = 6,
    kShareCardDraw = 7,
    kShareMiniGame = 8,
};

// Everything that the player can buy: in the store, from the mystic merchant, and for real money. The server decides
// prices and limits.
class ShopManager : public ModelBaseManager {
public:
    static ShopManager* Instance();

    const store::storeitemlist& getStoreItems() const { return *m_store; }
    const store::storeiteminfo* getStorItemInfoByID(int id) const;
    // How many of this item the player can still buy today; negative if there's no limit.
    int limitToday(int storeId) const;
    void requestBuy(std::span<const CProto::stStoreBuyItem> items);
    void parseStoreItemData_dynamic(const CProto::ZQCMD_SC_STORE_ITEMS_SYNCSC& message);
    void parseBuyData_dynamic(const CProto::ZQCMD_CSC_BUYSC& reply);
    void setShopDelegate(ShopDelegate* delegate) { m_shopDelegate = delegate; }
    void showDrawCardView(int tab); // opens the screen for the store and for drawing cards, at this tab
    void setDrawCardTab(int tab) { m_drawCardTab = tab; }
    int getDrawCardTab() const { return m_drawCardTab; }
    // The item in the purchase popup; -1 if there's none.
    void setSelectedStoreItem(int storeId) { m_selectedStoreId = storeId; }
    int getSelectedStoreItem() const { return m_selectedStoreId; }

    const mysticdynamic::mystic_list& getMysticList() const { return *m_mystic; }
    int getMysticRefreshSeconds() const; // the seconds until the merchant's stock changes
    void requestMysticRefresh();
    void requestMysticBuy(std::span<const CProto::stMysticStoreItem> items);
    void parseMysticItemData_dynamic(const CProto::ZQCMD_CSC_MYSTIC_ITEMSSC& message);
    void parseMysticBuyData_dynamic(const CProto::ZQCMD_CSC_MYSTIC_BUYSC& reply);
    void setMysticDelegate(MysticShopDelegate* delegate) { m_mysticDelegate = delegate; }

    // Buying gold for real money.
    const charge_item_list::charge_item_info* getPurchaseInfoByID(int id) const;
    std::vector<ZQPurchaseData> getPurchaseList(bool thisPlatform) const; // the products on sale, in the server's order
    void requestShopBuyInfo(); // requests the player's current amount of gold
    void parsePurchaseData_dynamic(const CProto::ZQCMD_SC_CHARAGE_ITEM_LISTSC& message);
    void setPurchaseDelegate(PurchaseDelegate* delegate) { m_purchaseDelegate = delegate; }
    // If set, the purchase screen requests the amount of gold when it opens again.
    void setRefreshOnEnter(bool refresh) { m_refreshOnEnter = refresh; }
    bool getRefreshOnEnter() const { return m_refreshOnEnter; }

    // The fortune charm, with which the player turns gold into silver.
    const _stZhaoCaiInfo& getZhaoCaiInfo() const { return m_charm; }
    void requestZhaoCaiFu();
    void requestZhaoCaiFuBuy();
    void parse_ZQCMD_CSC_ZHAOCAIFU_DETAIL(const CProto::ZQCMD_CSC_ZHAOCAIFU_DETAILSC& reply);

    // The contents of the next picture that the player shares.
    void setShareSceneType(SHARE_TYPE type) { m_shareType = type; }
    void setShareRank(int rank) { m_shareRank = rank; }
    void setShareContent(const std::string& text) { m_shareContent = text; }
    void setStoryId(unsigned story) { m_storyId = story; }
    SHARE_TYPE getShareSceneType() const { return m_shareType; }
    int getShareRank() const { return m_shareRank; }
    std::string getShareContent() const { return m_shareContent; }
    unsigned getStoryId() const { return m_storyId; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    ShopManager();
    ~ShopManager() override;

    std::unique_ptr<store::storeitemlist> m_store;
    std::unique_ptr<charge_item_list::chargeItemRet> m_products;
    std::unique_ptr<mysticdynamic::mystic_list> m_mystic;
    std::vector<CProto::stStoreItemData> m_limits;
    engine::WeakRef<ShopDelegate> m_shopDelegate;
    engine::WeakRef<MysticShopDelegate> m_mysticDelegate;
    engine::WeakRef<PurchaseDelegate> m_purchaseDelegate;
    int m_selectedStoreId = -1;

    // A logout doesn't reset these values.
    std::vector<CProto::stChargeItemInfo> m_onSale;
    _stZhaoCaiInfo m_charm;
    int m_drawCardTab = 0;
    bool m_refreshOnEnter = false;
    SHARE_TYPE m_shareType = kShareFormation;
    int m_shareRank = 0;
    std::string m_shareContent;
    unsigned m_storyId = 0;
};
