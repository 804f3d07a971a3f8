#pragma once

#include "ModelManager/Countdown.h"
#include "network/protocol/LeagueBuildingMessages.h"

#include <array>

// The league's wishing tree, as last sent by the server. Members water it, pick its peaches and chase away monkeys.
class XMTreeManager {
public:
    enum PeachState { kNoPeach, kMonkey, kRipening, kNoPlace, kGone };
    struct Chore {
        int count = 0, limit = 1;
        Countdown wait { 10 }; // until the player can do this chore again
    };
    struct Peach {
        uint16_t state = kNoPeach; // a PeachState
        Countdown wait; // until the state changes
    };

    static XMTreeManager* Instance();

    Chore water; // `count` is how often the player has watered the tree today
    Chore pick { .count = 1 }; // `count` is how often the player can still pick a peach
    std::array<Peach, 3> peaches;

    void askForTreeInfo();
    void parseTreeInfo(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC& reply);
    void parseWatering(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC& reply) { take(water, reply); }
    void parsePicking(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC& reply) { take(pick, reply); }
    // Whether a peach's time is up. The tree must then be requested again, since only the server knows what has become
    // of the peach.
    bool isPeachDue() const;

    void ReleaseData() { *this = {}; }

private:
    static void take(Chore& chore, const CProto::TreeReply& reply);
};
