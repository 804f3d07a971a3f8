#pragma once

#include "ModelManager/Power.h"

#include <cstdint>
#include <optional>

class SceneOwnerBase;
class ZQCCBNode;

// How screens show the general in a formation's place, be it the player's own formation or another player's.

struct PortraitMembers {
    const char *card, *name, *ratingGroup, *rating, *practice, *level, *expBar, *exp;
};
inline constexpr PortraitMembers kCardPortrait { "generalPinzhiNode", "generalName", "pingjiNode", "pingjiLv",
    "xiulianLevel", "generalLv", "g_expBar", "g_expValue" };
inline constexpr PortraitMembers kAssistPortrait { "yuanhuPinzhiNode", "yuanhu_name", "classlvNode", "pingjiLv",
    "yuanhu_xiulianLevel", "yuanhu_lv", "yuanhu_expbar", "y_expValue" };

// Card, name, rating and practice. A negative id is an empty place.
void showPortraitOf(ZQCCBNode& file, const PortraitMembers& members, int generalId, int practice);
void showLevelOnly(ZQCCBNode& file, const PortraitMembers& members, int level); // where the experience isn't known

// In an assist's window: the bonuses that he lends, or the level from which he will lend `rate` percent. No level: no
// assist.
void showAssistBonuses(
    ZQCCBNode& file, std::optional<int> level, int rate, const std::array<int64_t, kBaseAttributes>& bonuses);
void explainAssist(SceneOwnerBase& window); // its two hints
