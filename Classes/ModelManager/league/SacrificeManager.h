#pragma once

#include "network/protocol/LeagueManagementMessages.h"

// The league's prayers: which ones are on offer, who has prayed, and how often today.
class SacrificeManager {
public:
    static SacrificeManager* Instance();

    int godType = 1; // 0 to 2: the shrine that the player has opened
    CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC prayers;

    bool canPray() const; // whether the player's own limit allows another prayer; the server checks everything else
    int leagueLimit() const; // the limit for the prayers of all members together; -1 if unknown

    void askForSacrificeInfo();
    void SendSacrifice(int prayer);
    void parseSacrificeInfo(const CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC& reply);

    void ReleaseData() { *this = {}; }
};
