#pragma once

#include "network/protocol/TowerRecords.h"

#include <span>
#include <vector>

// An event on a floor of the tower: the server's record, and what the player has answered.
struct VermoskaEvent : CProto::VmkEvent {
    int chosenOption = 0; // the player's answer in an adventure
    bool success = false; // whether the chosen option was the right one

    bool isFight() const { return type == CProto::TowerEventType::boss || type == CProto::TowerEventType::fight; }
    bool isGuarded() const { return chest.guard_stage >= 0; }
};

// The directions that the player can choose from at an event. All of them lead to the next event.
enum TowerRoad : int { kRoadAhead = 1, kRoadLeftOrAhead, kRoadRightOrAhead, kRoadLeftOrRight, kRoadAnyWay, kRoadExit };

// The phases of the tower's events. VmkEventView.cpp says what each shows, and what follows it.
enum class TowerPhase {
    none,
    // Fights.
    guardianComes,
    enemyComes,
    // Fights against other players.
    rivalComes,
    rivalChallenges,
    rivalBeaten,
    rivalGloats,
    rivalSkipped,
    rivalLeaves,
    // Adventures. A general in the fog asks the player: "Who am I?"
    strangerAsks,
    guessedRight,
    guessedWrong,
    strangerLeaves,
    // Chests.
    chestFound,
    chestOpens,
    guardComes,
    guardBeaten,
    guardGloats,
    guardFlees,
    // Silver and experience that lie on the way.
    somethingFound,
    over,
};

// One floor of the tower: the server's events in their order, and the directions between them. The directions are
// random and the server doesn't know them.
class TowerRing {
public:
    static constexpr int kChests = 3; // the chests come with the 5th, the 10th and the last fight

    void parseVmkEvSeq(const CProto::VmkEvSeq& floor); // replaces the events, but keeps the directions
    void parsePVPSyn(std::span<const CProto::VmkPvpDataSyn> opponents);
    void initMigong(); // chooses new random directions
    // Whether there are directions for the current events. Those that were kept may belong to another floor.
    bool hasRoad() const { return !m_road.empty() && m_road.size() == m_events.size(); }

    int getEventCount() const { return int(m_events.size()); }
    VermoskaEvent* getEvent(int index); // null if there's no such event
    CProto::TowerEventType getEventType(int index) const; // `empty` if there's no such event
    TowerRoad getRoad(int index) const; // kRoadAhead if there's no such event
    int getPveCnt() const { return m_fights; }
    int getAwardStage(int chest) const; // the stage whose extra award is in the chest; 0 if there's none

private:
    std::vector<VermoskaEvent> m_events;
    std::vector<TowerRoad> m_road;
    std::array<int, kChests> m_awardStages {};
    int m_fights = 0;
};

// The state of a chest on a floor of the tower.
enum class TowerChest { closed, ready, taken }; // a ready chest opens when the player wins the next fight
TowerChest chestState(int chest, int fightsWon, int fightsOnFloor);
