#pragma once
#include "SharedRecords.h"

// Records of generals, their growth and the formation. Attributes are in the order health, attack, defence, spirit,
// speed.
namespace CProto {

// The values of one level of a skill.
struct stSkillLevelData {
    int32_t cost_value = 0; // how much experience the player can add to the skill for each silver
    List<int32_t> desc_values; // values for the placeholders in the skill's description
    int32_t exp = 0;
    int8_t limit_level = 0; // the player level that this skill level requires

    void fields(auto& c) { c(cost_value, desc_values, exp, limit_level); }
};

struct stSkillEx {
    uint32_t id = 0;
    uint8_t level = 0;
    stSkillLevelData next;
    stSkillLevelData current;

    void fields(auto& c) { c(id, level, next, current); }
};

// How much kungfu has added to an attribute, and how much it can add at most.
struct stAttr {
    uint32_t value = 0;
    uint32_t max_value = 0;

    void fields(auto& c) { c(value, max_value); }
};

struct stGeneralFateAddition {
    proto_string<> name;
    stQhtml desc;
    int8_t is_open = 0; // not 0: the fate is in effect

    void fields(auto& c) { c(name, desc, is_open); }
};

struct stGeneralData {
    int16_t container_index = 0; // identifies the general among those that the player owns
    int16_t general_id = 0;
    int16_t level = 0;
    uint32_t exp = 0;
    int8_t star = 0;
    int8_t practice_level = 0;
    uint32_t practice_growth_value = 0;
    uint32_t extra = 0;
    uint32_t extra2 = 0;
    Array<uint32_t, 5> base_attributes;
    Array<uint32_t, 5> attributes;
    Array<uint32_t, 6> element_attributes;
    Array<uint32_t, 7> special_attributes;
    stSkillEx default_skill;
    stSkillEx assist_skill;
    Array<uint8_t, 6> fixed_fates; // a bit for each fixed fate, set while the fate is active
    List<stGeneralFateAddition> fate_additions;
    uint32_t combat_power = 0;
    uint32_t exp_max = 0;
    uint16_t kungfu_points = 0;
    uint32_t used_kungfu_points = 0;
    Array<stAttr, 5> kungfu_attributes;

    void fields(auto& c)
    {
        c(container_index, general_id, level, exp, star, practice_level, practice_growth_value, extra, extra2);
        c(base_attributes, attributes, element_attributes, special_attributes, default_skill, assist_skill);
        c(fixed_fates, fate_additions, combat_power, exp_max, kungfu_points, used_kungfu_points, kungfu_attributes);
    }
};

// A general that the player owned once and no longer has.
struct stLostGeneralData {
    int16_t container_index = 0;
    int16_t general_id = 0;

    void fields(auto& c) { c(container_index, general_id); }
};

// How many souls of a general the player has. With enough souls, the player can summon the general.
struct stGeneralSoulData {
    int16_t general_id = 0;
    int32_t count = 0;

    void fields(auto& c) { c(general_id, count); }
};

struct stBattleArrayEquip {
    int16_t index = 0; // which piece of equipment is worn, as its index in the bag; -1: none

    void fields(auto& c) { c(index); }
};

// One column ("grid") of the formation. An index or id of -1 means none.
struct stBattleArrayGeneral {
    int16_t general_id = 0;
    int16_t assist_id = 0; // -2: the place is still locked
    int16_t skill = 0; // index in the player's list of skills
    Array<stBattleArrayEquip, 4> equips;
    Array<stBattleArrayEquip, 4> assist_equips;

    void fields(auto& c) { c(general_id, assist_id, skill, equips, assist_equips); }
};

struct stBattleArray {
    Array<stBattleArrayGeneral, 5> grids;

    void fields(auto& c) { c(grids); }
};

// One card of a tenfold draw.
struct st10DrawResult {
    int16_t general_id = 0; // negative: no card
    uint8_t souls = 0;

    void fields(auto& c) { c(general_id, souls); }
};

// How a training would change one attribute.
struct AttrAltered {
    uint8_t attribute = 0; // 0 health, 1 attack, 2 defence, 3 spirit, 4 speed
    int16_t change = 0;

    void fields(auto& c) { c(attribute, change); }
};

// An item that the player gets back when one general passes kungfu on to another.
struct TransmitItemReturn {
    uint32_t item = 0;
    int32_t count = 0;

    void fields(auto& c) { c(item, count); }
};

}
