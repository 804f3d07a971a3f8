#include "GameUI/common/TouchLayer.h"

#include "engine/base/log.h"
#include "engine/input/touch.h"

#include <cmath>

using namespace engine;

// In points. The first movement of this length decides the direction of the swipe. After that, at least
// one touch event must be farther than this from the event before it. Otherwise the swipe is too slow to count.
static constexpr float kFarEnough = 40;

bool TouchLayer::init()
{
    if (!Layer::init())
        return false;
    setTouchPriority(2);
    setTouchEnabled(true);
    return true;
}

bool TouchLayer::ccTouchBegan(Touch* touch)
{
    log("TouchLayer::ccTouchBegan");
    m_state = Undecided;
    m_last = touch->getLocation();
    return true;
}

void TouchLayer::ccTouchMoved(Touch* touch)
{
    auto way = touch->getLocation() - m_last;
    if (std::abs(int(way.x)) < std::abs(int(way.y)))
        return;
    log("TouchLayer::ccTouchMoved");
    if (m_state == Undecided) {
        if (std::abs(way.x) <= kFarEnough)
            return;
        m_leftward = way.x < 0;
        m_state = Decided;
    } else if (m_state != Ignored) {
        float forward = m_leftward ? -way.x : way.x;
        if (forward > kFarEnough)
            m_state = Swiped;
        else if (forward < -kFarEnough && m_state == Swiped)
            m_state = Ignored; // the finger has moved back, so it isn't a swipe
    }
    m_last = touch->getLocation();
}

void TouchLayer::ccTouchEnded(Touch*)
{
    log("TouchLayer::ccTouchEnded");
    bool swiped = std::exchange(m_state, Ignored) == Swiped;
    if (!swiped || !m_delegate)
        return;
    if (m_leftward)
        m_delegate->onTouchRight();
    else
        m_delegate->onTouchLeft();
    log(m_leftward ? "TouchLayer::onTouchRight" : "TouchLayer::onTouchLeft");
}

void TouchLayer::ccTouchCancelled(Touch*)
{
    log("TouchLayer::ccTouchCancelled");
    m_state = Ignored;
}
