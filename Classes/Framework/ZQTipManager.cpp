/*
 * Shows short messages over the game: running lines at the top, tips in the centre, effects and
 * help panels. Top and centre tips are queued: the Show functions only store them, and repeated
 * calls of Update put them on the screen one after another. The other kinds appear at once.
 * Visible tips belong to the view or scene they were added to; the manager holds top tips, centre
 * tips and effects by weak references, which become null when such a parent takes its tip along.
 */
#include "Framework/ZQTipManager.h"

#include "Base/GameSize.h"
#include "Base/TextForLog.h"
#include "Base/TextIds.h"
#include "Base/TimeText.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/node/clipping.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Extensions/LabelFit.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/CurrentScene.h"
#include "Framework/ResultTip.h"
#include "Framework/UntouchLayer.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQTipBox.h"
#include "Framework/ZQView.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr const char* kFont = "publish/font/youyuan.ttf";
constexpr float kTopTipSpeed = 64; // points a second
constexpr float kStripWidth = 640; // top tips start at the right end of this strip; x = 0 is its middle
constexpr int kCenterTipZ = 400, kHighlightZ = 400, kHelpZ = 400, kAwardsZ = 500, kAwardEffectZ = 1100;
constexpr size_t kWaitingTopTips = 64, kWaitingCenterTips = 5; // if more are waiting, the oldest is dropped
constexpr int kHints = 19; // the number of texts that the loading screen chooses from

ZQView* topView()
{
    return CGame::Instance() ? CGame::Instance()->TopView() : nullptr;
}

// The timer is an action of the node itself, so nothing has to be cancelled if the node goes
// earlier.
void removeAfter(Node* node, float seconds)
{
    node->runAction(Sequence::create({ Delay::create(seconds), RemoveSelf::create() }));
}

// With a null `next`, this only removes the shown node. `shown` may already be null because its
// parent was destroyed.
void replace(WeakRef<ZQCCBNode>& shown, ZQCCBNode* next)
{
    if (shown)
        shown->removeFromParent();
    shown = next;
}

}

const STR_CONST Dialog::kUsualTitle = kTextDialogTitle;

ZQTipManager* ZQTipManager::Instance()
{
    // Never destroyed, so the callbacks to it that actions and buttons hold stay valid.
    static auto* manager = new ZQTipManager;
    return manager;
}

void ZQTipManager::Update()
{
    // While blocked, new tips still queue up and visible ones run on; only the start of further
    // tips waits.
    if (m_blocked)
        return;
    if (!m_topTip && !m_topTips.empty())
        startTopTip();
    const bool isTurnOver = !m_centerTip || Clock::steady() >= m_centerTurnEnds;
    // The tip leaves the queue only if it was really shown. Without a view, it stays in front and
    // is tried again at the next call.
    if (isTurnOver && !m_centerTips.empty() && showCenterTip(m_centerTips.front()))
        m_centerTips.pop_front();
}

// Tips at the top

void ZQTipManager::ShowTopTip(const std::string& text, int clipWidth, bool rich)
{
    // With 65 entries, the one on the screen and 64 waiting, the second is dropped before the new
    // one is added, so the queue never grows beyond 65. The first must stay, because
    // topTipFinished removes the front entry.
    if (m_topTips.size() > kWaitingTopTips)
        m_topTips.erase(m_topTips.begin() + 1); // keeps the first one, which is on the screen
    m_topTips.push_back({ ZQStringTool::Replace(text, "\n", " "), clipWidth, rich });
}

void ZQTipManager::startTopTip()
{
    if (!scene())
        return;
    auto& tip = m_topTips.front();
    auto* strip = ZQCCBNode::create("publish/Common/UI/toptip.ccbi");
    auto* place = strip ? strip->FindNodeByName("toptip_clip_node") : nullptr;
    auto* text = tip.rich ? ZQText::Create(tip.text, 1000, 23, -1) : nullptr;
    auto* line = text ? text : static_cast<Node*>(Label::create(tip.text, kFont, 22));
    if (!place || !line) {
        // A tip that can't be built is dropped, or else it would block all tips after it.
        m_topTips.pop_front();
        return;
    }
    auto size = place->getContentSize();
    auto* stencil = ColorLayer::create(0, 0, 0, 1, size);
    stencil->setPosition(-size.width / 2, 0);
    auto* clip = ClippingNode::create(stencil);
    place->addChild(clip);
    clip->addChild(line);

    if (!tip.rich)
        line->setAnchorPoint({ 0, 0.5f });
    float y = tip.rich ? (size.height + line->getContentSize().height) / 2 : size.height / 2;
    // The line must travel its own width plus that of the strip. A plain text 200 wide without a
    // clip width goes 840 points in about 13 seconds, from x = 320 to -520, where its right end
    // has just reached the strip's left end at -320. A positive `clipWidth` replaces the strip's
    // width for plain text only.
    float way = (text ? float(text->GetMaxWidth()) : line->getContentSize().width)
        + (tip.clipWidth > 0 && !tip.rich ? float(tip.clipWidth) : kStripWidth);
    line->setPosition(kStripWidth / 2, y);
    line->runAction(Sequence::create({ MoveTo::create(way / kTopTipSpeed, { kStripWidth / 2 - way, y }),
        Call::create([this] { topTipFinished(); }) }));
    strip->setPosition(m_tickerPosition);
    scene()->getTickerLayer()->addChild(strip);
    m_topTip = strip;
}

void ZQTipManager::topTipFinished()
{
    // The finished tip has kept its place in the queue until now. With both the entry and the
    // strip gone, the next Update can start another tip.
    m_topTips.pop_front();
    replace(m_topTip, nullptr);
}

void ZQTipManager::CloseTopTip()
{
    m_topTips.clear();
    replace(m_topTip, nullptr);
}

void ZQTipManager::SetTickerPosition(Point position)
{
    // Stored even if no tip is running, because startTopTip places the next strip there.
    m_tickerPosition = position;
    if (m_topTip)
        m_topTip->setPosition(position);
}

// Tips in the centre

void ZQTipManager::ShowCenterTip(const DisplayText& text, float seconds)
{
    // One value for all centre tips: the latest call also decides how long those already waiting
    // will stay.
    m_centerTipTime = seconds;
    if (m_centerTips.empty())
        // The new tip replaces the visible one at once. It has to wait only if other tips are already waiting.
        m_centerTurnEnds = 0;
    else if (m_centerTips.back() == text.str())
        return;
    if (m_centerTips.size() >= kWaitingCenterTips)
        m_centerTips.pop_front();
    m_centerTips.push_back(text);
}

bool ZQTipManager::showCenterTip(const std::string& text)
{
    auto* view = topView();
    auto* node = view ? ZQCCBNode::create("publish/Common/UI/tips_small02.ccbi") : nullptr;
    auto* label = node ? node->member<Label>("tipString") : nullptr;
    // Checked before the old tip is removed, so a failure leaves the old tip visible and the queue
    // as it was.
    if (!label)
        return false;
    replace(m_centerTip, node);
    log("Tip: %s", textForLog(text));
    label->setString(text);
    shrinkToFit(*label);
    node->setPosition(kGameMiddle);
    view->addChild(node, kCenterTipZ);
    node->runAnimationByName("Default Timeline");
    const float needed = 1 + readingSeconds(text); // a second to notice the tip
    // The turn can end before the tip disappears. If `needed` is 3 and the requested time is 5, a
    // waiting tip may take over after 3 seconds; if none comes, this one stays for 5.
    m_centerTurnEnds = Clock::steady() + needed;
    removeAfter(node, std::max(m_centerTipTime, needed));
    return true;
}

void ZQTipManager::DoShowLastCenterTip()
{
    // Takes the newest waiting tip without regard to the current turn or to blocking. Older ones
    // keep waiting.
    if (!m_centerTips.empty() && showCenterTip(m_centerTips.back()))
        m_centerTips.pop_back();
}

void ZQTipManager::CloseCenterTip()
{
    // Waiting tips are kept, and the next one needn't wait for the closed tip's turn to end.
    replace(m_centerTip, nullptr);
}

// Effects

void ZQTipManager::ShowAwardEffect(
    const DisplayText& title, const std::string& content, std::optional<Point> place, float seconds)
{
    auto* view = topView();
    if (!view)
        return;
    auto* node = ResultTip::create(title, content);
    // Also removes the previous effect if the new one couldn't be created.
    replace(m_award, node);
    if (!node)
        return;
    node->setPosition(place.value_or(kGameMiddle));
    view->addChild(node, kAwardEffectZ);
    removeAfter(node, std::max(seconds, readingSeconds(title.str() + content)));
}

void ZQTipManager::ShowHighlightTip(ZQView* view)
{
    m_highlightView = view;
    auto* node = scene() ? ResultTip::ofServer() : nullptr;
    replace(m_highlight, node);
    if (!node)
        return;
    // The scene itself isn't shifted to the game's position on the device as views are, so the
    // offset is added here.
    node->setPosition(CGame::Instance()->getScreenScale() + kGameMiddle);
    scene()->addChild(node, kHighlightZ);
    node->setAnimationCompletedCallback(Callback(this, &ZQTipManager::highlightEnded));
}

void ZQTipManager::highlightEnded(ZQCCBNode*, const std::string&)
{
    replace(m_highlight, nullptr);
    // The member is cleared before the call, so that the view can start another highlight from its
    // callback without losing it. The local reference keeps the view alive meanwhile.
    Ref<ZQView> view = std::exchange(m_highlightView, nullptr).get();
    if (view)
        view->effectCallBackFunc();
}

void ZQTipManager::showCustomAwardTip(Node* awards)
{
    auto* view = topView();
    if (!view || !awards)
        return;
    awards->setPosition(kGameMiddle);
    view->addChild(awards, kAwardsZ);
}

// Help

ZQTipBox* ZQTipManager::ShowTipAdapt(
    const std::string& text, Point position, bool rich, Point anchor, std::optional<Size> dimensions)
{
    auto* box = ZQTipBox::create(text, 24, position, rich, anchor, dimensions);
    m_tipBox = box;
    if (auto* view = topView())
        view->addChild(box);
    return box;
}

ZQTipBox* ZQTipManager::getTipBox() const
{
    // A closed bubble may still be referenced here; only one with a parent counts as open.
    return m_tipBox && m_tipBox->getParent() ? m_tipBox.get() : nullptr;
}

void ZQTipManager::ShowShuXin()
{
    showHelp("publish/Common/UI/5lingshuxing.ccbi", { "closeBtn", "closebtn2" });
}

void ZQTipManager::ShowJianbaoTip()
{
    showHelp("publish/ui/youli/tip_jtjb.ccbi", { "btn_close" });
}

void ZQTipManager::showHelp(const char* file, std::initializer_list<const char*> closeButtons)
{
    auto* panel = ZQCCBNode::create(file);
    ENGINE_ASSERT(panel, "con't find the ccbi.");
    // The first button in the list is required, because without it the panel might have no way to
    // be closed. The others are optional.
    if (!panel || !scene() || !panel->member<Button>(*closeButtons.begin()))
        return;
    for (auto* name : closeButtons)
        if (auto* button = panel->optionalMember<Button>(name)) {
            button->setTouchPriority(kDialogButtonPriority);
            button->addTarget(Callback(this, &ZQTipManager::closeHelp), kTouchUpInside);
        }
    auto* layer = UntouchLayer::create();
    panel->setPosition(CGame::Instance()->getScreenScale() + kGameMiddle);
    layer->addChild(panel);
    // The previous panel goes only now that the new one is complete, so a failure above leaves it
    // open.
    if (m_help)
        m_help->removeFromParent();
    m_help = layer;
    scene()->addChild(layer, kHelpZ);
}

void ZQTipManager::closeHelp(Object*, int)
{
    if (m_help)
        m_help->removeFromParent();
    m_help = nullptr;
}

// The hints need consecutive ids. A random value of 2^30 gives 0.5 * 19 = 9.5, which is cut to 9
// and selects the tenth hint.
const std::string& ZQTipManager::GetLoadingTip()
{
    // Returns one of 19 hints. On very rare occasions, it returns the text after them, kTextLastHint, because the
    // division can round up to 1.
    return StringManager::GetString(kTextFirstHint + int(float(Random::next()) / 0x1p31f * kHints));
}
