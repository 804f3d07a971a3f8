#pragma once
#include "SharedRecords.h"

// The data of the tower's floors. On each floor, the player meets one event after the other, such as a fight or a
// chest.
namespace CProto {

struct VmkProgress {
    uint8_t floor = 0;
    uint8_t fights_won = 0; // how many fights the player has won on this floor
    uint8_t position = 0; // number of the current event, counted from 1

    void fields(auto& c) { c(floor, fights_won, position); }
};

struct VmkEvPveData {
    uint32_t stage = 0;
    uint32_t dialog = 0; // id of the text that the enemy says

    void fields(auto& c) { c(stage, dialog); }
};

struct VmkEvPvpData {
    uint64_t guid = 0; // 0: no opponent was found
    uint16_t general = 0; // the general who leads the opponent's formation
    uint16_t extra = 0;
    List<char> name;

    void fields(auto& c) { c(guid, general, extra, name); }
};

struct VmkEvTCAward {
    uint16_t type = 0; // 0 item, 1 equipment, 2 and 4 general, 3 skill, 5 gift, 6 skill fragment
    uint32_t id = 0;
    uint8_t count = 0;

    void fields(auto& c) { c(type, id, count); }
};

struct VmkEvTreasureChestData {
    static constexpr bool resetFirst = true;
    static constexpr int32_t unguarded = -1;
    uint32_t extra = 0;
    Array<VmkEvTCAward, 10> awards;
    uint32_t extra2 = 0;
    uint32_t extra3 = 0;
    uint32_t extra4 = 0;
    int32_t guard_stage = unguarded;
    uint32_t guard_dialog = 0;
    uint32_t guard_dialog2 = 0;

    void fields(auto& c)
    {
        c(extra, awards, extra2, extra3, extra4, guard_stage);
        if (guard_stage != unguarded)
            c(guard_dialog, guard_dialog2);
    }
};

// A riddle: a general thinks of another general, and the player guesses which one.
struct VmkEvAdvData {
    uint32_t general = 0;
    uint16_t award = 0; // how much the player gets for the right answer
    Array<uint32_t, 4> options; // ids of the generals that the player can choose from
    uint32_t question_dialog = 0;
    uint32_t right_dialog = 0;
    uint32_t wrong_dialog = 0;

    void fields(auto& c) { c(general, award, options, question_dialog, right_dialog, wrong_dialog); }
};

struct VmkEvRandAwardData {
    uint32_t silver = 0;
    uint32_t exp = 0;

    void fields(auto& c) { c(silver, exp); }
};

enum class TowerEventType : uint16_t { empty, boss, fight, player, adventure, chest, award };

struct VmkEvent {
    TowerEventType type = TowerEventType::empty;
    VmkEvPveData fight; // also used for boss events
    VmkEvPvpData player;
    VmkEvTreasureChestData chest;
    VmkEvAdvData adventure;
    VmkEvRandAwardData award;

    void fields(auto& c)
    {
        c(type);
        if (type == TowerEventType::boss || type == TowerEventType::fight)
            c(fight);
        else if (type == TowerEventType::player)
            c(player);
        else if (type == TowerEventType::adventure)
            c(adventure);
        else if (type == TowerEventType::chest)
            c(chest);
        else if (type == TowerEventType::award)
            c(award);
    }
};

struct VmkEvSeq {
    uint8_t floor = 0;
    Array<VmkEvent, 64> events; // in the order in which the player reaches them

    void fields(auto& c) { c(floor, events); }
};

// Replaces the opponent in one of the floor's events.
struct VmkPvpDataSyn {
    uint8_t event = 0;
    VmkEvPvpData player;

    void fields(auto& c) { c(event, player); }
};

// Awards for floors that were skipped. Defined by the protocol, but not used in any message.
struct VmkJAL_ITEM {
    std::array<uint32_t, 3> values {};

    void fields(auto& c) { c(values); }
};

struct VmkJAL_Soul : VmkJAL_ITEM { };
struct VmkJAL_SKILL : VmkJAL_ITEM { };
struct VmkJAL_GENERAL_AWARD : BattleReslutGeneral { };

struct VmkJumpAwardList {
    std::array<uint32_t, 4> values {};
    LevelUpRelated progress;
    uint32_t last_value = 0;
    Array<VmkJAL_ITEM, 10> items;
    Array<VmkJAL_Soul, 10> souls;
    Array<VmkJAL_GENERAL_AWARD, 5> generals;
    Array<VmkJAL_SKILL, 10> skills;

    void fields(auto& c) { c(values, progress, last_value, items, souls, generals, skills); }
};

}
