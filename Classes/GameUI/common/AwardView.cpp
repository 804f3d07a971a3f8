/*
 * Queues award lines and starts the next one after a second. addItem builds the nodes and stores
 * them in m_lines; animation() shows the one at m_next, then schedules itself again until none is
 * left. The last line may still be fading out by then, so animationCompleted ends the view only
 * when that line reports.
 */
#include "GameUI/common/AwardView.h"

#include "Base/AudioManager.h"
#include "engine/action/actions.h"

using namespace engine;

bool AwardView::init(std::span<const AwardItem> items)
{
    addItemPlay(items);
    return true;
}

void AwardView::addItem(std::span<const AwardItem> items)
{
    for (auto& item : items) {
        auto* line = ZQCCBNode::create("publish/Common/UI/jiangli.ccbi");
        if (!line)
            continue;
        line->setLableTTF("jiangli_text", item.text());
        if (!item.icon.empty())
            line->setSprite("jiangli_icon", item.icon);
        if (item.mark != AwardItem::kNoMark) {
            line->setSpriteFrame(
                "yuan", item.mark == AwardItem::kSoulMark ? "yuanshen_jb.png" : "zhuangbeisuipian.png");
            line->setChildVisible("nodeflag", true);
        }
        line->setAnimationCompletedCallback(Callback(this, &AwardView::animationCompleted));
        m_lines.push_back({ line, item.sound });
    }
}

void AwardView::addItemPlay(std::span<const AwardItem> items)
{
    addItem(items);
    if (!m_playing)
        animation();
}

void AwardView::animation()
{
    m_playing = m_next < m_lines.size();
    // Clearing the tag keeps a lookup by kAwardViewTag from finding a view whose queue has run
    // out.
    if (!m_playing)
        return setTag(0);
    auto& line = m_lines[m_next++];
    addChild(line.node);
    runAction(Sequence::create(Delay::create(1), Call::create(Callback(this, &AwardView::animation))));
    AudioManager::Instance()->PlayEffect(line.sound);
}

void AwardView::animationCompleted(ZQCCBNode* line, const std::string&)
{
    if (line != m_lines.back().node)
        return;
    setTag(0);
    m_playing = false;
    // The callback may destroy this view and m_done with it, so a copy is called.
    if (auto done = m_done)
        done(this);
    else
        removeFromParent();
}
