#pragma once

#include <optional>
#include <string>

struct SkillMaterialData;

// What the player sees of an item or a spare skill that can be fed to a skill.
struct MaterialLook {
    static std::optional<MaterialLook> of(const SkillMaterialData& material); // none: it's gone

    std::string name, font, icon, description;
    int level = 0; // items have none
    std::string wearer = {}; // "Used by ..."
};
