#include "engine/ui/tap.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/input/touch.h"

#include <utility>

namespace engine {

namespace {

bool isLettingGo = false;
Point touched; // where a finger last landed or lifted
struct {
    Point place;
    double since = 0;
} rest;

void debounce(Touch* touch)
{
    constexpr double kRest = 0.4; // seconds; the taps of a double tap are at most a third of a second apart
    constexpr float kReach = 150; // points, about 16 mm on a phone
    const double rested = Clock::steady() - rest.since; // negative after the director has set the clock back
    if (rested < 0 || rested >= kRest || touch->getLocation().distance(rest.place) >= kReach)
        return;
    log("Ignored a tap that came too soon after the last one");
    TouchDispatcher::get().leaveToLists();
}

}

void noteTouch(Point place)
{
    touched = place;
}

NoTapScope::NoTapScope(bool isNoTap)
    : m_before(std::exchange(isLettingGo, isNoTap))
{
}

NoTapScope::~NoTapScope()
{
    isLettingGo = m_before;
}

bool consumeTap()
{
    if (isLettingGo)
        return false;
    TouchDispatcher::get().cancelAll();
    debounceTaps();
    return true;
}

void debounceTaps()
{
    static const Callback<void(Touch*)> watcher = debounce;
    TouchDispatcher::get().watch(watcher);
    rest = { touched, Clock::steady() };
}

}
