#pragma once

#include "ModelManager/league/XMBossManager.h"

#include <span>

class ZQCCBNode;

// Shows rewards of the trial in the members "node_award01" to "node_award05" of a scene file.
namespace TrialAwards {

enum Detail { kIconsOnly, kWithNamesAndCounts };

// Returns the things in an award of the stage table. Each thing's count is reduced to `percent` of the full count, and
// rounded down. Empty if there's no such award.
std::vector<XMBOSS_AWARD> ofTable(int awardId, uint32_t percent = 100);
void show(ZQCCBNode& file, std::span<const XMBOSS_AWARD> awards, Detail detail);

}
