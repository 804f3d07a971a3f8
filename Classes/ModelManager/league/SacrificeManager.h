#pragma once

#include "network/protocol/LeagueManagementMessages.h"

// The league's prayers: which are offered, who has made them, and how many have been made today.
class SacrificeManager {
public:
    static SacrificeManager* Instance();

    int godType = 1; // 0 to 2: the shrine by which the player has come in
    CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC prayers;

    bool canPray() const; // the player's own limit isn't reached; all else is for the server to say
    int leagueLimit() const; // -1: the table doesn't know the league's level

    void askForSacrificeInfo();
    void SendSacrifice(int prayer);
    void parseSacrificeInfo(const CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC& reply);

    void ReleaseData() { *this = {}; }
};
