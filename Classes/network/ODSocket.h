#pragma once

#include <chrono>
#include <cstdint>
#include <span>
#include <string>
#include <utility>

// A TCP connection that never blocks.
class ODSocket {
public:
    ODSocket() = default;
    explicit ODSocket(int descriptor)
        : m_sock(descriptor)
    {
    }
    ODSocket(ODSocket&& other) noexcept
        : m_sock(std::exchange(other.m_sock, -1))
    {
    }
    ~ODSocket() { Close(); }

    bool Create();
    // The connection is lost when nothing that was sent has arrived for so long. Else the system tries for a quarter of
    // an hour, and nobody hears that a phone's way to the server has gone.
    void limitDelivery(std::chrono::milliseconds patience);
    // Begins to connect; false when that's in vain. Once there's room to send, `hasConnected` tells the outcome.
    bool Connect(const std::string& ip, uint16_t port);
    bool hasConnected() const;
    void Close();
    bool isOk() const { return m_sock != -1; }
    int descriptor() const { return m_sock; }

    // How many bytes went; 0 when it would have to wait, -1 when the connection is lost.
    int Send(std::span<const unsigned char> data);
    int Recv(std::span<unsigned char> room);
    int unread() const; // bytes that wait to be read

private:
    int m_sock = -1;
};
