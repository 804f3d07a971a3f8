#pragma once
#include "GeneralRecords.h"

// The player's skills: list, levels, composing, selling. Requests name a skill by its index in the list.
namespace CProto {

struct stSkill {
    uint8_t index = 0;
    int32_t id = 0; // -1: the skill is gone
    uint8_t level = 0;
    int16_t position = 0; // formation position of the general who wears it; negative: not worn
    stSkillLevelData next;
    stSkillLevelData current;

    void fields(auto& c) { c(index, id, level, position, next, current); }
};

struct stSkillCost {
    uint8_t kind = 0; // 0 a skill, 1 an item
    int32_t index = 0; // position in the skill list, or grid in the bag

    void fields(auto& c) { c(kind, index); }
};

// Skills that the message doesn't list stay as they are.
struct ZQCMD_CSC_SKILL_DATASC : Body<308, ZQCMD_CSC_SKILL_DATASC> {
    int8_t version = 0;
    int8_t second_version = 0;
    Array<stSkill, 128> skills;
    uint8_t total_count = 0;

    void fields(auto& c) { c(version, second_version, skills, total_count); }
};

struct ZQCMD_CS_ASK_SKILL_LEVELUPCS : Body<311, ZQCMD_CS_ASK_SKILL_LEVELUPCS> {
    int32_t general_id = 0; // the general whose own skill is trained; -1: a skill of the player's list
    int32_t skill = 0; // index in the player's list or, for a general's own skill, its id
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

// Gives a general of the formation a skill to wear.
struct ZQCMD_CS_SKILL_ONCS : Body<610, ZQCMD_CS_SKILL_ONCS> {
    int32_t position = 0;
    int32_t skill = 0;

    void fields(auto& c) { c(position, skill); }
};

}
