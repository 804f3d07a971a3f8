#pragma once

#include "ModelManager/Power.h"

#include <cstdint>
#include <optional>

class SceneOwnerBase;
class ZQCCBNode;

// These functions show generals in their places in a formation. The formation can be the player's or another player's.
// PortraitMembers names the members of the scene file that they fill.

struct PortraitMembers {
    const char *card, *name, *ratingGroup, *rating, *practice, *level, *expBar, *exp;
};
inline constexpr PortraitMembers kCardPortrait { "generalPinzhiNode", "generalName", "pingjiNode", "pingjiLv",
    "xiulianLevel", "generalLv", "g_expBar", "g_expValue" };
inline constexpr PortraitMembers kAssistPortrait { "yuanhuPinzhiNode", "yuanhu_name", "classlvNode", "pingjiLv",
    "yuanhu_xiulianLevel", "yuanhu_lv", "yuanhu_expbar", "y_expValue" };

// Shows the general's card, name, rating and practice. A negative id shows an empty place.
void showPortraitOf(ZQCCBNode& file, const PortraitMembers& members, int generalId, int practice);
// For other players' generals, whose experience isn't known.
void showLevelOnly(ZQCCBNode& file, const PortraitMembers& members, int level);

// Shows in an assist's window which bonuses the assist gives. If the assist's level is still too low, the window shows
// the level from which the assist gives `rate` percent. `level` is empty if there's no assist.
void showAssistBonuses(
    ZQCCBNode& file, std::optional<int> level, int rate, const std::array<int64_t, kBaseAttributes>& bonuses);
void explainAssist(SceneOwnerBase& window); // fills in the window's two hints
