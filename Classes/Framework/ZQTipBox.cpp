/*
 * Builds a text bubble around a given point and closes it when a touch ends. `init` lays out the
 * label first, because the bubble picture takes its size from the finished text, and then places
 * both relative to the anchor. Closing detaches the bubble from its parent and tells the delegate,
 * if there is one.
 */
#include "Framework/ZQTipBox.h"

#include "engine/draw/frame.h"
#include "engine/draw/nine_slice.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/CGame.h"
#include "Framework/UntouchLayer.h"
#include "Framework/ZQView.h"

using namespace engine;

namespace {
constexpr Size kRim { 40, 16 }; // the bubble's margins around its text, both sides together
constexpr float kWidest = 560; // longer lines are wrapped
}

ZQTipBox* ZQTipBox::create(
    const std::string& text, float fontSize, Point position, bool rich, Point anchor, std::optional<Size> dimensions)
{
    return make<ZQTipBox>(text, fontSize, position, rich, anchor, dimensions);
}

bool ZQTipBox::init(
    const std::string& text, float fontSize, Point position, bool rich, Point anchor, std::optional<Size> dimensions)
{
    if (!ColorLayer::init(0, 0, 0, 0))
        return false;
    m_label = ZQTalkLabelTTF::create();
    m_label->setRich(rich);
    m_label->setShowAll(true);
    m_label->setFontSize(fontSize);
    m_label->setAnchorPoint(anchor);
    if (dimensions)
        m_label->setDimensions(*dimensions);
    // The width can be measured only once the text is set: a line of 700 points is then wrapped at
    // 560, while one of 300 keeps its width.
    setString(text);
    if (!dimensions && m_label->getContentSize().width > kWidest)
        m_label->setDimensions({ kWidest, 0 });

    auto size = m_label->getContentSize();
    if (auto* bubble = NineSlice::createWithFrameName("tips.png")) {
        bubble->setAnchorPoint(anchor);
        bubble->setPreferredSize({ size.width + kRim.width, size.height + kRim.height });
        // Leaves half of the rim on each side of the text. With the anchor { 0, 0 }, the shift is
        // { -20, -8 }, so the bubble starts 20 points left of the text and 8 below it.
        bubble->setPosition(position + Point { (anchor.x - 0.5f) * kRim.width, (anchor.y - 0.5f) * kRim.height });
        addChild(bubble);
    }
    // A label with rich text ignores its anchor point: its position is always the middle of its upper edge. `hanging`
    // leads from `position` to that point.
    Point hanging { (0.5f - anchor.x) * size.width, (1 - anchor.y) * size.height };
    m_label->setPosition(rich ? position + hanging : position);
    addChild(m_label, 10);
    setTouchEnabled(true);
    return true;
}

void ZQTipBox::setString(const std::string& text)
{
    m_label->setFontFillColor(Color::fromArgb(kInk));
    m_label->setTalkMsg(text, kInk);
    m_label->setTouchEnable(false);
}

void ZQTipBox::setFontFillColor(Color color)
{
    m_label->setFontFillColor(color);
}

void ZQTipBox::checkAutoRemove()
{
    // The delegate or the removal may drop the last other reference, but members are still read
    // after the delegate's call.
    Ref<ZQTipBox> keep(this);
    if (m_delegate)
        m_delegate->onTipBoxClosed();
    // The flag is only the cleanup argument: the bubble leaves its parent either way.
    removeFromParent(m_autoRemove);
}

void ZQTipBox::ccTouchEnded(Touch*)
{
    removeFromParent(m_autoRemove); // the touch dispatcher keeps this node alive until the function returns
    if (m_delegate)
        m_delegate->onTipBoxClosed();
}

void ZQTipBox::reshow()
{
    // A bubble that still has a parent is left where it is, since a node can't have two.
    auto* view = CGame::Instance() ? CGame::Instance()->TopView() : nullptr;
    if (view && !getParent())
        view->addChild(this);
}

void ZQTipBox::registerWithTouchDispatcher()
{
    TouchDispatcher::get().add(this, kDialogButtonPriority, true);
}
