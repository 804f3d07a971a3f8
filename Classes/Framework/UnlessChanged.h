#pragma once

#include "Base/TextIds.h"
#include "Framework/ZQTipManager.h"

// What a player agrees to is the sentence that he has read. While it stands, the server may tell of more, of another
// price, or that the thing is gone. So the deed behind "OK" holds values; and where its request can't name them all,
// this compares what the sentence speaks of. If that has changed, nothing is done, and a tip says so.
//
//     confirm(kTextReallyRefuseAll, unlessChanged(applicants, [] { refuseAll(); }));
template <std::invocable About>
std::function<void()> unlessChanged(About about, std::function<void()> deed)
{
    return [about, before = about(), deed = std::move(deed)] {
        if (about() == before)
            deed();
        else
            ZQTipManager::Instance()->ShowCenterTip(kTextChangedMeanwhile, 3);
    };
}
