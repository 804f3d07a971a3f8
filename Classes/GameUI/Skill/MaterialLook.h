#pragma once

#include <optional>
#include <string>

struct SkillMaterialData;

// What the player sees of an item or a spare skill that is offered as material for upgrading a skill.
struct MaterialLook {
    static std::optional<MaterialLook> of(const SkillMaterialData& material); // empty if the material no longer exists

    std::string name, font, icon, description;
    int level = 0; // 0 for items
    std::string wearer = {}; // "Used by ..." and the general's name
};
