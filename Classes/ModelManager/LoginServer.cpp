/*
 * Keeps a copy of the game server list in one shared object and remembers the index handed out
 * last, so fetching a server also selects it.
 */
#include "ModelManager/LoginServer.h"

#include "engine/base/log.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/LoginRecords.h"

LoginServer* LoginServer::Instance()
{
    static LoginServer list;
    return &list;
}

LoginServer::LoginServer() = default;
LoginServer::~LoginServer() = default;

void LoginServer::setGameServerList(std::span<const CProto::stConnectInfo> servers)
{
    m_servers.assign(servers.begin(), servers.end());
    for (int i = 0; auto& [host, port] : m_servers)
        engine::log("GameServer[%d][ip = %s, port = %d]", i++, std::string_view(host), port);
}

int LoginServer::getGameServerCount() const
{
    return int(m_servers.size());
}

const CProto::stConnectInfo* LoginServer::getGameServerByIndex(unsigned index)
{
    // An index above INT_MAX turns negative here and gives null, and m_current then keeps its old
    // value.
    auto* server = atIndex(m_servers, int(index));
    if (server)
        m_current = int(index);
    return server;
}
