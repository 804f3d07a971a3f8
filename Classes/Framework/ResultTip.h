#pragma once

#include "Extensions/ZQCCBNode.h"

#include <span>

namespace CProto {
struct stHighlightMsgUnit;
}

// A headline and a line below it that flash up, to tell how an upgrade or a purchase went. It plays once it's on stage.
//
//     ResultTip::show(*this, ResultTip::create(kTextDone));
//     listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [this] { ResultTip::show(*this, ResultTip::ofServer()); });
class ResultTip : public ZQCCBNode {
public:
    static ResultTip* create(const DisplayText& headline, const DisplayText& detail = "");
    static ResultTip* create(std::span<const CProto::stHighlightMsgUnit> lines); // only the first two lines are shown
    static ResultTip* ofServer(); // the lines that the server sent last

    // Shows a tip in the middle of a screen until it has played. It replaces the previous one, and may be null.
    static void show(engine::Node& screen, ResultTip* tip, const engine::Callback<void()>& ended = {});

    void showOutcome(bool failed); // the headline in green or in grey
};
