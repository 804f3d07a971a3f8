#include "network/SocketThread.h"

#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

#include <array>
#include <cstring>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

using namespace std::chrono;
using engine::log;

namespace {

// After sending a request, the thread counts as busy for this long, because the reply may be on its way. Nearby servers
// reply sooner.
constexpr auto kReplyTimeout = 100ms;
constexpr int kLostReason = 6; // the content of the local packet kConnectionLost

// Looks a name up in a thread of its own. This thread can't be stopped, so it goes on even if the caller stops waiting.
// The returned socket receives the address. If the look-up fails, the other end of the socket is closed instead.
ODSocket startLookUp(const std::string& name)
{
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0, ends) != 0)
        return {};
    ODSocket here(ends[0]), there(ends[1]);
    try {
        std::thread([name, there = std::move(there)]() mutable {
            addrinfo wanted {}, *found = nullptr;
            wanted.ai_family = AF_INET;
            wanted.ai_socktype = SOCK_STREAM;
            if (getaddrinfo(name.c_str(), nullptr, &wanted, &found) != 0)
                return;
            char text[INET_ADDRSTRLEN] = "";
            getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
            freeaddrinfo(found);
            there.Send({ reinterpret_cast<unsigned char*>(text), strlen(text) });
        }).detach();
    } catch (const std::system_error&) { // no thread was started; `there` is closed now, so the caller sees the failure
    }
    return here;
}

}

SocketThread* SocketThread::Instance()
{
    static auto* thread = [] {
        auto* made = new SocketThread(*DataPacketCache::Instance());
        engine::addBackgroundWork([made] { return made->isBusy(); });
        return made;
    }();
    return thread;
}

SocketThread::SocketThread(DataPacketCache& packets)
    : m_packets(packets)
    , m_wakeUp(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    m_packets.wakeUp = [this] { eventfd_write(m_wakeUp, 1); };
    m_packets.isConnected = [this] { return m_connected && m_valid; };
}

SocketThread::~SocketThread()
{
    stop();
    m_packets.wakeUp = [] {};
    m_packets.isConnected = [] { return false; };
    close(m_wakeUp);
}

int SocketThread::setServerAddress(const std::string& host, uint16_t port, uint16_t serverId)
{
    log("server: url[%s] serverid[%d]", host, serverId);
    m_server = { host, "", "", port };
    return 0;
}

int SocketThread::setServerIPAddress(const std::string& address, uint16_t port, uint16_t)
{
    log("connect to server: %s %d", address, port);
    m_server = { "", address, address, port };
    return 0;
}

void SocketThread::start(Finished finished)
{
    stop();
    m_packets.resetSeq(); // each connection numbers its frames anew
    m_outcome = std::make_shared<Outcome>([this, finished = std::move(finished)](Result result, const Server& server) {
        m_outcome.reset(); // doesn't destroy this lambda yet, because `tell` still holds a reference to it
        m_server = server;
        m_connected = result == kConnected;
        eventfd_write(m_wakeUp, 1);
        finished(result);
    });
    m_valid = m_working = true;
    try {
        m_thread = std::thread(&SocketThread::run, this, m_server);
    } catch (const std::system_error&) {
        m_valid = m_working = false;
        tell(kNoThread, m_server);
    }
}

// May be called on any thread. It does nothing once the connection has been ended, because that resets `m_outcome`.
void SocketThread::tell(Result result, const Server& server)
{
    engine::runOnMain([result, server, waiting = std::weak_ptr(m_outcome)] {
        if (auto outcome = waiting.lock())
            (*outcome)(result, server);
    });
}

void SocketThread::stop()
{
    SetSocketUnEffect();
    m_socket.Close();
    m_connected = false;
    m_packets.dropLocalDPs();
}

void SocketThread::SetSocketUnEffect()
{
    m_valid = false;
    eventfd_write(m_wakeUp, 1);
    if (m_thread.joinable()) // the join takes no time, since `m_wakeUp` ends every wait of the thread
        m_thread.join();
    m_outcome.reset();
}

bool SocketThread::isBusy() const
{
    bool isWaited = steady_clock::now() < m_replyExpectedUntil.load()
        || (m_connected && (m_packets.NeedSendData() || (m_socket.unread() > 0 && !m_packets.isFull())));
    return m_working || (m_valid && isWaited);
}

// The functions below run on the socket thread.

void SocketThread::run(Server server)
{
    m_cutter.clear();
    m_frame.clear();
    auto result = connect(server);
    m_replyExpectedUntil = Time();
    tell(result, server);
    // Waits until the main thread has been told of the new connection. Otherwise it might be told of the connection's
    // loss first.
    while (m_valid && result == kConnected && !m_connected)
        wait(-1, 0, Time::max());
    while (m_valid && result == kConnected) {
        if (serve())
            continue;
        if (m_valid.exchange(false)) // false if the main thread has ended the connection on purpose
            m_packets.CreateLocalDP(
                kConnectionLost, { reinterpret_cast<const char*>(&kLostReason), sizeof kLostReason });
    }
    m_working = false;
}

short SocketThread::wait(int descriptor, short events, Time until)
{
    int patience = -1;
    if (until != Time::max())
        patience = int(std::max(ceil<milliseconds>(until - steady_clock::now()), 0ms).count());
    std::array<pollfd, 2> waits { { { descriptor, events, 0 }, { m_wakeUp, POLLIN, 0 } } };
    m_working = false;
    poll(waits.data(), waits.size(), patience);
    m_working = true;
    eventfd_t count;
    eventfd_read(m_wakeUp, &count);
    return waits[0].revents;
}

std::string SocketThread::lookUp(const std::string& name)
{
    auto answer = startLookUp(name);
    std::array<unsigned char, INET_ADDRSTRLEN> text;
    int length = 0;
    m_replyExpectedUntil = steady_clock::now() + kReplyTimeout;
    auto until = steady_clock::now() + seconds(dns_wait_time);
    while (m_valid && answer.isOk() && length == 0 && steady_clock::now() < until)
        if (wait(answer.descriptor(), POLLIN, until))
            length = answer.Recv(text);
    std::string ip(text.begin(), text.begin() + std::max(length, 0));
    log(ip.empty() ? "dns error: %s" : "connect to server: url[%s] ip[%s]", name, ip);
    return ip;
}

SocketThread::Result SocketThread::connect(Server& server)
{
    const bool mayLead = !server.name.empty() || server.used == fallbackAddress;
    const bool fallbackFirst = mayLead && std::exchange(m_fallbackServes, false);
    auto result = kNoConnection;
    for (bool atFallback : { fallbackFirst, !fallbackFirst }) {
        if (!atFallback && !server.name.empty())
            server.ip = lookUp(server.name);
        server.used = atFallback ? fallbackAddress : server.ip;
        log(atFallback == fallbackFirst ? "create_connect %s %d" : "re create_connect %s %d", server.used, server.port);
        result = connect(server.used, server.port);
        m_atFallback = atFallback;
        if (result == kConnected && !atFallback)
            server.name.clear(); // so that a reconnection uses the same IP address and doesn't look up the name again
        if (result == kConnected || !m_valid)
            break;
        log("create_connect errorl %s  %d", server.used, server.port);
    }
    return result;
}

SocketThread::Result SocketThread::connect(const std::string& ip, uint16_t port)
{
    if (!m_socket.Create()) {
        log("Socket Create Error : %d", errno);
        return kNoSocket;
    }
    m_socket.limitDelivery(deliveryPatience);
    m_replyExpectedUntil = steady_clock::now() + kReplyTimeout;
    auto until = steady_clock::now() + connectPatience;
    bool goesOn = m_valid && m_socket.Connect(ip, port);
    while (goesOn && m_valid && steady_clock::now() < until) {
        if (!wait(m_socket.descriptor(), POLLOUT, until))
            continue;
        if (m_socket.hasConnected()) {
            log("connect success!");
            return kConnected;
        }
        log("The server can't be reached: %s", strerror(errno));
        goesOn = false;
    }
    m_socket.Close();
    return kNoConnection;
}

bool SocketThread::serve()
{
    if (m_frame.empty()) {
        if (!m_packets.NextFrame(m_frame))
            return false;
        m_written = 0;
        m_writeBy = steady_clock::now() + sendPatience;
    }
    bool writing = !m_frame.empty();
    bool reading = !m_packets.isFull(); // nothing more is read while too many packets wait for the game
    auto events = short((writing ? POLLOUT : 0) | (reading ? POLLIN : 0));
    auto state = wait(events ? m_socket.descriptor() : -1, events, writing ? m_writeBy : Time::max());
    if (writing && !(state & POLLOUT) && steady_clock::now() >= m_writeBy) {
        log("Sending timed out: the server accepts no more data");
        return false;
    }
    // Reading comes before writing, since a server that closes the connection may have sent the reason.
    return (!reading || !(state & ~POLLOUT) || read()) && (!(state & POLLOUT) || write());
}

bool SocketThread::write()
{
    int count = m_socket.Send(std::span(m_frame).subspan(m_written));
    if (count < 0) {
        log("The connection has ended: %s", strerror(errno));
        return false;
    }
    if (count > 0)
        m_writeBy = steady_clock::now() + sendPatience;
    m_written += size_t(count);
    if (m_written == m_frame.size()) {
        m_replyExpectedUntil = steady_clock::now() + kReplyTimeout;
        ++m_framesSent;
        m_packets.FrameSent();
        m_frame.clear();
    }
    return true;
}

bool SocketThread::read()
{
    std::array<unsigned char, 0x2000> data; // small, because the packet cache's limit is only checked between reads
    int count = m_socket.Recv(data);
    if (count < 0)
        log("The connection has ended: %s", errno ? strerror(errno) : "the server closed it");
    if (count <= 0)
        return count == 0;
    return m_cutter.append(std::span(data).first(size_t(count)), [this](auto frame) {
        if (m_valid)
            m_packets.CreateDpFromStream(frame);
        m_fallbackServes |= m_atFallback;
        m_replyExpectedUntil = steady_clock::time_point();
    });
}
