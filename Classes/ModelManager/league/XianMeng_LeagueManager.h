#pragma once

#include "ModelManager/Countdown.h"

#include <string>

// What the league's screens remember besides the league's data.
class XianMeng_LeagueManager {
public:
    static XianMeng_LeagueManager* Instance();

    // After a broadcast, the player has to wait half a minute for the next one.
    void saveLastBroadcastTime() { m_rest = Countdown(30); }
    bool isBroadcastInCDTime() const { return !m_rest.isOver(); }

    // The server's explanation of why the player is no longer in a league.
    std::string getSystemTip() const { return m_systemTip; }
    void setSystemTip(std::string text) { m_systemTip = std::move(text); }

    void ReleaseData() { *this = {}; }

private:
    Countdown m_rest;
    std::string m_systemTip;
};
