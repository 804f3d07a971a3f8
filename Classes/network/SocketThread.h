#pragma once

#include "network/Frames.h"
#include "network/ODSocket.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <string>
#include <thread>
#include <vector>

class DataPacketCache;

// The one connection to a server, and the thread that serves it. Used from the main thread.
class SocketThread {
public:
    static SocketThread* Instance();
    explicit SocketThread(DataPacketCache& packets);
    ~SocketThread();

    // What a deployment decides
    static inline std::string fallbackAddress = "127.0.0.1"; // where names lead that can't be looked up
    static inline int dns_wait_time = 5; // seconds that a look-up may take
    std::chrono::milliseconds sendPatience { 10'000 }; // a connection that takes no byte for so long is lost

    // Where `start` connects to. Both give 0. After one failed look-up or connection, names aren't looked up any more.
    int setServerAddress(const std::string& host, uint16_t port, uint16_t serverId);
    int setServerIPAddress(const std::string& address, uint16_t port, uint16_t serverId);
    bool HasServerAttr() const { return !m_ip.empty(); }
    const std::string& GetIP() const { return m_ip; }

    // Connects, at the fallback address when the given one doesn't answer. Ends an earlier connection first.
    enum Result { kConnected = 0, kNoThread = 3, kNoSocket = 4, kNoConnection = 5 };
    int start();
    void stop(); // nothing that the old connection told of itself is left afterwards
    void SetSocketUnEffect(); // the thread ends: nothing arrives afterwards, not even a loss. The rest is up to `stop`
    bool isOk() const { return m_connected; } // from a successful `start` to `stop`, also when the connection was lost

    // Whether the thread has something to do, or an answer may be on its way.
    bool isBusy() const;
    unsigned framesSent() const { return m_framesSent; } // over all connections

private:
    int connect();
    void run();
    bool serve(); // one wait; false when the connection is lost
    bool write();
    bool read();

    DataPacketCache& m_packets;
    std::string m_ip;
    uint16_t m_port = 0;
    bool m_connected = false;
    bool m_dnserror = false; // a name or an address has failed

    ODSocket m_socket;
    std::thread m_thread;
    int m_wakeUp; // a descriptor that ends the thread's wait
    std::atomic<bool> m_valid = false; // the thread goes on
    std::atomic<bool> m_working = false; // the thread isn't waiting
    std::atomic<std::chrono::steady_clock::time_point> m_answerBy {}; // until then an answer may come
    std::atomic<unsigned> m_framesSent = 0;

    // The thread's own
    FrameCutter m_cutter;
    std::vector<unsigned char> m_frame; // being written
    size_t m_written = 0;
    std::chrono::steady_clock::time_point m_writeBy;
};
