#pragma once

#include "network/protocol/LeagueManagementMessages.h"

// The league's prayers: which are offered, who has made them, and how many have been made today.
class SacrificeManager {
public:
    static SacrificeManager* Instance();

    int godType = 1; // 0 to 2: the shrine from which the player has come
    CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC prayers;

    bool canPray() const; // the player's own limit isn't reached; the server checks all else
    int leagueLimit() const; // -1: the table lacks the league's level

    void askForSacrificeInfo();
    void SendSacrifice(int prayer);
    void parseSacrificeInfo(const CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC& reply);

    void ReleaseData() { *this = {}; }
};
