#pragma once

#include "network/protocol/LeagueBuildingMessages.h"

#include <array>

// The league's wishing tree, as last sent by the server. The members water it, pick its peaches and drive monkeys off.
class XMTreeManager {
public:
    enum PeachState { kNoPeach, kMonkey, kRipening, kNoPlace, kGone };
    struct Chore {
        int count = 0, limit = 1;
        uint32_t seconds = 10; // until the player can do it again
    };

    static XMTreeManager* Instance();

    Chore water; // `count` is how often it has been done
    Chore pick { .count = 1 }; // `count` is how often it can still be done
    std::array<CProto::PeachInfo, 3> peaches {};

    void askForTreeInfo();
    void parseTreeInfo(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC& reply);
    void parseWatering(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC& reply) { take(water, reply); }
    void parsePicking(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC& reply) { take(pick, reply); }
    bool updateTime(); // a second has passed; true: a peach's time is up, and only the server knows what became of it

    void ReleaseData() { *this = {}; }

private:
    static void take(Chore& chore, const CProto::TreeAnswer& reply);
};
