#pragma once
#include "FriendMessages.h"

// Messages about other players: a summary, and their formation.
namespace CProto {

struct stBasicLeagueProto {
    proto_string<> name; // empty: the player isn't in a league
    int16_t level = 0;

    void fields(auto& c) { c(name, level); }
};

struct stSkillDataBasic {
    int16_t id = 0; // negative: none
    uint8_t level = 0;

    void fields(auto& c) { c(id, level); }
};

struct stBattleArrayEquipBasic {
    int32_t equip_id = 0; // negative: none
    uint16_t solid_level = 0;
    uint16_t grade_level = 0;

    void fields(auto& c) { c(equip_id, solid_level, grade_level); }
};

// One slot of the formation, with its general and its assist general. Attributes and bonuses are in the order
// constitution, attack, defence, spirit, speed.
struct stBattleArrayGeneralBasic {
    uint8_t slot = 0; // 0 to 4
    int16_t general_id = 0; // negative: the slot is empty
    uint32_t power = 0;
    uint16_t level = 0;
    uint16_t cultivation = 0;
    uint16_t skill_level = 0; // level of the general's innate skill
    int32_t second_skill = 0; // negative: none
    uint16_t second_skill_level = 0;
    int32_t assist_id = 0; // negative: none
    uint16_t assist_level = 0;
    List<stBattleArrayEquipBasic> equips;
    List<stBattleArrayEquipBasic> assist_equips;
    List<uint32_t> assist_bonuses;
    List<uint32_t> attributes;

    void fields(auto& c)
    {
        c(slot, general_id, power, level, cultivation, skill_level, second_skill, second_skill_level, assist_id,
            assist_level, equips, assist_equips, assist_bonuses, attributes);
    }
};

struct stBattlePetBasic {
    int16_t pet_id = 0; // negative: none
    uint16_t level = 0;
    uint32_t advancement = 0;
    uint32_t growth = 0;
    List<uint32_t> attributes; // life, attack, defence, spirit, speed
    stSkillDataBasic own_skill;
    List<stSkillDataBasic> skills;

    void fields(auto& c) { c(pet_id, level, advancement, growth, attributes, own_skill, skills); }
};

struct stBasicArrayProto {
    uint32_t power = 0;
    uint16_t map_id = 0; // id of the battle map, which determines the positions of the slots
    List<stBattleArrayGeneralBasic> slots;
    stBattlePetBasic pet;

    void fields(auto& c) { c(power, map_id, slots, pet); }
};

struct PlayerQuery {
    uint64_t guid = 0;

    void fields(auto& c) { c(guid); }
};

struct ZQCMD_CSC_BASICUSER_INFOCS : Body<316, ZQCMD_CSC_BASICUSER_INFOCS>, PlayerQuery { };

// All fields are sent even if the player wasn't found. The same is true of ZQCMD_CSC_BASICARRAY_INFOSC.
struct ZQCMD_CSC_BASICUSER_INFOSC : Body<316, ZQCMD_CSC_BASICUSER_INFOSC> {
    uint8_t result = 0; // 1: found
    stFriendDataProto player;
    stBasicLeagueProto league;
    uint8_t membership = 0; // 1 ordinary, 2 super

    void fields(auto& c) { c(result, player, league, membership); }
};

struct ZQCMD_CSC_BASICARRAY_INFOCS : Body<319, ZQCMD_CSC_BASICARRAY_INFOCS>, PlayerQuery { };

struct ZQCMD_CSC_BASICARRAY_INFOSC : Body<319, ZQCMD_CSC_BASICARRAY_INFOSC> {
    uint8_t result = 0; // 1: found
    stBasicArrayProto formation;

    void fields(auto& c) { c(result, formation); }
};

}
