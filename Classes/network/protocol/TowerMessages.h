#pragma once
#include "TowerRecords.h"

// Messages of the tower: its floors, events, opponents and rewards.
namespace CProto {

struct ZQCMD_QUERY_PROGRESSCS : Body<1100, ZQCMD_QUERY_PROGRESSCS> {
    void fields(auto&) { }
};

struct ZQCMD_QUERY_PROGRESSSC : Body<1100, ZQCMD_QUERY_PROGRESSSC> {
    uint8_t flag = 0;
    uint8_t skip = 0; // floor on which a new run can start for `skip_cost`; below 2: not offered
    uint8_t skip_fights = 0; // how many fights on that floor count as won in such a run
    uint32_t skip_cost = 0;
    uint8_t runs_left = 0;
    uint8_t runs_allowed = 0;
    uint8_t running = 0; // 1: the player can resume a run, and the next three fields are sent
    VmkProgress progress;
    uint8_t revival_pending = 0; // 1: the player has lost a fight in this run and may revive
    uint8_t revivals_used = 0;
    uint8_t shown_value = 0;
    uint8_t shown_value2 = 0;
    uint32_t last_value = 0;

    void fields(auto& c)
    {
        c(flag, skip, skip_fights, skip_cost, runs_left, runs_allowed, running);
        if (running == 1)
            c(progress, revival_pending, revivals_used);
        c(shown_value, shown_value2, last_value);
    }
};

struct ZQCMD_LEVEL_STARTCS : Body<1101, ZQCMD_LEVEL_STARTCS> {
    uint16_t resume = 0;
    uint8_t skip = 0; // floor on which a new run starts: the `skip` of ZQCMD_QUERY_PROGRESSSC, or 0 for the first floor

    void fields(auto& c)
    {
        c(resume);
        if (resume == 0)
            c(skip);
    }
};

struct ZQCMD_LEVEL_STARTSC : Body<1101, ZQCMD_LEVEL_STARTSC> {
    uint16_t result = 0;
    uint8_t extra = 0;
    uint8_t position = 0; // number of the current event in a new run, counted from 1; 0: none
    VmkEvSeq events;
    uint8_t story = 0; // id of a story that plays before the floor; 0: none

    void fields(auto& c)
    {
        c(result, extra, position);
        if (result == 0)
            c(events, story);
    }
};

struct ZQCMD_LEVEL_NEXTCS : Body<1102, ZQCMD_LEVEL_NEXTCS> {
    void fields(auto&) { }
};

struct ZQCMD_LEVEL_NEXTSC : Body<1102, ZQCMD_LEVEL_NEXTSC> {
    uint16_t result = 0; // 4: there are no more floors
    VmkEvSeq events;
    uint8_t story = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(events, story);
    }
};

struct ZQCMD_PROCESS_EVENTCS : Body<1103, ZQCMD_PROCESS_EVENTCS> {
    uint8_t event = 0; // index of the event, counted from 0
    Array<uint32_t, 10> values; // what the player chose, if the event has a choice

    void fields(auto& c) { c(event, values); }
};

struct ZQCMD_PROCESS_EVENTSC : Body<1103, ZQCMD_PROCESS_EVENTSC> {
    uint16_t result = 0; // its meaning depends on the type of the event
    List<VmkEvTCAward> awards;
    uint8_t event = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(awards);
        c(event);
    }
};

struct ZQCMD_PVPDATA_SYNSC : Body<1104, ZQCMD_PVPDATA_SYNSC> {
    List<VmkPvpDataSyn> opponents;

    void fields(auto& c) { c(opponents); }
};

struct ZQCMD_RESUSCITATECS : Body<1105, ZQCMD_RESUSCITATECS> {
    uint8_t revive = 0; // 0: the player gives up

    void fields(auto& c) { c(revive); }
};

struct ZQCMD_RESUSCITATESC : Body<1105, ZQCMD_RESUSCITATESC> {
    uint16_t result = 0; // 0: the player is revived, 10 and 28: the run is lost, other values close the tower's screen

    void fields(auto& c) { c(result); }
};

struct ZQCMD_VMK_EXCHANGECS : Body<1106, ZQCMD_VMK_EXCHANGECS> {
    uint8_t exchange = 0;

    void fields(auto& c) { c(exchange); }
};

struct ZQCMD_VMK_EXCHANGESC : Body<1106, ZQCMD_VMK_EXCHANGESC> {
    uint16_t result = 0;
    uint8_t exchange = 0;
    uint8_t left = 0; // how many times the player can still make this exchange

    void fields(auto& c) { c(result, exchange, left); }
};

struct ZQCMD_VMK_EXCHANGE_QUERYCS : Body<1107, ZQCMD_VMK_EXCHANGE_QUERYCS> {
    void fields(auto&) { }
};

struct ZQCMD_VMK_EXCHANGE_QUERYSC : Body<1107, ZQCMD_VMK_EXCHANGE_QUERYSC> {
    int32_t yesterdays_rank = 0;
    int16_t rank_rewards = 0; // how many tickets the player can claim for their rank; -1 if they have claimed them
    List<uint8_t> left; // how many times the player can still make each exchange, indexed by the exchange's id
    uint8_t open = 0; // 1: the client opens the list of exchanges

    void fields(auto& c) { c(yesterdays_rank, rank_rewards, left, open); }
};

struct ZQCMD_VMK_RANK_REWARDCS : Body<1108, ZQCMD_VMK_RANK_REWARDCS> {
    void fields(auto&) { }
};

struct ZQCMD_VMK_RANK_REWARDSC : Body<1108, ZQCMD_VMK_RANK_REWARDSC> {
    uint16_t result = 0;

    void fields(auto& c) { c(result); }
};

}
