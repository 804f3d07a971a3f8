/*
 * Wraps the system calls for a non-blocking IPv4 TCP socket, with -1 as the descriptor while it is
 * closed. A connection goes through Create, limitDelivery, Connect, a wait by the owner until the
 * socket is writable, hasConnected, and then Send and Recv. After a failure, errno holds the
 * reason for the caller to log.
 */
#include "network/ODSocket.h"

#include <arpa/inet.h>
#include <cerrno>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

namespace {

int transferred(ssize_t result)
{
    if (result > 0)
        return int(result);
    // Send must not be given an empty span, because its 0 bytes would count as a closed connection
    // here.
    if (result == 0)
        errno = 0; // no error: the server has closed the connection
    bool later = result < 0 && (errno == EAGAIN || errno == EWOULDBLOCK || errno == EINTR);
    return later ? 0 : -1;
}

}

bool ODSocket::Create()
{
    Close();
    m_sock = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(m_sock, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on); // requests are small, and the player waits for each
    return isOk();
}

// Applies to the current descriptor only, so it must be called again after each Create.
void ODSocket::limitDelivery(std::chrono::milliseconds patience)
{
    const auto limit = unsigned(patience.count());
    setsockopt(m_sock, IPPROTO_TCP, TCP_USER_TIMEOUT, &limit, sizeof limit);
}

bool ODSocket::Connect(const std::string& ip, uint16_t port)
{
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    if (inet_pton(AF_INET, ip.c_str(), &address.sin_addr) != 1)
        return false;
    return connect(m_sock, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0 || errno == EINPROGRESS;
}

bool ODSocket::hasConnected() const
{
    int error = 0;
    socklen_t size = sizeof error;
    // Reading SO_ERROR also clears it, so only the first call after a failed attempt reports the
    // reason.
    if (getsockopt(m_sock, SOL_SOCKET, SO_ERROR, &error, &size) == 0)
        errno = error;
    return errno == 0;
}

void ODSocket::Close()
{
    if (isOk())
        close(std::exchange(m_sock, -1));
}

int ODSocket::Send(std::span<const unsigned char> data)
{
    // Without MSG_NOSIGNAL, sending on a connection that the peer has closed would raise SIGPIPE
    // and end the process.
    return transferred(send(m_sock, data.data(), data.size(), MSG_NOSIGNAL));
}

int ODSocket::Recv(std::span<unsigned char> room)
{
    return transferred(recv(m_sock, room.data(), room.size(), 0));
}

int ODSocket::unread() const
{
    int count = 0;
    return isOk() && ioctl(m_sock, FIONREAD, &count) == 0 ? count : 0;
}
