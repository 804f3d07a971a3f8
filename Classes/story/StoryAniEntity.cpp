#include "story/StoryAniEntity.h"

#include "Base/GameSize.h"
#include "engine/action/actions.h"
#include "engine/base/format.h"
#include "engine/draw/sprite.h"

#include <optional>

using namespace engine;

namespace {

// Where an entity comes from and leaves to, for each STORY_ANI_TYPE. Distances are in widths and heights of the screen.
struct Way {
    std::optional<float> fromX = {}, toX = {}, y = {};
    Point scale { 1, 1 };

    bool moves() const { return fromX || y; }
    bool scales() const { return scale != Point { 1, 1 }; }
    Point place(std::optional<float> x, Point stay) const
    {
        return { x ? *x * kGameSize.width : stay.x, y ? *y * kGameSize.height : stay.y };
    }
    Action* towards(Point place, Point size) const
    {
        if (moves())
            return MoveTo::create(StoryAniEntity::kAniTime, place);
        return scales() ? ScaleTo::create(StoryAniEntity::kAniTime, size.x, size.y) : nullptr;
    }
};

const Way kWays[] = {
    {}, // no movement
    { .fromX = -0.5f, .toX = -0.7f }, // across the left edge
    { .fromX = 1.5f, .toX = 1.7f }, // across the right edge
    { .y = 1.5f }, // across the upper edge
    { .y = -0.5f }, // across the lower edge
    { .scale = { 0, 0 } }, // grow in width and height
    { .scale = { 1, 0 } }, // grow vertically
    { .scale = { 0, 1 } }, // grow horizontally
    {}, // fade, which StoryHead does itself
};

}

void StoryAniEntity::setAniParam(const STORY_ANI_PARAM& ani, Point stay)
{
    m_ani = ani;
    m_stayPos = stay;
    setPosition(stay);
}

void StoryAniEntity::startAniIn()
{
    auto& way = kWays[m_ani.inType];
    stopAllActions();
    setVisible(true);
    setScale(way.scale.x, way.scale.y);
    if (way.moves())
        setPosition(way.place(way.fromX, m_stayPos));
    if (auto* coming = way.towards(m_stayPos, { 1, 1 }))
        runAction(Sequence::create(coming, Call::create(Callback(this, &StoryAniEntity::onAniInFinished))));
    else
        onAniInFinished();
}

void StoryAniEntity::startAniOut()
{
    auto& way = kWays[m_ani.outType];
    stopAllActions();
    setScale(1);
    auto* going = way.towards(way.place(way.toX, m_stayPos), way.scale);
    runAction(Sequence::create(
        going ? going : Delay::create(kAniTime), Call::create(Callback(this, &StoryAniEntity::onAniOutFinished))));
}

void StoryAniEntity::onAniInFinished()
{
    m_aniState = ANI_STATE_SHOWN;
    setVisible(true);
    if (m_handler)
        m_handler->onAniInFinished(this);
}

void StoryAniEntity::onAniOutFinished()
{
    m_aniState = ANI_STATE_HIDDEN;
    if (m_handler)
        m_handler->onAniOutFinished(this);
}

Point storyPlace(int xPercent, int yPercent)
{
    return { kGameSize.width * float(xPercent) / 100, kGameSize.height * float(yPercent) / 100 };
}

// Looks for the frame in kStorySheet only, because other sheets have frames with the same names.
Node* storySprite(const std::string& frame)
{
    auto* sprite = Sprite::createWithFrame(FrameCache::find(format("%s#%s", kStorySheet, frame)));
    return sprite ? sprite : Node::create();
}
