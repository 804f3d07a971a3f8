#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct BossItem;
}

// The small cards of the bosses, 120 x 176: face, name, level and life. One looks asleep while the event is closed, and
// a beaten one says who beat it.
namespace ChuangGongBossItem {

// Fills the holders that the format names with 1 to 5. Unused ones are hidden.
void showAll(SceneOwnerBase& screen, const char* holders, const std::function<void(const CProto::BossItem&)>& tapped);

int lifePercent(const CProto::BossItem& boss);
void showFigure(ZQCCBNode& file, const std::string& sprite, const CProto::BossItem& boss); // hidden when it has none

}
