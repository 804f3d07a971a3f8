#pragma once

#include "ModelManager/campaign/PveTree.h"

#include <algorithm>

// How many fights a sweep of a stage would make today.
struct SweepOffer {
    explicit SweepOffer(const ZQStageInfo& stage)
        : fightsAllowed(std::max(stage.m_fightsMaxStatic, stage.m_fightsMax))
        , fromExtra(stage.m_fightsUsed >= fightsAllowed)
    {
        const int extra = stage.m_fightsLeft >= stage.m_fightsMax ? stage.m_fightsLeft : 0;
        count = std::min(fromExtra ? extra : fightsAllowed - stage.m_fightsUsed, stage.m_fightsMaxStatic);
    }

    bool isLimited() const { return fightsAllowed >= 0; }
    int shownCount() const { return isLimited() ? count : 10; }
    bool costsGold() const { return fromExtra && count > 0; }

    int fightsAllowed; // negative: no limit
    bool fromExtra; // the day's own fights are used up; these are the VIP level's extra ones
    int count; // negative without a limit
};
