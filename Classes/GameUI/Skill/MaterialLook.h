#pragma once

#include <optional>
#include <string>

struct SkillMaterialData;

// How an item or a spare skill looks to the player when it can be used to upgrade another skill.
struct MaterialLook {
    static std::optional<MaterialLook> of(const SkillMaterialData& material); // empty if the material no longer exists

    std::string name, font, icon, description;
    int level = 0; // 0 for items
    std::string wearer = {}; // "Used by ..." and the general's name
};
