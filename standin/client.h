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

// A game client that has connected, to the login server or to a game server.
class Client : public Connection {
public:
    Client(int socket, World& world);
    ~Client() override;

    Session* session = nullptr; // null until a login, here or on an earlier connection
    Player& player() const { return *session->player; } // needs `session`, which all handlers but the login's have
    bool queued = false;
    bool isPlaying() const { return session && session->entered; }
    void enterGame(); // lets the player in, and pushes their whole state

    // Replies to the current request. If changes are to be pushed first (see PushTiming), the reply and all later
    // pushes wait for them.
    void reply(CProto::PackBody& body);
    void acknowledge(); // an empty reply, which only ends the client's wait
    // Refuses the current request with the result that its command has for this (refusals.cpp). The reason goes into
    // the reply, or into a tip if the reply has no room for it.
    void refuse(std::string why = "");

    void push(CProto::PackBody& body);
    void award(const Goods& reward); // gives it, and shows the player what it is
    void tellAgain(); // pushes the whole state, as after a reconnection
    void tellChanges(); // pushes the player's changes now rather than after the reply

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
    bool m_isBack = false; // the player has reconnected, and hasn't got yet what they may have missed
    uint16_t m_next = 0; // the next frame's number
    std::optional<uint16_t> m_late; // a frame number that the order "reorder" holds back
    bool m_holds = false;
    std::vector<std::pair<int, std::vector<unsigned char>>> m_held; // held-back packets, with their commands
};

}
