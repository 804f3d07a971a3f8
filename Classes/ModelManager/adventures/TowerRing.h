#pragma once

#include "network/protocol/TowerRecords.h"

#include <span>
#include <vector>

// What waits at one place of a floor. Its dialog lines are ids of the tower's table.
struct VermoskaEvent : CProto::VmkEvent {
    int chosenOption = 0; // the player's answer in an adventure
    bool success = false; // the chosen option was the right one

    bool isFight() const { return type == CProto::TowerEventType::boss || type == CProto::TowerEventType::fight; }
    bool isGuarded() const { return chest.guard_stage >= 0; }
};

// The directions in which the player can leave a place. All of them lead to the next event.
enum TowerRoad : int { kRoadAhead = 1, kRoadLeftOrAhead, kRoadRightOrAhead, kRoadLeftOrRight, kRoadAnyWay, kRoadExit };

// The phases of the tower's events. VmkEventView.cpp says what each shows, and what follows it.
enum class TowerPhase {
    none,
    // Fights
    guardianComes,
    enemyComes,
    // Another player
    rivalComes,
    rivalChallenges,
    rivalBeaten,
    rivalGloats,
    rivalSkipped,
    rivalLeaves,
    // An adventure: a general in the fog wants to be recognised
    strangerAsks,
    guessedRight,
    guessedWrong,
    strangerLeaves,
    // A chest
    chestFound,
    chestOpens,
    guardComes,
    guardBeaten,
    guardGloats,
    guardFlees,
    // Silver and experience that lie about
    somethingFound,
    over,
};

// One floor of the tower: the server's events in their order, and a road along them that only this client knows.
class TowerRing {
public:
    static constexpr int kChests = 3; // prizes for the 5th, the 10th and the last fight

    void parseVmkEvSeq(const CProto::VmkEvSeq& floor); // keeps the current road
    void parsePVPSyn(std::span<const CProto::VmkPvpDataSyn> opponents);
    void initMigong(); // makes a new road
    bool hasRoad() const { return !m_road.empty(); }

    int getEventCount() const { return int(m_events.size()); }
    VermoskaEvent* getEvent(int index); // null outside the ring
    CProto::TowerEventType getEventType(int index) const; // `empty` outside the ring
    TowerRoad getRoad(int index) const; // straight ahead outside the ring
    int getPveCnt() const { return m_fights; }
    int getAwardStage(int chest) const; // the stage whose second prize is in the chest; 0: none

private:
    std::vector<VermoskaEvent> m_events;
    std::vector<TowerRoad> m_road;
    std::array<int, kChests> m_awardStages {};
    int m_fights = 0;
};

// How a chest of the floor looks.
enum class TowerChest { closed, ready, taken }; // ready: the next fight brings it
TowerChest chestState(int chest, int fightsWon, int fightsOnFloor);
