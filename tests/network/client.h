#pragma once

#include "engine/app/main_queue.h"
#include "network/DataPacketCache.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/ServerCommand.h"
#include "network/SocketThread.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <map>
#include <optional>
#include <thread>

// A network client without a user interface. It logs in by itself, and counts the packets that it receives.
class Client final : public PacketListener {
public:
    Client(uint16_t serversPort, const std::string& frameKey)
        : port(serversPort)
    {
        packets.SetListener(this);
        packets.SetPublicKey(frameKey);
        DataPacket::SetSessionId(0);
        DataPacket::SetGuid(0);
    }

    // Returns false if the connection was lost before the client had entered the game.
    bool logIn()
    {
        forget();
        socket.setServerIPAddress("127.0.0.1", port, 0);
        if (connect() != SocketThread::kConnected)
            return false;
        auto request = packets.CreateDP(110, true);
        auto& login = request->GetClientPacket().GetZQCMD_CSC_LOGINCS()->login_info;
        login.account = "developer";
        login.timestamp = "1700000000";
        packets.SendDP(std::move(request));
        return waitFor([this] { return count(106) || lost; }) && !lost;
    }
    SocketThread::Result connect()
    {
        std::optional<SocketThread::Result> outcome;
        socket.start([&](auto result) { outcome = result; });
        waitFor([&] { return outcome.has_value(); });
        return outcome.value();
    }
    // Resets the client, as the game does when it logs out.
    void forget()
    {
        socket.stop();
        packets.ClearCache();
        received.clear();
        lost = 0;
    }

    void ask(uint16_t command) { packets.SendDP(packets.CreateDP(command, true)); }
    // Stops the connection's thread, and handles everything that it has received.
    void hearOut()
    {
        socket.SetSocketUnEffect();
        packets.HandleRecvDPs();
    }
    int count(uint16_t command) { return received[command]; }
    bool waitFor(const std::function<bool()>& what)
    {
        for (auto end = std::chrono::steady_clock::now() + std::chrono::seconds(30); !what();) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            engine::runPosted(); // the game does this in each frame
            packets.HandleRecvDPs();
            std::this_thread::sleep_for(std::chrono::microseconds(100));
        }
        return true;
    }

    const uint16_t port;
    DataPacketCache packets;
    SocketThread socket { packets };
    std::map<uint16_t, int> received; // the number of packets received, by command id
    std::atomic<int> awaited = 0; // the number of replies that the client waits for
    int lost = 0; // how often the connection has reported that it was lost
    std::function<void(CProto::packs&)> overhear = [](auto&) {};

private:
    void awaitReply() override { ++awaited; }
    void replyCame() override { --awaited; }
    void HandleDPs(DataPacket& packet) override
    {
        ++received[packet.GetCmd()];
        auto& reply = packet.GetServerPacket();
        overhear(reply);
        if (packet.GetCmd() == kConnectionLost)
            ++lost;
        else if (auto* login = reply.GetZQCMD_CSC_LOGINSC()) {
            DataPacket::SetSessionId(login->session_id);
            packets.AgreeOnKey(login->encrypt_info);
        } else if (reply.GetZQCMD_CSC_PUBLICYSC())
            packets.SendDP(packets.CreateDP(112, false), true);
        else if (auto* dispatch = reply.GetZQCMD_CSC_GSDISPATCHSC()) {
            socket.stop();
            DataPacket::SetGuid(dispatch->dispatch_info.guid);
            DataPacket::SetSessionId(0);
            auto& server = dispatch->dispatch_info.servers[0];
            socket.setServerIPAddress(std::string(server.host), server.port, 0);
            socket.start([this](auto result) {
                if (result == SocketThread::kConnected)
                    packets.SendDP(packets.CreateDP(111, false));
                else
                    ++lost;
            });
        } else if (auto* game = reply.GetZQCMD_CSC_GSLOGINSC())
            DataPacket::SetSessionId(game->session_id);
    }
};
