#pragma once

#include "network/Qfdh.h"
#include "standin/player.h"
#include "standin/rules.h"

#include <chrono>
#include <ctime>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace google::protobuf {
class MessageLite;
}

namespace standin {

// A login, which outlives its connections.
struct Session {
    uint32_t id = 0;
    Player* player = nullptr;
    std::unique_ptr<Qfdh> agreement;
    bool entered = false; // the player is in the game; stays true across reconnections
    std::string key; // once client and server have agreed
};

// Days begin at midnight local time, and may have 23 or 25 hours.
constexpr int64_t kDay = 24 * 3600;
int64_t localTime(int64_t time); // the local time, in seconds as if it were UTC
int64_t dayAt(int64_t time); // days since 1970

// How the network misbehaves.
struct NetworkFaults {
    int cutAfter = -1; // bytes until the connection is cut; -1: never
    bool stalled = false; // nothing is sent or read any more
    bool trickling = false; // one byte at a time
    bool flooded = false; // pushes all the time
};

// When the changes that a request causes are pushed: after its reply, before it, or before it along with all that
// hasn't changed (AllFirst). WhenAsked: most messages that answer a request come only as its reply. Later: changes wait
// until an order sets another way.
enum class PushTiming { Afterwards, First, AllFirst, WhenAsked, Later };

// An order that is repeated in real time: "every 10 live".
struct Habit {
    std::string order; // empty: none
    std::chrono::milliseconds pace {};
    std::chrono::steady_clock::time_point next;
};

// What both servers share. Everything here belongs to the servers' thread.
class World {
public:
    explicit World(std::string bundle);

    Player& player(const std::string& account, int partition = 1); // an old hand on partition 1, else a new player
    Player& newcomer(const std::string& account); // replaces the account's player on the first partition by a new one
    Session& newSession(Player& player);
    std::vector<Client*> playing() const; // those whose players are in the game

    // One of the game's tables, read at its first use: table<general::generallist>().
    template <class Table>
    const Table& table()
    {
        auto& kept = m_tables[typeid(Table)];
        if (!kept)
            kept = readTable(std::make_shared<Table>());
        return static_cast<const Table&>(*kept);
    }

    // Seconds since 1970. The clock only moves with the orders "pass 3600" and "clock 23:59", until the order "live"
    // makes it run. In either case `tellOfTime` notifies the features.
    int64_t now() const { return m_clock + (m_runs ? time(nullptr) : 0); }
    void pass(int64_t seconds) { m_clock += seconds; }
    void setClock(int64_t time);
    void run();
    void tellOfTime(Client& client); // of the time since the last call, even if the player was away

    // Orders for the next time that something happens: "cut GSLOGIN", "refuse b0.z". If there is one for this event,
    // `due` removes it and returns the rest of its text.
    std::optional<std::string> due(const std::string& action, const std::string& what);
    std::optional<std::string> due(const std::string& action, int command)
    {
        return due(action, std::to_string(command));
    }
    void relent() { m_planned.clear(); } // the order "relent": drops them all

    void obey(const std::string& order); // throws std::runtime_error
    // Runs a handler or an order, then pushes what has changed. Returns the text of its exception, or an empty string.
    std::string attempt(const std::function<void()>& action);
    int keepHabit(); // repeats the order if it's due; returns the milliseconds until the next time, or -1

    const Rules rules;
    const std::string bundle;
    std::string frameKey;
    std::map<std::string, std::string> files; // of the content and version servers, by path
    uint16_t port = 0;
    NetworkFaults networkFaults;
    PushTiming pushTiming = PushTiming::Afterwards;
    Habit habit;
    int queue = 0; // the place in the queue that logins get; 0: no queue
    int secondsAPoint = 360; // until energy and spirit rise by one
    unsigned beats = 0; // how often "live" has been ordered
    std::map<std::string, uint16_t> lastPartitions; // where each account has played last
    std::list<Session> sessions; // the newest first
    std::list<Client*> clients; // the newest first

private:
    struct Planned {
        std::string action, what, rest;
    };
    using Message = std::shared_ptr<google::protobuf::MessageLite>;
    Message readTable(Message table) const;
    Player& addPlayer(const std::string& account, int partition, bool isOldHand);

    std::list<Planned> m_planned;
    std::list<Player> m_players;
    std::map<std::pair<std::string, int>, Player*> m_accounts; // by name and partition
    std::unordered_map<std::type_index, Message> m_tables;
    int64_t m_clock = time(nullptr); // while it runs, how far it's ahead of the machine's
    bool m_runs = false;
};

}
