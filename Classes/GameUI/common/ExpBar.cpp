/*
 * Computes a bar's percentage, writes it with its label, and builds the action that moves the bar
 * after a gain.
 */
#include "GameUI/common/ExpBar.h"

#include "engine/action/actions.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQNumberTo.h"

#include <algorithm>

using namespace engine;

int ExpBar::percent(int64_t part, int64_t whole)
{
    // The part is clamped before the division, so 150 of 120 gives 100 and a negative part gives
    // 0. 50 of 120 is rounded down to 41.
    return whole > 0 ? int(std::clamp<int64_t>(part, 0, whole) * 100 / whole) : 0;
}

void ExpBar::show(ZQCCBNode& file, const std::string& bar, const std::string& label, int64_t exp, int64_t needed)
{
    file.setProgress(bar, percent(exp, needed));
    file.setLableTTF(label, format("%d/%d", exp, needed));
}

Action* ExpBar::roll(Gain gain, float seconds, const Callback<void()>& onLevelUp)
{
    if (!gain.levelUp) // experience never decreases, so the bar never moves backwards
        return ZQNumberFromTo::create(seconds, std::min(gain.from, gain.to), gain.to);
    // For { 90, 20, true } and 0.5 seconds, the bar goes from 90 to 100 and then from 0 to 20, in
    // 0.25 seconds each.
    return Sequence::create(ZQNumberFromTo::create(seconds / 2, gain.from, 100), Call::create(onLevelUp),
        ZQNumberFromTo::create(seconds / 2, 0, gain.to));
}
