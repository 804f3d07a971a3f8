#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct BossItem;
}

// Small cards of the bosses, 120 x 176 points, with portrait, name, level and life. While the event is closed, a boss
// is shown asleep. A defeated boss's card names the player who defeated it.
namespace ChuangGongBossItem {

// Shows a card for each boss. `holders` is a format string for the names of the five holders, such as "boss0%d" for
// "boss01" to "boss05". Holders without a boss are hidden.
void showAll(SceneOwnerBase& screen, const char* holders, const std::function<void(const CProto::BossItem&)>& tapped);

int lifePercent(const CProto::BossItem& boss);
// Hides the sprite if the boss has no picture.
void showFigure(ZQCCBNode& file, const std::string& sprite, const CProto::BossItem& boss);

}
