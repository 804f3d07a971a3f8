#pragma once
#include "LeagueRecords.h"

// Messages about the buildings, the wishing tree and the store of a league.
namespace CProto {

enum class eLeagueStoreType : uint16_t { fixed, renewed };

struct ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPCS : Body<815, ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPCS> {
    uint64_t league = 0;
    uint16_t building_type = 0;
    uint16_t level = 0; // level of this type's buildings before the upgrade

    void fields(auto& c) { c(league, building_type, level); }
};

struct ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC : Body<815, ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC> {
    uint8_t result = 0;
    uint16_t building_type = 0;
    uint16_t level = 0; // level of this type's buildings after the upgrade

    void fields(auto& c) { c(result, building_type, level); }
};

struct ZQCMD_CSC_LEAGUE_NOTICE_CHANGECS : Body<819, ZQCMD_CSC_LEAGUE_NOTICE_CHANGECS> {
    uint64_t league = 0;
    proto_string<> notice;

    void fields(auto& c) { c(league, notice); }
};

struct ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC : Body<819, ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC> {
    uint8_t result = 0; // 1: changed
    proto_string<> notice;

    void fields(auto& c) { c(result, notice); }
};

struct ZQCMD_CSC_LEAGUE_MAGICTREE_INFOCS : Body<824, ZQCMD_CSC_LEAGUE_MAGICTREE_INFOCS>, LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC : Body<824, ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC> {
    List<PeachInfo> peaches;
    uint16_t water_count = 0;
    uint16_t water_limit = 0;
    uint32_t water_seconds = 0; // seconds until the player can water the tree again
    uint16_t pick_count = 0;
    uint16_t pick_limit = 0;
    uint32_t pick_seconds = 0;

    void fields(auto& c) { c(peaches, water_count, water_limit, water_seconds, pick_count, pick_limit, pick_seconds); }
};

// The reply to watering the tree or picking a peach.
struct TreeReply {
    uint8_t done = 0;
    uint16_t count = 0;
    uint32_t seconds = 0; // seconds until the player can water or pick again

    void fields(auto& c) { c(done, count, seconds); }
};

struct ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATECS : Body<825, ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATECS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC : Body<825, ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC>, TreeReply { };
struct ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHCS : Body<826, ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHCS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC : Body<826, ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC>, TreeReply { };

struct ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPELCS : Body<827, ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPELCS>,
                                                   LeagueQuery { };

struct ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPELSC : Body<827, ZQCMD_CSC_LEAGUE_MAGICTREE_MONKEY_EXPELSC> {
    uint8_t result = 0;
    std::array<uint32_t, 2> values {};

    void fields(auto& c) { c(result, values); }
};

struct ZQCMD_CSC_LEAGUE_CHATCS : Body<828, ZQCMD_CSC_LEAGUE_CHATCS>, LeagueQuery { };
struct ZQCMD_CSC_LEAGUE_CHATSC : Body<828, ZQCMD_CSC_LEAGUE_CHATSC>, LeagueReply { };

struct ZQCMD_CSC_LEAGUE_STORE_LISTCS : Body<829, ZQCMD_CSC_LEAGUE_STORE_LISTCS> {
    uint64_t league = 0;
    eLeagueStoreType type = eLeagueStoreType::fixed;

    void fields(auto& c) { c(league, type); }
};

struct ZQCMD_CSC_LEAGUE_STORE_LISTSC : Body<829, ZQCMD_CSC_LEAGUE_STORE_LISTSC> {
    eLeagueStoreType type = eLeagueStoreType::fixed;
    List<stLeagueStoreItem> items;
    uint32_t refresh_seconds = 0; // seconds until the stock is renewed

    void fields(auto& c) { c(type, items, refresh_seconds); }
};

struct ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS : Body<830, ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS> {
    uint64_t league = 0;
    eLeagueStoreType type = eLeagueStoreType::fixed;
    uint32_t gridid = 0;

    void fields(auto& c) { c(league, type, gridid); }
};

struct ZQCMD_CSC_LEAGUE_STORE_EXCHANGESC : Body<830, ZQCMD_CSC_LEAGUE_STORE_EXCHANGESC> {
    uint8_t result = 0;
    uint16_t value = 0;
    uint32_t gridid = 0;
    int32_t remaining = 0; // how many times the player can still buy these goods
    proto_string<> text;

    void fields(auto& c) { c(result, value, gridid, remaining, text); }
};

}
