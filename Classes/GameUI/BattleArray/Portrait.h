#pragma once

#include "ModelManager/Power.h"

#include <cstdint>
#include <optional>

class SceneOwnerBase;
class ZQCCBNode;

// Shows the generals of the player's own formation, and those of other players' formations.

// The names of the nodes in which a scene file shows a general.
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

// Shows how much the assist adds to the attributes of the general in the same column. An assist whose `level` is too
// low adds nothing. In that case, a text names the level from which the assist adds `rate` percent of its own
// attributes. `level` is empty if there's no assist.
void showAssistBonuses(
    ZQCCBNode& file, std::optional<int> level, int rate, const std::array<int64_t, kBaseAttributes>& bonuses);
void explainAssist(SceneOwnerBase& window); // makes the window's two help buttons show their explanations
