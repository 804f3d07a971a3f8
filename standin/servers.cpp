/*
 * Runs two local servers in one background thread that other threads steer through text orders.
 * The constructor opens both ports, prepares the files to offer, points the bundle's settings at
 * these ports, and starts the thread last. Each pass of the loop then takes the waiting orders,
 * accepts connections, serves the sockets and finally obeys the orders. The order list and the
 * stop flag are shared under the mutex, and an eventfd wakes the loop after either has changed.
 */
#include "standin/servers.h"

#include "engine/base/format.h"
#include "network/protocol/DialogMessages.h"
#include "standin/client.h"
#include "standin/content.h"

#include <algorithm>
#include <arpa/inet.h>
#include <fstream>
#include <poll.h>
#include <rapidjson/document.h>
#include <rapidjson/istreamwrapper.h>
#include <rapidjson/prettywriter.h>
#include <stdexcept>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>

namespace standin {

namespace {

constexpr int kDrops = 2; // pushes per millisecond during the test command "flood"
constexpr size_t kFloodAhead = 0x10000; // a flood pauses while this many bytes still have to be sent to a client

// The address asks for port 0, so the system picks a free one, and getsockname() reads back which.
// The door must not block, or the accepting loops in run() would hang once nobody waits.
ODSocket openDoor(uint16_t& port)
{
    ODSocket door;
    door.Create(); // accepted sockets inherit the option TCP_NODELAY from this one
    sockaddr_in address {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    if (bind(door.descriptor(), any, size) != 0 || listen(door.descriptor(), 64) != 0
        || getsockname(door.descriptor(), any, &size) != 0)
        throw std::runtime_error("No free port");
    port = ntohs(address.sin_port);
    return door;
}

int letIn(const ODSocket& door)
{
    return accept4(door.descriptor(), nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
}

// A missing file or a syntax error leaves the document null, so both end in the same exception as
// a missing key.
rapidjson::Document readSettings(const std::string& path)
{
    std::ifstream file(path);
    rapidjson::IStreamWrapper stream(file);
    rapidjson::Document settings;
    settings.ParseStream<rapidjson::kParseCommentsFlag | rapidjson::kParseTrailingCommasFlag>(stream);
    if (!settings.IsObject() || !settings.HasMember("frameKey"))
        throw std::runtime_error("Can't read " + path);
    return settings;
}

}

Servers::Servers(const std::string& bundle)
    : m_world(bundle)
    , m_gameDoor(openDoor(m_world.port))
    , m_contentDoor(openDoor(m_contentPort))
    , m_wakeUp(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC))
{
    auto settings = readSettings(bundle + "/settings.json");
    m_world.frameKey = settings["frameKey"].GetString();
    // Packages are split into parts of these sizes, in bytes. A full download has enough parts to show its progress. An
    // update has so few that the client downloads them without asking the player.
    m_world.files = makeContent(CONTENT, m_world.frameKey, { .full = 10, .update = 100 });

    // The settings must already contain the name. The allocator makes rapidjson copy the text, so
    // temporary strings can be passed.
    auto set = [&](const char* name, const std::string& value) {
        settings[name].SetString(value.c_str(), unsigned(value.size()), settings.GetAllocator());
    };
    auto content = engine::format("127.0.0.1:%d", m_contentPort);
    auto game = engine::format("127.0.0.1 %d 0", port());
    set("loginServer", game);
    set("alternativeLoginServer", game);
    set("apiHost", content);
    set("versionServer", "http://" + content);
    set("contentServer", "http://" + content);
    rapidjson::StringBuffer text;
    rapidjson::PrettyWriter<rapidjson::StringBuffer> writer(text);
    settings.Accept(writer);
    m_settings = text.GetString();
    // Comes last because run() uses the members prepared above.
    m_thread = std::thread(&Servers::run, this);
}

Servers::~Servers()
{
    {
        std::lock_guard lock(m_mutex);
        m_stopping = true;
    }
    // Wakes a poll() that may have no timeout. The descriptor is closed only after the join, since
    // the loop still polls it until then.
    eventfd_write(m_wakeUp, 1);
    m_thread.join();
    close(m_wakeUp);
}

// Blocks until the server thread has answered, so that thread must not call it: it would wait for
// itself.
std::string Servers::order(const std::string& text)
{
    Order order { text, {} };
    auto answer = order.answer.get_future();
    {
        std::lock_guard lock(m_mutex);
        m_orders.push_back(std::move(order));
    }
    eventfd_write(m_wakeUp, 1);
    return answer.get();
}

bool Servers::takeOrders(std::vector<Order>& orders)
{
    eventfd_t count;
    // Resets the counter before the orders are taken. The other way round, an order added in
    // between would lose its wake-up and wait for the next event.
    eventfd_read(m_wakeUp, &count);
    std::lock_guard lock(m_mutex);
    orders = std::exchange(m_orders, {});
    return !m_stopping;
}

void Servers::obey(std::vector<Order>& orders)
{
    for (auto& order : orders) {
        auto problem = m_world.attempt([&] { m_world.obey(order.text); });
        // Sends the order's pushes at once, so that the game gets them in its next frame.
        for (auto* client : m_world.clients)
            client->serve(0);
        order.answer.set_value(problem);
    }
}

void Servers::flood()
{
    auto now = std::chrono::steady_clock::now();
    if (now < m_nextDrops)
        return;
    // Counts from now, so a late round isn't made up for by a burst.
    m_nextDrops = now + std::chrono::milliseconds(1);
    CProto::ZQCMD_SC_SYSTEM_NULLOPSC drop;
    for (auto* client : m_world.clients)
        for (int i = 0; i < kDrops && client->unsent() < kFloodAhead; ++i)
            client->push(drop);
}

// Runs the servers. An order is carried out only after all requests that were sent before it.
void Servers::run()
{
    for (std::vector<Order> orders; takeOrders(orders);) {
        for (int guest; (guest = letIn(m_gameDoor)) >= 0;)
            m_connections.push_back(std::make_unique<Client>(guest, m_world));
        for (int guest; (guest = letIn(m_contentDoor)) >= 0;)
            m_connections.push_back(std::make_unique<ContentClient>(guest, m_world));
        int untilHabit = m_world.keepHabit();
        // The first three entries are fixed, and the connections follow in the order of their
        // list.
        std::vector<pollfd> waits { { m_wakeUp, POLLIN, 0 }, { m_gameDoor.descriptor(), POLLIN, 0 },
            { m_contentDoor.descriptor(), POLLIN, 0 } };
        for (auto& connection : m_connections)
            waits.push_back({ connection->descriptor(), connection->awaitedEvents(), 0 });
        // Orders in hand don't wait: sockets are only checked for requests that have already
        // arrived.
        poll(waits.data(), waits.size(), !orders.empty() ? 0 : m_world.networkFaults.flooded ? 1 : untilHabit);

        // Steps forward even when a connection is erased, because `waits` still has its entry.
        // Connections must not be added between filling `waits` and this loop.
        auto wait = waits.begin() + 3;
        for (auto place = m_connections.begin(); place != m_connections.end(); ++wait)
            place = (*place)->serve(wait->revents) ? std::next(place) : m_connections.erase(place);
        obey(orders);
        if (m_world.networkFaults.flooded)
            flood();
    }
    // Ends the connections in the thread that served them, before the destructor's join returns.
    m_connections.clear();
}

}
