#pragma once

#include "ModelManager/league/XMBossManager.h"

#include <span>

class ZQCCBNode;

// The trial's rewards in a scene file's five places, "node_award01" and on.
namespace TrialAwards {

enum Detail { kIconsOnly, kWithNamesAndCounts };

// What an award of the stage table gives, or a share of it, rounded down. Nothing for an unknown one.
std::vector<XMBOSS_AWARD> ofTable(int awardId, uint32_t percent = 100);
void show(ZQCCBNode& file, std::span<const XMBOSS_AWARD> awards, Detail detail);

}
