#pragma once
#include "codec.h"

// Messages of the store and the mystic shop, and for buying gold with real money.
namespace CProto {

struct stStoreBuyItem {
    using Length = uint8_t;
    uint32_t id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(id, count); }
};

struct stStoreItemData {
    using Length = uint8_t;
    uint32_t id = 0;
    int32_t limit_today = 0; // how many pieces the player may still buy today; negative: no limit

    void fields(auto& c) { c(id, limit_today); }
};

// Identifies an offer of the mystic shop. The values are copied from the shop's list.
struct stMysticStoreItem {
    using Length = uint8_t;
    uint32_t box_id = 0;
    uint32_t id = 0;
    uint32_t gridid = 0;

    void fields(auto& c) { c(box_id, id, gridid); }
};

struct stMysticStoreItemData {
    using Length = uint8_t;
    uint32_t box_id = 0;
    uint32_t id = 0;
    int8_t type = 0; // 0 item or equipment, 1 souls of a general, 2 skill, 3 general
    uint32_t subid = 0; // id of the item, general or skill, depending on `type`
    uint32_t count = 0;
    uint32_t moneytype = 0;
    uint32_t money = 0;
    int8_t canbuy = 0;
    uint32_t gridid = 0;

    void fields(auto& c) { c(box_id, id, type, subid, count, moneytype, money, canbuy, gridid); }
};

struct stChargeItemInfo {
    using Length = uint8_t;
    uint32_t id = 0;
    uint32_t aux = 0;
    uint32_t limited = 0; // not 0: the offer is highlighted, with plus_tip as its tip
    int32_t plus_tip = 0;

    void fields(auto& c) { c(id, aux, limited, plus_tip); }
};

struct PurchaseResult {
    uint32_t result = 0; // 0: bought

    void fields(auto& c) { c(result); }
};

// Sends the receipt for a purchase in the application store.
struct ZQCMD_CS_PAYIOSCS : Body<117, ZQCMD_CS_PAYIOSCS> {
    proto_string<> first_text;
    proto_string<> second_text;

    void fields(auto& c) { c(first_text, second_text); }
};

// Confirms that the player has got the purchased goods.
struct ZQCMD_CS_PAYIOSSC : Body<117, ZQCMD_CS_PAYIOSSC> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_BUYCS : Body<880, ZQCMD_CSC_BUYCS> {
    List<stStoreBuyItem> items;

    void fields(auto& c) { c(items); }
};

struct ZQCMD_CSC_BUYSC : Body<880, ZQCMD_CSC_BUYSC>, PurchaseResult { };

struct ZQCMD_CSC_MYSTIC_BUYCS : Body<881, ZQCMD_CSC_MYSTIC_BUYCS> {
    List<stMysticStoreItem> items;

    void fields(auto& c) { c(items); }
};

struct ZQCMD_CSC_MYSTIC_BUYSC : Body<881, ZQCMD_CSC_MYSTIC_BUYSC>, PurchaseResult { };

struct ZQCMD_CSC_MYSTIC_REFRESHCS : Body<882, ZQCMD_CSC_MYSTIC_REFRESHCS> {
    uint32_t refresh_value = 0;

    void fields(auto& c) { c(refresh_value); }
};

struct ZQCMD_CSC_MYSTIC_ITEMSSC : Body<883, ZQCMD_CSC_MYSTIC_ITEMSSC> {
    List<stMysticStoreItemData> items;
    uint32_t refresh_time = 0; // when the stock changes next, in server time

    void fields(auto& c) { c(items, refresh_time); }
};

struct ZQCMD_SC_STORE_ITEMS_SYNCSC : Body<884, ZQCMD_SC_STORE_ITEMS_SYNCSC> {
    List<stStoreItemData> items;

    void fields(auto& c) { c(items); }
};

struct ZQCMD_CS_GOLD_REFRESHCS : Body<885, ZQCMD_CS_GOLD_REFRESHCS> {
    void fields(auto&) { }
};

struct ZQCMD_SC_CHARAGE_ITEM_LISTSC : Body<888, ZQCMD_SC_CHARAGE_ITEM_LISTSC> {
    List<stChargeItemInfo> items;

    void fields(auto& c) { c(items); }
};

}
