// The part of CGame that opens and closes the connection.

#include "Base/GameSettings.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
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
// The id of a popup that covers the screen while the game waits. This client uses the waiting layer instead, so closing
// the popup does nothing.
constexpr unsigned kWaitingPopup = 1;

void tip(const std::string& text)
{
    ZQTipManager::Instance()->ShowCenterTip(text, kTipTime);
}

struct Server {
    std::string host;
    uint16_t port = 0;
    uint16_t number = 0;
    bool isName = false; // false: `host` is a numeric address
};

// Shows the waiting layer until the returned object is destroyed.
std::shared_ptr<void> waitingLayer()
{
    auto* tips = ZQTipManager::Instance();
    tips->ShowWaitingLayer();
    // The deleter closes the layer when the last copy of the pointer goes. It doesn't delete the
    // tip manager.
    return { tips, [](ZQTipManager* shown) { shown->CloseWaitingLayer(); } };
}

void connect(const Server& server, const char* lookupFailed, CGame::Connected then)
{
    auto* socket = SocketThread::Instance();
    // The layer stays up for as long as a copy of this callback exists, because the callback holds
    // `waiting`. The port is copied since `server` is a reference that may be gone when the
    // attempt ends.
    auto finished = [=, port = server.port, then = std::move(then), waiting = waitingLayer()](int error) {
        if (error)
            tip(format("CONN ERROR. %s %d", socket->GetIP(), port));
        then(error);
    };
    int error = server.isName ? socket->setServerAddress(server.host, server.port, server.number)
                              : socket->setServerIPAddress(server.host, server.port, server.number);
    // If the address can't be set, the socket isn't started. The callback then runs right here, so
    // `then` still learns of the error.
    if (!error)
        return socket->start(finished);
    tip(lookupFailed);
    finished(error);
}

// Passes packets on to their handlers, and shows the waiting layer while replies are pending.
class GamePackets final : public PacketListener {
public:
    void HandleDPs(DataPacket& packet) override
    {
        const auto command = packet.GetCmd();
        // Packets with the sequence number 0 don't count as replies to a request.
        if (packet.GetSeqNo() != 0)
            onReplyReceived();
        onPushReceived(packet);
        DataPacketHandler::Instance()->HandleDPs(packet);
        if (command < kFirstCommandWithoutBody)
            CGame::Instance()->ClosePopup(kWaitingPopup);
    }
    void awaitReply() override
    {
        onRequestSent();
        ZQTipManager::Instance()->ShowWaitingLayer();
    }
    void replyCame() override { ZQTipManager::Instance()->CloseWaitingLayer(); }
};

}

void CGame::prepareConnection()
{
    // Static, because the packet cache still needs the listener after this function has returned.
    static GamePackets packets;
    DataPacketCache::Instance()->SetListener(&packets);
    DataPacketCache::Instance()->SetPublicKey(gameSetting("frameKey"));
    SocketThread::fallbackAddress = gameSetting("fallbackAddress");
}

void CGame::CreateConnect(bool alternative, Connected then)
{
    auto record = gameSetting(alternative ? "alternativeLoginServer" : "loginServer");
    log("invokeLogin %s", record);
    Server server;
    // The record holds host, port and number, separated by spaces. Without a number, the field
    // stays 0 and the host counts as a numeric address.
    std::istringstream(record) >> server.host >> server.port >> server.number;
    server.isName = server.number != 0;
    connect(server, "LS DNS error.", std::move(then));
}

void CGame::CreateConnectPlat(Connected then)
{
    auto* list = LoginServer::Instance();
    auto* record = list->getGameServerByIndex(list->getCurGameServerIndex() + 1);
    // Without a record, the caller gets -1 at once, and neither a tip nor the waiting layer
    // appears.
    if (!record)
        return then(-1);
    std::string_view host = record->host;
    // Cuts the host at a colon, so "HOST:80" becomes "HOST". The port comes from the record's own
    // field, and `number` stays 0.
    Server server { std::string(host.substr(0, host.find(':'))), record->port };
    auto domain = gameSetting("publisherDomain");
    // An empty domain would be found in every host and make each of them a name, so it's ruled out
    // first.
    server.isName = !domain.empty() && server.host.find(domain) != std::string::npos;
    connect(server, "GS DNS error.", std::move(then));
}

void CGame::ReConnect(Connected then)
{
    // Sets no address, so this relies on an earlier connect. It shows no tip or waiting layer of
    // its own.
    SocketThread::Instance()->start(std::move(then));
}

void CGame::DisConnect()
{
    SocketThread::Instance()->stop();
}
