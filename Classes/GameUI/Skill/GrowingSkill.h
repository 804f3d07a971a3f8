#pragma once

#include "ModelManager/skills/SkillUpgrade.h"

#include <array>
#include <optional>
#include <string>

// The current state of the skill that is being upgraded. The skill can be a general's or a pet's.
struct GrowingSkill {
    // Empty if the skill no longer exists or isn't in the table.
    static std::optional<GrowingSkill> find(const SkillUpgradeData& which);

    // One of the skill's values, now and at the next level.
    struct Gain {
        std::string title;
        int before, after;
    };

    eSkillUpItemType whose;
    std::string name, icon; // the icon is a path
    int grade;
    int level, exp; // the experience is the total since level 1
    int topLevel, openLevel; // the skill's highest level, and the highest that the player's own level allows
    int expPerSilver;
    std::array<std::optional<Gain>, 2> gains = {}; // empty at the highest level

    bool isAtTop() const { return level >= topLevel; }
    // The progress towards the next level if the skill gains `more` experience, from 0 to 100; 0 at the highest level.
    int percent(int more = 0) const;
    // The level that `more` experience leads to. It's at most `openLevel`, even if the skill is above that already.
    int levelWith(int more) const;
    int priceOf(int more) const; // price of `more` experience, in silver

private:
    int startOf(int level) const;
};
