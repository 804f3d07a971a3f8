#pragma once

#include "network/Frames.h"
#include "network/protocol/head.h"
#include "standin/connection.h"
#include "standin/world.h"

#include <optional>

namespace CProto {
class packc;
}

namespace standin {

// The connection of a game client to the login server or to a game server.
class Client : public Connection {
public:
    Client(int socket, World& world);
    ~Client() override;

    Session* session = nullptr; // null until the player has logged in, on this connection or an earlier one
    Player& player() const { return *session->player; } // needs `session`, so the handlers of a login mustn't call it
    bool queued = false;
    bool isPlaying() const { return session && session->entered; }
    void enterGame(); // lets the player in, and pushes their whole state

    // Replies to the current request. With some values of PushTiming, the reply isn't sent until the server has pushed
    // what the request has changed.
    void reply(CProto::PackBody& body);
    void acknowledge(); // sends an empty reply, so that the client stops waiting
    // Refuses the current request with the result code that refusals.cpp lists for the command. The reason goes into
    // the reply, or into a tip if the reply has no room for it.
    void refuse(std::string why = "");

    void push(CProto::PackBody& body);
    void award(const Goods& reward); // gives the player the reward, and shows it
    void tellAgain(); // pushes the whole state, as after a reconnect
    void tellChanges(); // pushes the player's changes now instead of after the reply

private:
    void received(std::span<const unsigned char> data) override;
    void read(std::span<unsigned char> frame);
    void greet(bool isLogin);
    bool isWithheld(int command) const;
    void comeBack();
    std::span<const unsigned char> open(std::span<unsigned char> frame);
    void answer(CProto::packc& request);
    void obey(CProto::packc& request);
    void send(CProto::PackBody& body, uint16_t sequence);
    void sendPacket(int command, std::span<const unsigned char> packet);
    void sendHeld();
    uint16_t number(int command);

    FrameCutter m_cutter;
    FrameOpener m_opener;
    CProto::stCSHead m_request;
    bool m_refused = false; // the current request was refused
    bool m_isBack = false; // the player has reconnected, but hasn't been sent the missed changes yet
    uint16_t m_next = 0; // the next frame's sequence number
    std::optional<uint16_t> m_late; // a sequence number held back by the test command "reorder"
    bool m_holds = false;
    std::vector<std::pair<int, std::vector<unsigned char>>> m_held; // held-back packets with their command ids
};

}
