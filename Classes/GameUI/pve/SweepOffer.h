#pragma once

#include "ModelManager/campaign/PveTree.h"

#include <algorithm>

// How many fights of a stage the player can sweep today, that is, win at once without watching them.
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

    int fightsAllowed; // no limit if negative
    // Whether the player is offered the extra fights of their VIP level, because the day's normal fights are used up.
    bool fromExtra;
    int count; // how many fights the next sweep includes; negative if there's no limit
};
