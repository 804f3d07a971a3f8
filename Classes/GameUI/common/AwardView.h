#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQPlistManager.h"
#include "GameUI/common/AwardItem.h"

#include <span>

// The scene's AwardView has this tag as long as new lines can be added to it.
inline constexpr int kAwardViewTag = 5476;

// Shows lines of text, with a new line every second. When the last line has faded out, the view calls its callback.
// Without a callback, it removes itself.
class AwardView : public engine::Node {
public:
    static AwardView* create(std::span<const AwardItem> items) { return engine::make<AwardView>(items); }
    using Node::init;
    virtual bool init(std::span<const AwardItem> items);

    void addItem(std::span<const AwardItem> items); // adds lines, but doesn't start to show them
    void addItemPlay(std::span<const AwardItem> items); // shows the new lines, one per second, after all earlier lines
    void setCallBack(const engine::Callback<void(engine::Node*)>& done) { m_done = done; }

private:
    struct Line {
        engine::Ref<ZQCCBNode> node;
        std::string sound;
    };
    void animation();
    void animationCompleted(ZQCCBNode* line, const std::string& timeline);

    LoadedSheets m_marks { "publish/Common/UI/common_m.plist" };
    std::vector<Line> m_lines;
    size_t m_next = 0;
    bool m_playing = false;
    engine::Callback<void(engine::Node*)> m_done;
};
