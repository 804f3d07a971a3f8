#pragma once

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"

// For the "OK" of a question to the player. While the question is open, the server may change the price or the amount,
// or take the item away. Usually the action captures the values that the player has read, and sends them with the
// request. If the request has no room for them, use this: it runs the action only if `about` still returns the same
// value, and otherwise shows a tip.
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
