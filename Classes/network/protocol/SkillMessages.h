#pragma once
#include "GeneralRecords.h"

// Messages about the player's skills: the list, levels, composing and selling. Requests refer to a skill by its index
// in the list.
namespace CProto {

struct stSkill {
    uint8_t index = 0;
    int32_t id = 0; // -1: the player no longer has the skill
    uint8_t level = 0;
    int16_t position = 0; // the general who uses the skill, as a position in the formation; negative: none
    stSkillLevelData next;
    stSkillLevelData current;

    void fields(auto& c) { c(index, id, level, position, next, current); }
};

struct stSkillCost {
    uint8_t kind = 0; // 0 a skill, 1 an item
    int32_t index = 0; // index in the skill list, or number of the item's place in the bag

    void fields(auto& c) { c(kind, index); }
};

// Skills that aren't in the message stay as they are.
struct ZQCMD_CSC_SKILL_DATASC : Body<308, ZQCMD_CSC_SKILL_DATASC> {
    int8_t version = 0;
    int8_t second_version = 0;
    Array<stSkill, 128> skills;
    uint8_t total_count = 0;

    void fields(auto& c) { c(version, second_version, skills, total_count); }
};

struct ZQCMD_CS_ASK_SKILL_LEVELUPCS : Body<311, ZQCMD_CS_ASK_SKILL_LEVELUPCS> {
    // Id of the general whose innate skill is trained; -1: a skill from the player's list is trained.
    int32_t general_id = 0;
    int32_t skill = 0; // index in the player's list; for an innate skill, the skill's id
    Array<stSkillCost, 5> materials;

    void fields(auto& c) { c(general_id, skill, materials); }
};

struct ZQCMD_SC_RET_SKILL_LEVELUPSC : Body<312, ZQCMD_SC_RET_SKILL_LEVELUPSC> {
    uint32_t value = 0;
    int8_t result = 0; // 1: the skill gained a level

    void fields(auto& c) { c(value, result); }
};

struct ZQCMD_CSC_SKILL_COMPOUNDCS : Body<314, ZQCMD_CSC_SKILL_COMPOUNDCS> {
    Array<int32_t, 128> skills;

    void fields(auto& c) { c(skills); }
};

struct ZQCMD_CSC_SKILL_COMPOUNDSC : Body<314, ZQCMD_CSC_SKILL_COMPOUNDSC> {
    int8_t result = 0;
    uint16_t value = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(value);
    }
};

struct ZQCMD_CSC_SKILL_SOLDCS : Body<317, ZQCMD_CSC_SKILL_SOLDCS> {
    Array<uint32_t, 128> skills;

    void fields(auto& c) { c(skills); }
};

struct ZQCMD_CSC_SKILL_SOLDSC : Body<317, ZQCMD_CSC_SKILL_SOLDSC> {
    int8_t result = 0;
    uint32_t value = 0;

    void fields(auto& c)
    {
        c(result);
        if (result == 0)
            c(value);
    }
};

// Gives a skill to a general in the formation.
struct ZQCMD_CS_SKILL_ONCS : Body<610, ZQCMD_CS_SKILL_ONCS> {
    int32_t position = 0;
    int32_t skill = 0;

    void fields(auto& c) { c(position, skill); }
};

}
