#include "engine/ui/tap.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/input/touch.h"
#include "engine/node/layer.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace engine {

namespace {

bool isLettingGo = false;
Point touched; // where a finger last landed or lifted

struct Debounce {
    WeakRef<Node> part;
    Point place; // the value of `touched` when `debounceTaps` was called
    double since;

    bool isOver() const
    {
        constexpr double kPause = 0.4; // seconds; the taps of a double tap are at most a third of a second apart
        const double passed = Clock::steady() - since; // negative after the director has set the clock back
        return passed < 0 || passed >= kPause;
    }
    bool concerns(const Node& node, Point touch) const
    {
        constexpr float kReach = 150; // points, about 16 mm on a phone; taps further away aren't ignored
        auto* above = &node;
        while (above && above != part.get())
            above = above->getParent();
        return above && touch.distance(place) < kReach;
    }
};
std::vector<Debounce> debounces;

void forgetOld()
{
    std::erase_if(debounces, [](auto& debounce) { return debounce.isOver(); });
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
    if (auto* scene = Director::get().getRunningScene())
        debounceTaps(*scene);
    return true;
}

void debounceTaps(Node& part)
{
    forgetOld();
    debounces.push_back({ &part, touched, Clock::steady() });
}

bool isDebounced(const Node& node, Point place)
{
    forgetOld();
    return std::ranges::any_of(debounces, [&](auto& debounce) { return debounce.concerns(node, place); });
}

}
