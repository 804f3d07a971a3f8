#include "engine/ui/tap.h"

#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/input/touch.h"
#include "engine/node/layer.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr double kPause = 0.4; // seconds; the taps of a double tap are at most a third of a second apart
constexpr double kLongestPause = 1; // enough for players who tap on and on to see that something has changed
constexpr float kNear = 150; // points, about 16 mm on a phone; how far apart the taps of a double tap may be
constexpr float kSamePlace = 60; // how far apart taps are if the finger only moves up and down
constexpr float kAnywhere = std::numeric_limits<float>::infinity();

bool isLettingGo = false;
Point touched; // where a finger last landed or lifted
double touchedAt = 0; // when that was

struct Debounce {
    WeakRef<Node> part;
    float reach; // touches that are further away from `place` aren't ignored
    double longest = kLongestPause;
    double pause = kPause;
    Point place = touched;
    double since = Clock::steady();

    bool isOver() const
    {
        const double passed = Clock::steady() - since; // negative after the director has set the clock back
        return passed < 0 || passed >= pause;
    }
    bool concerns(const Node& node, Point touch) const
    {
        auto* above = &node;
        while (above && above != part.get())
            above = above->getParent();
        return above && touch.distance(place) < reach;
    }
};
std::vector<Debounce> debounces;

void forgetOld()
{
    std::erase_if(debounces, [](auto& debounce) { return debounce.isOver(); });
}

void add(Debounce debounce)
{
    forgetOld();
    debounces.push_back(std::move(debounce));
}

}

void noteTouch(Point place)
{
    touched = place;
    touchedAt = Clock::steady();
    forgetOld();
    for (auto& debounce : debounces)
        if (place.distance(debounce.place) < kSamePlace)
            debounce.pause =
                std::max(debounce.pause, std::min(Clock::steady() - debounce.since + kPause, debounce.longest));
}

bool isTappingOn()
{
    return Clock::steady() - touchedAt < kLongestPause;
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
        add({ scene, kNear, kPause }); // no longer, so that quick taps can buy or strengthen several times
    return true;
}

void debounceTaps(Node& part)
{
    add({ &part, kNear });
}

void debounceShown(Node& part)
{
    if (isTappingOn())
        add({ &part, kSamePlace });
}

void holdTaps(Node& part)
{
    add({ &part, kAnywhere, kLongestPause, kLongestPause });
}

bool isDebounced(const Node& node, Point place)
{
    forgetOld();
    return std::ranges::any_of(debounces, [&](auto& debounce) { return debounce.concerns(node, place); });
}

}
