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
    bool entered = false; // the player is in the game, also on a connection that comes back
    std::string key; // once client and server have agreed
};

// What begins at midnight goes by the clocks on the player's walls, whose days may have 23 or 25 hours.
constexpr int64_t kDay = 24 * 3600;
int64_t localTime(int64_t time); // what they show then, as if that were Greenwich
int64_t dayAt(int64_t time); // since 1970

// How the network misbehaves.
struct Weather {
    int cutAfter = -1; // bytes until the connection is cut; -1: holds
    bool stalled = false; // nothing is sent or read any more
    bool trickling = false; // one byte at a time
    bool flooded = false; // pushes all the time
};

// When the player hears what his request has changed. Some servers tell him before the answer, also what hasn't
// changed; others tell what answers a question only to whoever asks it. Later: as soon as another way is ordered.
enum class Telling { Afterwards, First, AllFirst, WhenAsked, Later };

// An order that is obeyed again and again, in real time: "every 10 live".
struct Habit {
    std::string order; // empty: none
    std::chrono::milliseconds pace {};
    std::chrono::steady_clock::time_point next;
};

// What both servers share. Everything here belongs to the servers' thread.
class World {
public:
    explicit World(std::string bundle);

    Player& player(const std::string& account, int partition = 1); // on the first one an old hand, elsewhere a new one
    Player& newcomer(const std::string& account); // from now on a new one on the first partition too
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

    // Seconds since 1970. The clock stands still but for the orders "pass 3600" and "clock 23:59", until "live" has it
    // run. However time has passed, the features hear of it in `tellOfTime`.
    int64_t now() const { return m_clock + (m_runs ? time(nullptr) : 0); }
    void pass(int64_t seconds) { m_clock += seconds; }
    void setClock(int64_t time);
    void run();
    void tellOfTime(Client& client); // since the player last heard, be it that he was away

    // Orders for the next time that something happens: "cut GSLOGIN", "refuse b0.z". `due` says whether that is now,
    // with the rest of the order, and forgets it.
    std::optional<std::string> due(const std::string& deed, const std::string& what);
    std::optional<std::string> due(const std::string& deed, int command) { return due(deed, std::to_string(command)); }
    void relent() { m_planned.clear(); } // by the order "relent": none of them any more

    void obey(const std::string& order); // throws std::runtime_error
    // Runs a rule or an order, then pushes what has changed. Gives the text of what it has thrown; empty: nothing.
    std::string attempt(const std::function<void()>& deed);
    int keepHabit(); // if it's time; gives the milliseconds until it's time again, or -1

    const Rules rules;
    const std::string bundle;
    std::string frameKey;
    std::map<std::string, std::string> files; // of the content and version servers, by path
    uint16_t port = 0;
    Weather weather;
    Telling telling = Telling::Afterwards;
    Habit habit;
    int queue = 0; // the place of those who log in; 0: there is none
    int secondsAPoint = 360; // until energy and spirit rise by one
    unsigned beats = 0; // how often "live" has come
    std::map<std::string, uint16_t> lastPartitions; // where each account has played last
    std::list<Session> sessions; // the newest first
    std::list<Client*> clients; // the same

private:
    struct Planned {
        std::string deed, what, rest;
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
