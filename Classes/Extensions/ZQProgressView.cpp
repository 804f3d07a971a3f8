/*
 * Shows a value as a bar, either set at once or animated, and moves up to two companions along
 * with its end. The rider is a child of the bar and is placed whenever setPercentage runs. The
 * spark is a sibling of the bar, so roll passes it to sweep, which gives it actions of its own
 * that run beside the bar's.
 */
#include "Extensions/ZQProgressView.h"

#include "engine/action/actions.h"
#include "engine/base/log.h"
#include "engine/scene/node_loader.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

bool ZQProgressView::init()
{
    setType(Bar);
    setMidpoint({ 0, 0.5f });
    setBarChangeRate({ 1, 0 });
    return ProgressTimer::init(Sprite::create());
}

void ZQProgressView::setFrame(SpriteFrame* frame)
{
    // Without a frame, the bar keeps its old picture and percentage.
    if (!frame)
        return log("ERROR: SpriteFrame NULL");
    getSprite()->initWithFrame(frame);
    setSprite(getSprite()); // updates the bar's own size
    setPercentage(0);
}

void ZQProgressView::AddParticle(const std::string& path)
{
    m_rider = ZQCCBNode::create(path);
    if (!m_rider)
        return;
    addChild(m_rider);
    // Runs the override again with the unchanged value, so that the new rider is placed and shown
    // or hidden at once.
    setPercentage(getPercentage());
}

void ZQProgressView::setPercentage(float percentage)
{
    ProgressTimer::setPercentage(percentage);
    if (!m_rider)
        return;
    auto size = getSprite()->getContentSize();
    // An empty or full bar has no moving end, so the rider is hidden at 0 and at 100.
    m_rider->setVisible(percentage > 0 && percentage < 100);
    // With a picture 200 wide and 25 percent, the rider is at x = 50, halfway up the bar.
    m_rider->setPosition(size.width * getPercentage() / 100, size.height / 2);
}

void ZQProgressView::roll(int from, int to, bool wrap, Node* spark, float sparkLift)
{
    stopAllActions();
    // In these cases there's no animation, and the spark isn't touched.
    if (from == to || from > 100)
        return setPercentage(float(to));
    // From 80 to 30, a wrapping bar runs from 80 to 100 and then from 0 to 30, half a second each.
    // Without `wrap` it runs from 0 to 30 in one second.
    if (wrap)
        runAction(Sequence::create(
            ProgressFromTo::create(0.5f, float(from), 100), ProgressFromTo::create(0.5f, 0, float(to))));
    else
        runAction(ProgressFromTo::create(1, from < to ? float(from) : 0, float(to)));
    if (spark)
        sweep(spark, from, to, wrap, getPositionY() + sparkLift);
}

// Moves the spark along with the bar's end. Both have the same parent, in which the bar is centred on x = 0.
void ZQProgressView::sweep(Node* spark, int from, int to, bool wrap, float y)
{
    const float width = getContentSize().width;
    // For a width of 200, 0 percent is at x = -100, 50 percent at 0 and 75 percent at 50.
    auto at = [&](int percent) { return Point { width * (float(percent) / 100 - 0.5f), y }; };
    std::vector<Action*> way;
    if (from < to)
        way = { MoveTo::create(1, at(to)) };
    else if (wrap)
        way = { MoveTo::create(0.5f, { width, y }), Place::create(at(0)), MoveTo::create(0.5f, at(to)) };
    else
        way = { Place::create(at(0)), MoveTo::create(1, at(to)) };
    way.push_back(Delay::create(0.5f));
    way.push_back(Call::create([](Node* node) { node->setVisible(false); }));

    // A sweep that is still running would otherwise go on moving the spark and hide it too early.
    spark->stopAllActions();
    spark->setVisible(true);
    spark->setPosition(at(from));
    spark->runAction(Sequence::create(way));
}

// This removes the rider too. A bar that is put on the stage again has no particle effect until
// AddParticle is called.
void ZQProgressView::onExit()
{
    removeAllChildren();
    ProgressTimer::onExit();
}

namespace {
struct ProgressLoader : NodeLoader {
    ProgressLoader()
    {
        for (const char* name : { "spriteFrame", "displayFrame" })
            property(name, Type::SpriteFrame, [](ZQProgressView& bar, SpriteFrame* frame) { bar.setFrame(frame); });
        property("labelAnchorPoint", Type::Point, [](Node& bar, Point anchor) { bar.setAnchorPoint(anchor); });
        property("blendFunc", Type::BlendFunc,
            [](ZQProgressView& bar, BlendFunc blend) { bar.getSprite()->setBlendFunc(blend); });
        // Scene files may contain these properties, which a bar ignores.
        property("preferedSize", Type::Size, [](Node&, Size) {});
        property("flip", Type::Flip, [](Node&, std::pair<bool, bool>) {});
    }
    Node* createNode() override { return ZQProgressView::create(); }
};
}

std::shared_ptr<NodeLoader> progressLoader()
{
    return std::make_shared<ProgressLoader>();
}
