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

// The game's only connection to a server, and the thread that opens, reads and writes it. The public functions are for
// the main thread and never wait for the network.
class SocketThread {
public:
    static SocketThread* Instance();
    explicit SocketThread(DataPacketCache& packets);
    ~SocketThread();

    static inline std::string fallbackAddress = "127.0.0.1"; // used when a server can't be looked up or reached
    static inline std::atomic<int> dns_wait_time = 5; // seconds that a DNS lookup may take
    std::chrono::milliseconds connectPatience { 10'000 }; // how long to try each address
    std::chrono::milliseconds sendPatience { 10'000 }; // a connection that accepts no data for this long counts as lost
    std::chrono::milliseconds deliveryPatience { 30'000 }; // how long the server may take to acknowledge data

    // These two functions set the server that `start` connects to. A host name is looked up in `start`, not here. Both
    // return 0. If the previous connection used the fallback address and received something there, the next connection
    // to a host name tries the fallback address first.
    int setServerAddress(const std::string& host, uint16_t port, uint16_t serverId);
    int setServerIPAddress(const std::string& address, uint16_t port, uint16_t serverId);
    bool HasServerAttr() const { return !m_server.name.empty() || !m_server.ip.empty(); }
    const std::string& GetIP() const { return m_server.used; } // the address in use, which may be the fallback address

    enum Result { kConnected = 0, kNoThread = 3, kNoSocket = 4, kNoConnection = 5 };
    using Finished = std::function<void(Result)>;
    // Ends any earlier connection and opens a new one. If the server doesn't answer, tries the fallback address.
    // `finished` is called in a later tick of the game, unless the connection has been ended by then.
    void start(Finished finished);
    void stop(); // also drops the old connection's unhandled local packets
    // Ends the thread, but doesn't close the connection; `stop` does both. Nothing arrives after this call, not even
    // the notice of a lost connection.
    void SetSocketUnEffect();
    bool isConnecting() const { return m_outcome != nullptr; }
    // True from a successful `start` to `stop`, even if the connection was lost.
    bool isOk() const { return m_connected; }

    // Whether the thread has something to do, or a reply may be on its way.
    bool isBusy() const;
    unsigned framesSent() const { return m_framesSent; } // counts the frames of all connections since the launch

private:
    using Time = std::chrono::steady_clock::time_point;
    struct Server {
        std::string name; // the host name, if it has to be looked up
        std::string ip;
        std::string used; // either `ip` or the fallback address
        uint16_t port = 0;
    };
    using Outcome = std::function<void(Result, const Server&)>;

    void tell(Result result, const Server& server);
    void run(Server server);
    std::string lookUp(const std::string& name);
    Result connect(Server& server); // tries the server's address and the fallback address until one accepts
    Result connect(const std::string& ip, uint16_t port);
    bool serve(); // waits once, then reads and writes; false when the connection is lost
    short wait(int descriptor, short events, Time until); // returns the descriptor's events
    bool write();
    bool read();

    DataPacketCache& m_packets;
    Server m_server;
    std::shared_ptr<Outcome> m_outcome; // called when the attempt to connect ends; null while there's no attempt

    std::thread m_thread;
    int m_wakeUp; // an eventfd that ends the thread's wait
    std::atomic<bool> m_valid = false; // cleared to end the thread
    std::atomic<bool> m_working = false; // false while the thread waits
    std::atomic<bool> m_connected = false; // set by the main thread; until then nothing is sent or read
    std::atomic<Time> m_replyExpectedUntil {}; // until this time, `isBusy` assumes that a reply is on its way
    std::atomic<unsigned> m_framesSent = 0;

    // Used only by the thread, except for m_socket.
    ODSocket m_socket; // also used by the main thread while `m_connected` is set
    bool m_atFallback = false;
    bool m_fallbackServes = false; // whether the fallback address sent something when it was last used
    FrameCutter m_cutter;
    std::vector<unsigned char> m_frame; // the frame that is being sent
    size_t m_written = 0;
    Time m_writeBy;
};
