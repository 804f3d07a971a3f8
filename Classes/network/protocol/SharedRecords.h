#pragma once
#include "codec.h"

// Records that several message modules use.
namespace CProto {

// A text that the server wants the player to read.
using stQhtml = List<char, uint16_t>;

// What the fight was for. This decides how the fight starts, what its result shows and where the player returns to.
enum class eBattleType : uint16_t {
    stage = 0,
    player = 1,
    story = 3, // only a story, without a fight
    tower = 4,
    otherTower = 5,
    date = 6,
    sweep = 7, // several fights at once, without playback
    arena = 8,
    firstFight = 9, // the first fight of a new account, whose record is built into the client
    robbery = 10,
    adventure = 12,
    towerSweep = 13,
    otherAdventure = 14,
    activity = 15,
    treasureBowl = 16,
    leagueTree = 17,
    robberySweep = 18,
    friendDuel = 19,
    leagueBoss = 20,
    otherLeagueBoss = 21,
    wandering = 22,
    worldBoss = 23,
};

// How a fight changed the level and the experience bar of the player or a general. exp_from and exp_to are percentages
// of the bar.
struct LevelUpRelated {
    static constexpr bool resetFirst = true;
    uint8_t exp_from = 0;
    uint8_t exp_to = 0;
    uint16_t level = 0; // the level before the fight
    uint8_t levels_gained = 0;

    void fields(auto& c) { c(exp_from, exp_to, level, levels_gained); }
};

struct BattleReslutGeneral {
    static constexpr bool resetFirst = true;
    uint16_t general_id = 0;
    LevelUpRelated progress;
    uint16_t second_id = 0;
    LevelUpRelated second_progress;

    void fields(auto& c) { c(general_id, progress, second_id, second_progress); }
};

// Replaces one of the client's tables or some of its rows. The data is compressed as in the table's file.
struct TableUpdate {
    uint32_t version = 0;
    uint8_t form = 0; // 0: `data` contains the whole table, 1: only the changed rows
    List<uint8_t, uint32_t> data;

    void fields(auto& c) { c(version, form, data); }
};

enum eRewardType : uint16_t {
    eRewardNothing,
    eRewardGeneral,
    eRewardGeneralSoul,
    eRewardItem, // also used for equipment, whose ids differ from those of items
    eRewardEquipment,
    eRewardSkill,
    eRewardTreasureBox,
    eRewardGift,
    eRewardSkillFragment, // the id is the skill's id * 8 + the number of the piece
    eRewardPet,
    eRewardPetSoul,
};

struct DropItem {
    eRewardType kind = eRewardNothing;
    uint32_t id = 0;
    uint8_t count = 0;

    void fields(auto& c) { c(kind, id, count); }
};

struct ScoreRankItem {
    uint8_t small_value = 0;
    uint16_t medium_value = 0;
    Text<32> name;
    uint32_t score = 0;

    void fields(auto& c) { c(small_value, medium_value, name, score); }
};

// Defined by the protocol, but not used in any message.
struct ButtonItem {
    uint8_t button_no = 0;
    Array<uint32_t, 10> values;

    void fields(auto& c) { c(button_no, values); }
};

}
