#pragma once

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"

// Returns a function for a dialog's "OK" button. It runs `action` only if `about` still returns what it returned when
// the dialog opened, and otherwise shows a tip. Use it if the request can't carry the price or the amount that the
// player has read: the server may change them while the dialog is open.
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
