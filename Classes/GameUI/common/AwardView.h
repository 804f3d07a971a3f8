#pragma once

#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQPlistManager.h"
#include "GameUI/common/AwardItem.h"

#include <span>

// A view with this tag still accepts new lines.
inline constexpr int kAwardViewTag = 5476;

// Shows a line each second. When the last one has faded, it notifies its owner or, without one, removes itself.
class AwardView : public engine::Node {
public:
    static AwardView* create(std::span<const AwardItem> items) { return engine::make<AwardView>(items); }
    using Node::init;
    virtual bool init(std::span<const AwardItem> items);

    void addItem(std::span<const AwardItem> items); // without starting to play
    void addItemPlay(std::span<const AwardItem> items); // plays after those that are pending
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
