#include "network/SocketThread.h"

#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

#include <array>
#include <future>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <system_error>
#include <unistd.h>

using namespace std::chrono;
using engine::log;

namespace {

constexpr auto kAnswerPatience = 100ms; // a server that's near has answered by then
constexpr int kLostReason = 6; // what the game is told with a lost connection

// The look-up can't be stopped, so it runs on its own and is left behind when it takes too long.
std::string lookUp(const std::string& host, int wait)
{
    std::packaged_task<std::string()> task([host] {
        addrinfo wanted {}, *found = nullptr;
        wanted.ai_family = AF_INET;
        wanted.ai_socktype = SOCK_STREAM;
        if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0)
            return std::string();
        char text[INET_ADDRSTRLEN] = "";
        getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
        freeaddrinfo(found);
        return std::string(text);
    });
    auto address = task.get_future();
    std::thread(std::move(task)).detach();
    return address.wait_for(seconds(wait)) == std::future_status::ready ? address.get() : "";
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
}

SocketThread::~SocketThread()
{
    stop();
    m_packets.wakeUp = [] {};
    close(m_wakeUp);
}

int SocketThread::setServerAddress(const std::string& host, uint16_t port, uint16_t serverId)
{
    m_port = port;
    m_ip = m_dnserror ? "" : lookUp(host, dns_wait_time);
    if (m_ip.empty()) {
        m_dnserror = true;
        log("dns error");
        m_ip = fallbackAddress;
    }
    log("connect to server: url[%s] ip[%s] serverid[%d]", host, m_ip, serverId);
    return 0;
}

int SocketThread::setServerIPAddress(const std::string& address, uint16_t port, uint16_t)
{
    m_ip = address;
    m_port = port;
    log("connect to server: %s %d", m_ip, port);
    return 0;
}

int SocketThread::connect()
{
    if (!m_socket.Create()) {
        log("Socket Create Error : %d", errno);
        return kNoSocket;
    }
    if (!m_socket.Connect(m_ip, m_port)) {
        m_dnserror = true;
        return kNoConnection;
    }
    log("connect success!");
    return kConnected;
}

int SocketThread::start()
{
    stop();
    m_packets.resetSeq(); // each connection counts its frames anew
    log("create_connect %s %d", m_ip, m_port);
    int result = connect();
    if (result != kConnected) {
        log("create_connect errorl %s  %d", m_ip, m_port);
        m_ip = fallbackAddress;
        log("re create_connect %s %d", m_ip, m_port);
        result = connect();
    }
    if (result != kConnected) {
        log("re create_connect error");
        m_socket.Close();
        return result;
    }
    m_valid = true;
    m_answerBy = steady_clock::time_point();
    try {
        m_thread = std::thread(&SocketThread::run, this);
    } catch (const std::system_error&) {
        stop();
        return kNoThread;
    }
    m_connected = true;
    return kConnected;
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
    if (m_thread.joinable()) // at once: it waits for nothing else
        m_thread.join();
}

bool SocketThread::isBusy() const
{
    bool isWaited = m_packets.NeedSendData() || m_socket.unread() > 0 || steady_clock::now() < m_answerBy.load();
    return m_working || (m_valid && isWaited);
}

// The thread

void SocketThread::run()
{
    m_cutter.clear();
    m_frame.clear();
    while (m_valid) {
        m_working = true;
        if (serve())
            continue;
        if (m_valid.exchange(false)) // else somebody ends the connection on purpose
            m_packets.CreateLocalDP(
                kConnectionLost, { reinterpret_cast<const char*>(&kLostReason), sizeof kLostReason });
    }
    m_working = false;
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
    std::array<pollfd, 2> waits { {
        { m_socket.descriptor(), short(writing ? POLLIN | POLLOUT : POLLIN), 0 },
        { m_wakeUp, POLLIN, 0 },
    } };
    auto patience = std::max(ceil<milliseconds>(m_writeBy - steady_clock::now()), 0ms);
    m_working = false;
    int ready = poll(waits.data(), waits.size(), writing ? int(patience.count()) : -1);
    m_working = true;
    if (ready < 0)
        return errno == EINTR;
    if (waits[1].revents) {
        eventfd_t count;
        eventfd_read(m_wakeUp, &count);
    }
    auto state = waits[0].revents;
    if (writing && !(state & POLLOUT) && steady_clock::now() >= m_writeBy) {
        log("The server takes no more data");
        return false;
    }
    return (!(state & POLLOUT) || write()) && (!(state & ~POLLOUT) || read());
}

bool SocketThread::write()
{
    int count = m_socket.Send(std::span(m_frame).subspan(m_written));
    if (count < 0)
        return false;
    if (count > 0)
        m_writeBy = steady_clock::now() + sendPatience;
    m_written += size_t(count);
    if (m_written == m_frame.size()) {
        m_answerBy = steady_clock::now() + kAnswerPatience;
        ++m_framesSent;
        m_packets.FrameSent();
        m_frame.clear();
    }
    return true;
}

bool SocketThread::read()
{
    std::array<unsigned char, 0x10000> data;
    int count = m_socket.Recv(data);
    if (count <= 0)
        return count == 0;
    return m_cutter.append(std::span(data).first(size_t(count)), [this](auto frame) {
        if (m_valid)
            m_packets.CreateDpFromStream(frame);
        m_answerBy = steady_clock::time_point();
    });
}
