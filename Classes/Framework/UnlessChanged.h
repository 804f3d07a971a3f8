#pragma once

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"

// A player agrees to the question that they have read. While it's open, the server may change the price or the amount,
// or take the item away. So the function behind "OK" captures values. Where its request can't include them all, this
// compares what the question is about. If that has changed, nothing is done, and a tip says so.
//
//     confirm(kTextReallyRefuseAll, unlessChanged(applicants, [] { refuseAll(); }));
template <std::invocable About>
std::function<void()> unlessChanged(About about, std::function<void()> action)
{
    return [about, before = about(), action = std::move(action)] {
        if (about() == before)
            action();
        else
            ZQTipManager::Instance()->ShowCenterTip(kTextChangedMeanwhile, 3);
    };
}
