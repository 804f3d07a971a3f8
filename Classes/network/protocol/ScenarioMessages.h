#pragma once
#include "codec.h"

// Messages about the places on the world map, their hidden stages and the drops that lie there.
namespace CProto {

enum class eScenarioType : uint16_t { boss = 1, story, date };

struct stHideStage {
    int16_t stage = 0;
    eScenarioType kind = eScenarioType::boss;
    uint32_t closing_time = 0; // when the stage closes, in seconds since 1970
    int16_t general = 0;

    void fields(auto& c) { c(stage, kind, closing_time, general); }
};

struct stFriendDropItem {
    uint64_t friend_guid = 0;
    int16_t drop = 0;

    void fields(auto& c) { c(friend_guid, drop); }
};

struct stScenarioData {
    uint8_t id = 0;
    List<uint8_t> state; // bit 0: the place is open, bit 1: it has just been opened; empty: no change
    List<int16_t> drops;
    List<stHideStage> hidden_stages;
    int16_t friend_visits = 0;
    List<stFriendDropItem> friend_drops;

    void fields(auto& c) { c(id, state, drops, hidden_stages, friend_visits, friend_drops); }
};

struct ZQCMD_CSC_SCENARIO_ENTERCS : Body<612, ZQCMD_CSC_SCENARIO_ENTERCS> {
    uint8_t reserved = 0;

    void fields(auto& c) { c(reserved); }
};

struct ZQCMD_SC_SCENARIO_SYNSC : Body<613, ZQCMD_SC_SCENARIO_SYNSC> {
    uint8_t first = 0;
    uint8_t boss_events = 0; // number of places on the map with a boss event
    uint8_t story_events = 0;
    uint8_t date_events = 0;
    List<stScenarioData> scenarios; // only the scenarios that changed

    void fields(auto& c) { c(first, boss_events, story_events, date_events, scenarios); }
};

struct ZQCMD_CSC_GET_DROPCS : Body<937, ZQCMD_CSC_GET_DROPCS> {
    int16_t scenario = 0;
    int16_t drop = 0;

    void fields(auto& c) { c(scenario, drop); }
};

struct ZQCMD_CSC_GET_DROPSC : Body<937, ZQCMD_CSC_GET_DROPSC> {
    uint8_t result = 0; // 1: collected
    int16_t drop = 0;

    void fields(auto& c) { c(result, drop); }
};

struct ZQCMD_CSC_GET_FRIEND_DROPCS : Body<939, ZQCMD_CSC_GET_FRIEND_DROPCS> {
    int16_t scenario = 0;
    uint64_t friend_guid = 0;
    int16_t drop = 0;

    void fields(auto& c) { c(scenario, friend_guid, drop); }
};

struct ZQCMD_CSC_GET_FRIEND_DROPSC : Body<939, ZQCMD_CSC_GET_FRIEND_DROPSC> {
    uint8_t result = 0; // 1: collected
    int16_t drop = 0;
    uint64_t friend_guid = 0;
    proto_string<> message; // "%s" stands for the friend's name

    void fields(auto& c) { c(result, drop, friend_guid, message); }
};

}
