// How the game's controller opens and closes the connection.

#include "CGame.h"
#include "engine/base/log.h"
#include "GameSettings.h"
#include "ModelManager/LoginServer.h"
#include "network/DataPacketCache.h"
#include "network/DataPacketHandler.h"
#include "network/protocol/LoginRecords.h"
#include "network/SocketThread.h"
#include "ZQTipManager.h"

#include <sstream>

using namespace engine;

namespace {

constexpr float kTipTime = 3;
constexpr size_t kLongestHost = 49; // servers' records hold no longer ones

void tip(const std::string& text)
{
    ZQTipManager::Instance()->ShowCenterTip(text, kTipTime);
}

// Where to connect to. The default `number` of 0 stays for servers whose record has none.
struct Server {
    std::string host;
    uint16_t port = 0;
    uint16_t number = 0;
    bool isName = false; // else a numeric address
};

// Returns 0 if the connection was started, otherwise the error. If the lookup of a name fails, the
// socket isn't started, and the player gets two tips: `lookupFailed`, then the general one with
// the error number.
int connect(const Server& server, const char* lookupFailed)
{
    auto* socket = SocketThread::Instance();
    int error = 0;
    if (server.isName) {
        error = socket->setServerAddress(server.host, server.port, server.number);
        if (error)
            tip(lookupFailed);
    } else {
        socket->setServerIPAddress(server.host, server.port, server.number);
    }
    if (!error)
        error = socket->start();
    if (error)
        tip(format("CONN ERROR. %s %d", socket->GetIP(), server.port));
    return error;
}

// The player waits while replies are awaited.
class GamePackets final : public PacketListener {
public:
    void HandleDPs(DataPacket& packet) override { DataPacketHandler::Instance()->HandleDPs(packet); }
    void awaitReply() override { ZQTipManager::Instance()->ShowWaitingLayer(); }
    void replyCame() override { ZQTipManager::Instance()->CloseWaitingLayer(); }
};

}

void CGame::prepareConnection()
{
    // Static, because the cache is given a pointer to it that must stay valid after this function
    // returns.
    static GamePackets packets;
    DataPacketCache::Instance()->SetListener(&packets);
    DataPacketCache::Instance()->SetPublicKey(gameSetting("frameKey"));
    SocketThread::fallbackAddress = gameSetting("fallbackAddress");
}

int CGame::CreateConnect(bool alternative)
{
    auto record = gameSetting(alternative ? "alternativeLoginServer" : "loginServer");
    log("invokeLogin %s", record);
    Server server;
    // The setting holds host, port and number, separated by spaces. "host 7000 2" gives port 7000
    // and number 2, so the host is looked up as a name. Without a number, it stays 0 and the host
    // is taken as a numeric address.
    std::istringstream(record) >> server.host >> server.port >> server.number;
    server.host.resize(std::min(server.host.size(), kLongestHost));
    server.isName = server.number != 0;
    return connect(server, "LS DNS error.");
}

int CGame::CreateConnectPlat()
{
    auto* list = LoginServer::Instance();
    auto* record = list->getGameServerByIndex(list->getCurGameServerIndex() + 1);
    // Without a record the function ends before it touches the socket, and shows no tip.
    if (!record)
        return -1;
    Server server { std::string(std::string_view(record->host).substr(0, kLongestHost)), record->port };
    // Cuts off a port that is part of the host, since the port comes from the record's own field.
    // "host:80" becomes "host". Without a colon, `find` returns the largest value and `min` keeps
    // the full length.
    server.host.resize(std::min(server.host.find(':'), server.host.size()));
    auto domain = gameSetting("publisherDomain");
    // An empty domain would be found in every host, so it has to be ruled out first.
    server.isName = !domain.empty() && server.host.find(domain) != std::string::npos;
    return connect(server, "GS DNS error.");
}

int CGame::ReConnect()
{
    // Sets no address, unlike the two functions above, and leaves it to the caller to report an
    // error.
    return SocketThread::Instance()->start();
}

void CGame::DisConnect()
{
    SocketThread::Instance()->stop();
}
