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
    // Makes the system give the connection up when the server doesn't acknowledge data within `patience`. Otherwise the
    // system retries for a quarter of an hour, and the game doesn't notice that the phone has lost its network.
    void limitDelivery(std::chrono::milliseconds patience);
    // Starts to connect. Returns false if that fails at once. When the socket becomes writable, `hasConnected` tells
    // whether the attempt has succeeded.
    bool Connect(const std::string& ip, uint16_t port);
    bool hasConnected() const;
    void Close();
    bool isOk() const { return m_sock != -1; }
    int descriptor() const { return m_sock; }

    // Both return the number of bytes transferred: 0 when they would block, -1 when the connection is lost.
    int Send(std::span<const unsigned char> data);
    int Recv(std::span<unsigned char> room);
    int unread() const; // bytes received and not yet read

private:
    int m_sock = -1;
};
