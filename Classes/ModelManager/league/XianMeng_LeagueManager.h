#pragma once

#include "ModelManager/Countdown.h"

#include <string>

// What the league's screens keep beside the league's own data, for as long as the program runs.
class XianMeng_LeagueManager {
public:
    static XianMeng_LeagueManager* Instance();

    // For half a minute after a broadcast there can't be another.
    void saveLastBroadcastTime() { m_rest = Countdown(30); }
    bool isBroadcastInCDTime() const { return !m_rest.isOver(); }

    // The server's words on why the player is in no league any more
    std::string getSystemTip() const { return m_systemTip; }
    void setSystemTip(std::string text) { m_systemTip = std::move(text); }

private:
    Countdown m_rest;
    std::string m_systemTip;
};
