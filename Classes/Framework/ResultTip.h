#pragma once

#include "Extensions/ZQCCBNode.h"

#include <span>

namespace CProto {
struct stHighlightMsgUnit;
}

// A headline and a line below it, which flash up to say how an upgrade or a purchase went. The animation starts when
// the tip is added to a screen.
//
//     ResultTip::show(*this, ResultTip::create(kTextDone));
//     listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { ResultTip::show(*this, ResultTip::ofServer()); });
class ResultTip : public ZQCCBNode {
public:
    static ResultTip* create(const DisplayText& headline, const DisplayText& detail = "");
    static ResultTip* create(std::span<const CProto::stHighlightMsgUnit> lines); // shows only the first two lines
    static ResultTip* ofServer(); // shows the lines that the last ZQCMD_SC_HIGHLIGHT_TIP contained

    // Shows a tip in the middle of a screen, and removes it when its animation ends. It replaces the previous tip. If
    // `tip` is null, the previous one is only removed.
    static void show(engine::Node& screen, ResultTip* tip, const engine::Callback<void()>& ended = {});

    void showOutcome(bool failed); // sets the headline's colour: grey if failed, else green
};
