#pragma once

#include "ModelManager/skills/SkillUpgrade.h"

#include <array>
#include <optional>
#include <string>

// The skill that is being upgraded, be it a general's or a pet's, as it is at this moment.
struct GrowingSkill {
    static std::optional<GrowingSkill> find(const SkillUpgradeData& which); // none: it's gone, or not in the table

    // One of the skill's values, at this level and at the next.
    struct Gain {
        std::string title;
        int before, after;
    };

    eSkillUpItemType whose;
    std::string name, icon; // a picture's path
    int grade;
    int level, exp; // the experience counts from level 1
    int topLevel, openLevel; // the skill's highest level, and the highest that the player's level allows
    int expPerSilver;
    std::array<std::optional<Gain>, 2> gains = {}; // none at the top

    bool isAtTop() const { return level >= topLevel; }
    int percent(int more = 0) const; // progress within the present level, 0 to 100; 0 at the top
    int levelWith(int more) const; // never above `openLevel`, even if the skill already is
    int priceOf(int more) const; // silver

private:
    int startOf(int level) const;
};
