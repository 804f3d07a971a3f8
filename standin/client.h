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

    Session* session = nullptr; // known once it has logged in, here or before
    Player& player() const { return *session->player; } // answers run only for known players
    bool queued = false;
    bool isPlaying() const { return session && session->entered; }
    void enterGame(); // the player comes in, and hears all about it

    // To the request in hand. Where changes are told first, this and what is pushed behind it wait for them.
    void reply(CProto::PackBody& body);
    void acknowledge(); // only ends the client's wait, if it waits
    // Says no as that command does, even where 0 means no (refusals.cpp). The reason goes into its answer, or else into
    // a tip.
    void refuse(std::string why = "");

    void push(CProto::PackBody& body);
    void award(const Goods& reward); // gives it, and shows the player what it is
    void tellAgain(); // all that a returning player is told
    void tellChanges(); // what has changed of the player, now rather than after the answer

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
    bool m_refused = false; // that request
    bool m_isBack = false; // the player has connected again, and hasn't heard yet what he may have missed
    uint16_t m_next = 0; // frame
    std::optional<uint16_t> m_late; // a number that others have overtaken
    bool m_holds = false;
    std::vector<std::pair<int, std::vector<unsigned char>>> m_held; // packets by their commands
};

}
