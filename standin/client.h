#pragma once

#include "network/Frames.h"
#include "network/protocol/packet.h"
#include "standin/connection.h"

#include <optional>

namespace standin {

// A game client that has connected, to the login server or to a game server.
class Client : public Connection {
public:
    Client(int socket, World& world);
    ~Client() override;

    Session* session = nullptr; // known once it has logged in, here or before
    Player& player() const { return *session->player; } // answers run only for known players
    bool queued = false;

    void reply(CProto::PackBody& body) { send(body, m_request.sequence); } // to the request in hand
    void push(CProto::PackBody& body) { send(body, 0); }

    // Whether an order says so; then the refusal is on its way. For replies that have a `result`.
    template <class Reply>
    bool refuse()
    {
        auto why = world.due("refuse", Reply::GetCommandID());
        if (!why)
            return false;
        Reply body;
        body.result = 1;
        if constexpr (requires { body.message; })
            body.message = *why;
        reply(body);
        return true;
    }

private:
    void received(std::span<const unsigned char> data) override;
    void read(std::span<unsigned char> frame);
    std::span<const unsigned char> open(std::span<unsigned char> frame);
    void answer(CProto::packc& request);
    void send(CProto::PackBody& body, uint16_t sequence);
    uint16_t number(int command);

    FrameCutter m_cutter;
    FrameOpener m_opener;
    CProto::stCSHead m_request;
    uint16_t m_next = 0; // frame
    std::optional<uint16_t> m_late; // a number that others have overtaken
};

void enterGame(Client& client); // the player comes in, and hears all about it

}
