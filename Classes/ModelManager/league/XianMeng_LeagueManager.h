#pragma once

#include <cstdint>
#include <string>

// What the league's screens keep beside the league's own data, for as long as the program runs.
class XianMeng_LeagueManager {
public:
    static XianMeng_LeagueManager* Instance();

    // For half a minute after a broadcast there can't be another.
    void saveLastBroadcastTime();
    bool isBroadcastInCDTime() const;

    // The server's words on why the player is in no league any more
    std::string getSystemTip() const { return m_systemTip; }
    void setSystemTip(std::string text) { m_systemTip = std::move(text); }

private:
    int64_t m_lastBroadcast = 0;
    std::string m_systemTip;
};
