#pragma once

#include "ModelManager/Power.h"

#include <cstdint>
#include <optional>

class SceneOwnerBase;
class ZQCCBNode;

// How a formation's screens show who stands in a place, in the player's own and in another player's.

struct PortraitMembers {
    const char *card, *name, *ratingGroup, *rating, *practice, *level, *expBar, *exp;
};
inline constexpr PortraitMembers kCardPortrait { "generalPinzhiNode", "generalName", "pingjiNode", "pingjiLv",
    "xiulianLevel", "generalLv", "g_expBar", "g_expValue" };
inline constexpr PortraitMembers kAssistPortrait { "yuanhuPinzhiNode", "yuanhu_name", "classlvNode", "pingjiLv",
    "yuanhu_xiulianLevel", "yuanhu_lv", "yuanhu_expbar", "y_expValue" };

// Card, name, rating and practice. A negative id is nobody.
void showPortraitOf(ZQCCBNode& file, const PortraitMembers& members, int generalId, int practice);
void showLevelOnly(ZQCCBNode& file, const PortraitMembers& members, int level); // where the experience isn't known

// In an assist's window: what he lends, or from which level on he will lend so many percent. No level: no assist.
void showAssistBonuses(
    ZQCCBNode& file, std::optional<int> level, int rate, const std::array<int64_t, kBaseAttributes>& bonuses);
void explainAssist(SceneOwnerBase& window); // its two hints
