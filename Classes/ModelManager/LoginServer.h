#pragma once

#include <span>
#include <vector>

namespace CProto {
struct stConnectInfo;
}

// The game servers of the player's partition, in the order in which they're tried.
class LoginServer {
public: // nothing in the game uses getGameServerCount
    static LoginServer* Instance();

    void setGameServerList(std::span<const CProto::stConnectInfo> servers); // the current index stays
    int getGameServerCount() const;
    const CProto::stConnectInfo* getGameServerByIndex(unsigned index); // makes it the current one; null past the end
    int getCurGameServerIndex() const { return m_current; } // -1: the first one comes next
    void setCurGameServerIndex(int index) { m_current = index; }

private:
    LoginServer();
    ~LoginServer();

    std::vector<CProto::stConnectInfo> m_servers;
    int m_current = -1;
};
