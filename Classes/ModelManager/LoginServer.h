#pragma once

#include <span>
#include <vector>

namespace CProto {
struct stConnectInfo;
}

// The game servers of the player's partition, in the order in which the client tries them.
class LoginServer {
public:
    static LoginServer* Instance();

    void setGameServerList(std::span<const CProto::stConnectInfo> servers); // doesn't reset the current index
    int getGameServerCount() const;
    // Returns a server and makes it the current one. Returns null past the end of the list.
    const CProto::stConnectInfo* getGameServerByIndex(unsigned index);
    int getCurGameServerIndex() const { return m_current; } // -1 if none has been tried yet
    void setCurGameServerIndex(int index) { m_current = index; }

private:
    LoginServer();
    ~LoginServer();

    std::vector<CProto::stConnectInfo> m_servers;
    int m_current = -1;
};
