// How the game's controller opens and closes the connection.

#include "Base/GameSettings.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/LoginServer.h"
#include "network/commands/DataPacketHandler.h"
#include "network/DataPacket.h"
#include "network/DataPacketCache.h"
#include "network/protocol/LoginRecords.h"
#include "network/SocketThread.h"

#include <sstream>

using namespace engine;

namespace {

constexpr float kTipTime = 3;
constexpr uint16_t kFirstCommandWithoutBody = 2000;
constexpr unsigned kWaitingPopup = 1; // no screen of ours has this number

void tip(const std::string& text)
{
    ZQTipManager::Instance()->ShowCenterTip(text, kTipTime);
}

struct Server {
    std::string host;
    uint16_t port = 0;
    uint16_t number = 0;
    bool isName = false; // else a numeric address
};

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
    void HandleDPs(DataPacket& packet) override
    {
        const auto command = packet.GetCmd();
        DataPacketHandler::Instance()->HandleDPs(packet);
        if (command < kFirstCommandWithoutBody)
            CGame::Instance()->ClosePopup(kWaitingPopup);
    }
    void awaitReply() override { ZQTipManager::Instance()->ShowWaitingLayer(); }
    void replyCame() override { ZQTipManager::Instance()->CloseWaitingLayer(); }
};

}

void CGame::prepareConnection()
{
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
    std::istringstream(record) >> server.host >> server.port >> server.number;
    server.isName = server.number != 0;
    return connect(server, "LS DNS error.");
}

int CGame::CreateConnectPlat()
{
    auto* list = LoginServer::Instance();
    auto* record = list->getGameServerByIndex(list->getCurGameServerIndex() + 1);
    if (!record)
        return -1;
    std::string_view host = record->host;
    Server server { std::string(host.substr(0, host.find(':'))), record->port };
    auto domain = gameSetting("publisherDomain");
    server.isName = !domain.empty() && server.host.find(domain) != std::string::npos;
    return connect(server, "GS DNS error.");
}

int CGame::ReConnect()
{
    return SocketThread::Instance()->start();
}

void CGame::DisConnect()
{
    SocketThread::Instance()->stop();
}
