/*
 * Picks random disturbances for a walk and carries most of them out through Walk::order() and
 * Walk::putAway(). strike() causes one; if it's a server order, it also sets m_calmAt. passTime()
 * has to be called regularly after that, because only there is it noticed that this time has come,
 * and the faults are ended.
 */
#include "walk/fault_injector.h"

#include "App/HostEvents.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "ModelManager/Character.h"
#include "walk/walk.h"

#include <algorithm>
#include <cstdio>
#include <utility>
#include <vector>

using namespace engine;

namespace walk {

namespace {

// The longest time that network faults last, in seconds. It's more than 30, because the game gives up waiting for a
// reply after 30 seconds, and the walk should test that as well.
constexpr int kLongestStorm = 40;

// Test commands for the development servers, and the player's level from which they can be used. {1-5} stands for a
// random number in that range.
const struct {
    // orderServers() draws evenly among the rows that the level allows, so an order that stands
    // here twice is twice as likely.
    int level;
    const char* order;
} kActions[] = {
    // Network
    { 1, "refuse any Not now." },
    { 1, "refuse any Not now." },
    { 1, "refuse any" },
    { 1, "ignore any" },
    { 1, "cut any" },
    { 1, "swallow any" },
    { 1, "cutafter {0-3000}" },
    { 1, "stall" },
    { 1, "queue {1-9}" },
    { 1, "kick Somebody else has logged in" },

    // The player's values
    { 1, "push player" },
    { 1, "push player gold={0-3000} silver={0-300000}" },
    { 1, "push player energy={50-100} spirit={0-30}" }, // with less energy, the guide couldn't continue
    { 1, "push title id={1-9} show={0-1}" },
    { 1, "push dialog style=0 reason=1 values=50,3,4,3,6 content=\"for 60 energy?\" cancel=1,0,0" },
    { 1, "push dialog style=1 reason=3 values=5,5,4,8 content=\"Attempts are used up for today.\" ok=1,0,0" },
    { 1, "push rewards" },
    { 1, "give experience {1-5000}" },
    { 1, "give \"Apple\" {1-5}" },
    { 1, "give soul Hazel {1-50}" },
    { 1, "win" },
    { 1, "win" },
    { 1, "lose" },
    { 30, "push player gold=100000 silver=9000000 crystal=5000" },
    { 30, "push player energy={0-9} spirit=0" },
    { 30, "push rewards menus={0-15} card={0-30}" },
    { 30, "affection Wren {0-999}" },

    // Other players, whose ids are 501 to 524
    { 1, "ticker The lamps along the river are lit." },
    { 1, "announce Rain later" },
    { 1, "say {501-524} world Has anybody seen a very small hat?" },
    { 1, "babble {1-60}" },
    { 1, "mail {501-524} Saw your lamp from the hill." },
    { 1, "notice Thank you: For the lamps." },
    { 1, "befriend {501-524}" },
    { 1, "say {501-524} private Are you there?" },
    { 30, "present {501-524}" },
    { 30, "news {501-524} has lit a lamp." },
    { 30, "returns" },
    { 30, "push victims" },

    // League
    { 30, "say {501-524} league Trial at eight?" },
    { 30, "league leader" },
    { 30, "league elder" },
    { 30, "league member" },
    { 30, "league nobody" },
    { 30, "league level {1-9}" },
    { 30, "league prosperity {0-9999}" },
    { 30, "push league contribution={0-9999}" },
    { 30, "trial in {0-90}" },
    { 30, "trial boss" },
    { 30, "trial beaten" },

    // Adventures and events
    { 30, "rank {1-5000}" },
    { 30, "tower floor {1-30}" },
    { 30, "attempts {0-5} {0-9}" },
    { 30, "errand {1-9} {1-9}" },
    { 30, "guests {0-90}" },
    { 30, "sign {0-2}" },
};

}

std::string FaultInjector::strike()
{
    // Of the 20 values, 0 logs the player out, 1 puts the phone away, and the other 18 send an
    // order to the servers, which makes 90 % of the strikes.
    int luck = m_dice.roll(20);
    if (luck > 1)
        return orderServers();
    if (luck > 0)
        return putPhoneAway();
    handleHostCall("ZQSendNeedLogin", {});
    return "the publisher logs the player out";
}

std::string FaultInjector::orderServers()
{
    int level = std::max(Character::Instance()->getLevel(), 1); // before the login, the level is 0
    std::vector<const char*> possible;
    for (auto& action : kActions)
        if (level >= action.level)
            possible.push_back(action.order);
    // The list can't be empty, which roll() relies on for its modulo: the level is at least 1, and
    // many rows start there.
    std::string order = possible[size_t(m_dice.roll(possible.size()))];
    // Replaces one range per turn until no brace is left. For {501-524}, roll(24) gives 0 to 23,
    // so the result is 501 to 524; the + 1 includes the upper end.
    for (size_t at; (at = order.find('{')) != order.npos;) {
        int least = 0, most = 0;
        std::sscanf(&order[at], "{%d-%d}", &least, &most);
        order.replace(at, order.find('}', at) + 1 - at, std::to_string(least + m_dice.roll(size_t(most - least + 1))));
    }
    m_walk.order(order);
    // Set after any order, even one that causes no network fault. It replaces the earlier time, so
    // another strike can lengthen or shorten a running fault. The duration is 0 to 39 seconds.
    m_calmAt = m_walk.time() + m_dice.roll(kLongestStorm);
    return "server " + order;
}

std::string FaultInjector::putPhoneAway()
{
    // Half of the absences last less than a minute; the others are drawn from a range of six
    // hours.
    int seconds = m_dice.roll(2) ? m_dice.roll(60) : m_dice.roll(6 * 3600);
    bool losesContext = m_dice.roll(2);
    m_walk.putAway(seconds, losesContext);
    return format("the game is in the background for %d s%s", seconds, losesContext ? ", and loses its textures" : "");
}

void FaultInjector::passTime()
{
    // The cast drops fractions, so repeated calls within the same second of the clock send
    // nothing.
    if (auto now = int64_t(Clock::steady()); std::exchange(m_toldTime, now) != now)
        m_walk.order(format("clock %d", now));
    if (m_calmAt == 0 || m_walk.time() < m_calmAt)
        return;
    // Back to 0, so that the orders below are sent once and not again at each later call.
    m_calmAt = 0;
    m_walk.order("calm");
    m_walk.order("queue 0");
}

}
