/*
 * Moves bytes between a socket and a subclass. Incoming data goes to received(), while send() only
 * queues, and serve() writes the queue when the event loop calls it. A connection ends when its
 * socket is closed, or after endWhenSent() once the queue is empty.
 */
#include "standin/connection.h"

#include <algorithm>
#include <array>
#include <poll.h>

namespace standin {

Connection::Connection(int socket, World& w)
    : world(w)
    , m_socket(socket)
{
}

short Connection::awaitedEvents() const
{
    if (world.networkFaults.stalled)
        return 0;
    return m_unsent.empty() ? POLLIN : POLLIN | POLLOUT;
}

bool Connection::serve(int events)
{
    if (events & ~POLLOUT) {
        std::array<unsigned char, 0x10000> data;
        int count = m_socket.Recv(data);
        if (count < 0)
            return false;
        received(std::span(data).first(size_t(count)));
    }
    if (m_socket.isOk() && awaitedEvents() & POLLOUT)
        sendSome();
    return m_socket.isOk() && !(m_ending && m_unsent.empty());
}

void Connection::send(std::span<const unsigned char> data)
{
    m_unsent.insert(m_unsent.end(), data.begin(), data.end());
}

void Connection::sendSome()
{
    auto& networkFaults = world.networkFaults;
    auto data = std::span(m_unsent);
    if (networkFaults.trickling)
        data = data.first(1);
    if (networkFaults.cutAfter >= 0)
        data = data.first(std::min(data.size(), size_t(networkFaults.cutAfter)));
    int count = data.empty() ? 0 : m_socket.Send(data);
    if (count < 0)
        return cut();
    m_unsent.erase(m_unsent.begin(), m_unsent.begin() + count);
    // cutAfter is a budget of bytes: with 10 left, sending 4 leaves 6. At 0 the connection is cut,
    // and -1 switches the fault off again.
    if (networkFaults.cutAfter >= 0 && (networkFaults.cutAfter -= count) == 0) {
        networkFaults.cutAfter = -1;
        cut();
    }
}

}
