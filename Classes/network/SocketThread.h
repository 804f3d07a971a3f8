#pragma once

#include "network/Frames.h"
#include "network/ODSocket.h"

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <thread>
#include <vector>

class DataPacketCache;

// The only connection to a server, and the thread that opens and serves it. Used from the main thread, which never
// waits for the network.
class SocketThread {
public:
    static SocketThread* Instance();
    explicit SocketThread(DataPacketCache& packets);
    ~SocketThread();

    // Set by the deployment
    static inline std::string fallbackAddress = "127.0.0.1"; // used when a server can't be looked up or reached
    static inline std::atomic<int> dns_wait_time = 5; // seconds that a look-up may take
    std::chrono::milliseconds connectPatience { 10'000 }; // how long to try each address
    std::chrono::milliseconds sendPatience { 10'000 }; // a connection that accepts no data for this long is lost
    std::chrono::milliseconds deliveryPatience { 30'000 }; // data may stay unacknowledged for this long

    // Set the server for `start`, which looks a name up. Both return 0. When the fallback has stood in for a server and
    // sent something, the next connection by name tries the fallback first.
    int setServerAddress(const std::string& host, uint16_t port, uint16_t serverId);
    int setServerIPAddress(const std::string& address, uint16_t port, uint16_t serverId);
    bool HasServerAttr() const { return !m_server.name.empty() || !m_server.ip.empty(); }
    const std::string& GetIP() const { return m_server.used; } // the address in use, which may be the fallback's

    // Ends any earlier connection and makes a new one, to the fallback address if the server doesn't answer. `finished`
    // is called in a later frame; if the connection is ended before that, it's destroyed without a call.
    enum Result { kConnected = 0, kNoThread = 3, kNoSocket = 4, kNoConnection = 5 };
    using Finished = std::function<void(Result)>;
    void start(Finished finished);
    void stop(); // drops the old connection's unhandled local packets, too
    void SetSocketUnEffect(); // ends only the thread: nothing arrives afterwards, not even a loss. `stop` does the rest
    bool isConnecting() const { return m_outcome != nullptr; }
    bool isOk() const { return m_connected; } // from a successful `start` to `stop`, even if the connection was lost

    // Whether the thread has something to do, or a reply may be on its way.
    bool isBusy() const;
    unsigned framesSent() const { return m_framesSent; } // over all connections

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Server {
        std::string name; // the host name, if it has to be looked up
        std::string ip;
        std::string used; // `ip`, or the fallback address
        uint16_t port = 0;
    };
    using Outcome = std::function<void(Result, const Server&)>;

    void tell(Result result, const Server& server);
    void run(Server server);
    std::string lookUp(const std::string& name);
    Result connect(Server& server); // tries the server's address and the fallback
    Result connect(const std::string& ip, uint16_t port);
    bool serve(); // waits once, then reads and writes; false when the connection is lost
    short wait(int descriptor, short events, Time until); // returns the descriptor's events
    bool write();
    bool read();

    DataPacketCache& m_packets;
    Server m_server;
    std::shared_ptr<Outcome> m_outcome; // reports on the connection that is being made

    std::thread m_thread;
    int m_wakeUp; // an eventfd that ends the thread's wait
    std::atomic<bool> m_valid = false; // cleared to end the thread
    std::atomic<bool> m_working = false; // the thread isn't waiting
    std::atomic<bool> m_connected = false; // set by the main thread; until then nothing is sent or read
    std::atomic<Time> m_answerBy {}; // until when a reply may be on its way
    std::atomic<unsigned> m_framesSent = 0;

    // Used by the thread only
    ODSocket m_socket; // the main thread uses it, too, while `m_connected`
    bool m_atFallback = false;
    bool m_fallbackServes = false; // the fallback sent something when it was last used
    FrameCutter m_cutter;
    std::vector<unsigned char> m_frame; // the frame that is being sent
    size_t m_written = 0;
    Time m_writeBy;
};
