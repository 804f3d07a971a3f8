/*
 * Holds one floor's events and answers questions about them by index. parseVmkEvSeq has to come
 * first, since parsePVPSyn fills opponents into its events and initMigong draws one direction for
 * each event.
 */
#include "ModelManager/adventures/TowerRing.h"

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "ModelManager/Lookup.h"

using namespace CProto;

void TowerRing::parseVmkEvSeq(const VmkEvSeq& floor)
{
    m_events.clear();
    m_awardStages = {};
    m_fights = 0;
    for (auto& sent : floor.events) {
        auto& event = m_events.emplace_back(sent);
        // Unknown events stay in the list, since the server refers to events by index.
        if (event.type > TowerEventType::award)
            event.type = TowerEventType::empty;
        if (!event.isFight())
            continue;
        // The 5th fight fills chest 0 and the 10th chest 1. Any other fight fills the last chest
        // if it is the floor's last event, which is the case when as many events are stored as
        // were sent.
        if (++m_fights == 5 || m_fights == 10)
            m_awardStages[m_fights / 5 - 1] = int(event.fight.stage);
        else if (getEventCount() == int(floor.events.size()))
            m_awardStages.back() = int(event.fight.stage);
    }
}

void TowerRing::parsePVPSyn(std::span<const VmkPvpDataSyn> opponents)
{
    // An index outside the floor has the type `empty`, so it is skipped like an event without an
    // opponent.
    for (auto& opponent : opponents)
        if (getEventType(opponent.event) == TowerEventType::player)
            m_events[opponent.event].player = opponent.player;
}

void TowerRing::initMigong()
{
    engine::Random::seed(int32_t(int64_t(engine::Clock::seconds())));
    m_road.assign(m_events.size(), kRoadAhead);
    // The first event keeps kRoadAhead. Remainders of 0 to 4 give kRoadAhead to kRoadAnyWay, so
    // kRoadExit is never drawn.
    for (int i = 1; i < getEventCount() - 1; ++i)
        m_road[i] = TowerRoad(kRoadAhead + engine::Random::next() % kRoadAnyWay);
    // Without events there is no last element to set.
    if (hasRoad())
        m_road.back() = kRoadExit;
}

VermoskaEvent* TowerRing::getEvent(int index)
{
    return atIndex(m_events, index);
}

TowerEventType TowerRing::getEventType(int index) const
{
    auto* event = atIndex(m_events, index);
    return event ? event->type : TowerEventType::empty;
}

TowerRoad TowerRing::getRoad(int index) const
{
    auto* road = atIndex(m_road, index);
    return road ? *road : kRoadAhead;
}

int TowerRing::getAwardStage(int chest) const
{
    auto* stage = atIndex(m_awardStages, chest);
    return stage ? *stage : 0;
}

TowerChest chestState(int chest, int fightsWon, int fightsOnFloor)
{
    // The last chest comes with the floor's last fight, but never before the player has won ten fights. Until then, the
    // chest requires 15 wins, so it stays closed.
    const int last = fightsWon < 10 ? 15 : fightsOnFloor;
    const int needed = chest == 2 ? last : 5 * (chest + 1);
    // On a floor with 12 fights, chest 0 is ready at 4 wins and taken from 5 on. The last chest is
    // closed at 10 wins, ready at 11 and taken at 12.
    return fightsWon == needed - 1 ? TowerChest::ready : fightsWon >= needed ? TowerChest::taken : TowerChest::closed;
}
