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

// The one connection to a server, and the thread that makes and serves it. Used from the main thread, which never waits
// for the network.
class SocketThread {
public:
    static SocketThread* Instance();
    explicit SocketThread(DataPacketCache& packets);
    ~SocketThread();

    // What a deployment decides
    static inline std::string fallbackAddress = "127.0.0.1"; // where names lead that can't be looked up
    static inline std::atomic<int> dns_wait_time = 5; // seconds that a look-up may take
    std::chrono::milliseconds connectPatience { 10'000 }; // for each address
    std::chrono::milliseconds sendPatience { 10'000 }; // a connection that takes no byte for so long is lost
    std::chrono::milliseconds deliveryPatience { 30'000 }; // or one that took some, and none of it arrives

    // Where `start` connects to. Both give 0. A name is looked up by then. Once the fallback has stood in for a server
    // and said something, names lead there first.
    int setServerAddress(const std::string& host, uint16_t port, uint16_t serverId);
    int setServerIPAddress(const std::string& address, uint16_t port, uint16_t serverId);
    bool HasServerAttr() const { return !m_server.name.empty() || !m_server.ip.empty(); }
    const std::string& GetIP() const { return m_server.used; } // of the server, or the fallback that took its place

    // Connects, at the fallback address when the given one doesn't answer. Ends an earlier connection first. The
    // outcome comes with a later frame, unless the connection is ended before: then `finished` is only destroyed.
    enum Result { kConnected = 0, kNoThread = 3, kNoSocket = 4, kNoConnection = 5 };
    using Finished = std::function<void(Result)>;
    void start(Finished finished);
    void stop(); // nothing that the old connection told of itself is left afterwards
    void SetSocketUnEffect(); // the thread ends: nothing arrives afterwards, not even a loss. The rest is up to `stop`
    bool isConnecting() const { return m_outcome != nullptr; }
    bool isOk() const { return m_connected; } // from a successful `start` to `stop`, also when the connection was lost

    // Whether the thread has something to do, or an answer may be on its way.
    bool isBusy() const;
    unsigned framesSent() const { return m_framesSent; } // over all connections

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Server {
        std::string name; // still to be looked up
        std::string ip;
        std::string used; // that, or the fallback's
        uint16_t port = 0;
    };
    using Outcome = std::function<void(Result, const Server&)>;

    void tell(Result result, const Server& server);
    void run(Server server);
    std::string lookUp(const std::string& name);
    Result connect(Server& server); // at either address
    Result connect(const std::string& ip, uint16_t port);
    bool serve(); // one wait; false when the connection is lost
    short wait(int descriptor, short events, Time until); // gives what has happened there
    bool write();
    bool read();

    DataPacketCache& m_packets;
    Server m_server;
    std::shared_ptr<Outcome> m_outcome; // of the connection that is being made

    std::thread m_thread;
    int m_wakeUp; // a descriptor that ends the thread's wait
    std::atomic<bool> m_valid = false; // the thread goes on
    std::atomic<bool> m_working = false; // the thread isn't waiting
    std::atomic<bool> m_connected = false; // the main thread has heard so; until then nothing is sent or read
    std::atomic<Time> m_answerBy {}; // until then an answer may come
    std::atomic<unsigned> m_framesSent = 0;

    // The thread's own
    ODSocket m_socket; // the main thread's as well while `m_connected`
    bool m_atFallback = false;
    bool m_fallbackServes = false; // it has said something, when it was last needed
    FrameCutter m_cutter;
    std::vector<unsigned char> m_frame; // being written
    size_t m_written = 0;
    Time m_writeBy;
};
