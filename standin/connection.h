#pragma once

#include "network/ODSocket.h"
#include "standin/world.h"

#include <span>
#include <vector>

namespace standin {

// A connection that a server has accepted, for playing or for a download. World::networkFaults can slow down or
// interrupt the traffic.
class Connection {
public:
    Connection(int socket, World& world);
    virtual ~Connection() = default;
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    World& world;

    void cut() { m_socket.Close(); } // closes the connection at once
    void endWhenSent() { m_ending = true; }
    size_t unsent() const { return m_unsent.size(); }

    // For the servers' event loop
    int descriptor() const { return m_socket.descriptor(); }
    short awaitedEvents() const;
    bool serve(int events); // false: the connection has ended

protected:
    void send(std::span<const unsigned char> data);
    virtual void received(std::span<const unsigned char> data) = 0;

private:
    void sendSome();

    ODSocket m_socket;
    std::vector<unsigned char> m_unsent;
    bool m_ending = false;
};

}
