#pragma once

#include "ModelManager/Countdown.h"

#include <string>

// State of the league's screens that isn't the league's own data. It's kept as long as the program runs.
class XianMeng_LeagueManager {
public:
    static XianMeng_LeagueManager* Instance();

    // For half a minute after a broadcast there can't be another.
    void saveLastBroadcastTime() { m_rest = Countdown(30); }
    bool isBroadcastInCDTime() const { return !m_rest.isOver(); }

    // The server's text about why the player is no longer in a league
    std::string getSystemTip() const { return m_systemTip; }
    void setSystemTip(std::string text) { m_systemTip = std::move(text); }

private:
    Countdown m_rest;
    std::string m_systemTip;
};
