#pragma once

#include "Model/skill.dynamic.pb.h"
#include "network/protocol/GeneralRecords.h"

// Copies the server's data about a skill's current and next level into the skill's record. The skill can be in the bag
// or belong to a general.
inline void setSkillLevels(
    skill::skilldata& skill, const CProto::stSkillLevelData& next, const CProto::stSkillLevelData& current)
{
    auto copy = [](const CProto::stSkillLevelData& told, skill::skillnextLeveldata& level) {
        level.set_costvalue(told.cost_value);
        level.set_exp(told.exp);
        level.set_limit_level(told.limit_level);
        level.mutable_descvalue()->Assign(told.desc_values.begin(), told.desc_values.end());
    };
    copy(next, *skill.mutable_upgrade_data());
    copy(current, *skill.mutable_current_data());
}
