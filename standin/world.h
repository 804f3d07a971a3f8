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

// A player's login. It stays valid when the connection is lost.
struct Session {
    uint32_t id = 0;
    Player* player = nullptr;
    std::unique_ptr<Qfdh> agreement;
    bool entered = false; // whether the player is in the game; stays true after a lost connection
    std::string key; // the session's encryption key; empty until client and server have agreed on one
};

// Days begin at midnight local time. They have 23 or 25 hours when the clocks change.
constexpr int64_t kDay = 24 * 3600;
int64_t localTime(int64_t time); // `time` plus the time zone's offset from UTC, both in seconds
int64_t dayAt(int64_t time); // the number of days from 1970 to `time`, in local time

// Network faults that tests can switch on.
struct NetworkFaults {
    int cutAfter = -1; // the connection is closed after this many more bytes; -1: never
    bool stalled = false; // nothing is sent or received any more
    bool trickling = false; // only one byte is sent at a time
    bool flooded = false; // messages are pushed all the time
};

// When the server pushes the changes that a request causes.
// - Afterwards: after the reply
// - First: before the reply
// - AllFirst: before the reply, along with the player's whole state
// - WhenAsked: before the reply, but without most of the messages that the client can request
// - Later: only after a test command has set another timing
enum class PushTiming { Afterwards, First, AllFirst, WhenAsked, Later };

// A test command that is repeated in real time: "every 10 live" repeats "live" every ten seconds.
struct Habit {
    std::string order; // empty: nothing is repeated
    std::chrono::milliseconds pace {};
    std::chrono::steady_clock::time_point next;
};

// The state that the login, game and content servers share. Only the servers' thread may use it.
class World {
public:
    explicit World(std::string bundle);

    // Returns the account's player. If there is none yet, creates an advanced one on partition 1, and a beginner on any
    // other partition.
    Player& player(const std::string& account, int partition = 1);
    Player& newcomer(const std::string& account); // replaces the account's player on partition 1 by a new player
    Session& newSession(Player& player);
    std::vector<Client*> playing() const; // the clients whose players are in the game

    // Returns one of the game's tables, such as table<general::generallist>(). It's loaded at its first use.
    template <class Table>
    const Table& table()
    {
        auto& kept = m_tables[typeid(Table)];
        if (!kept)
            kept = readTable(std::make_shared<Table>());
        return static_cast<const Table&>(*kept);
    }

    // Seconds since 1970. The simulated clock stands still until a test sets it with the orders "pass 3600" or "clock
    // 23:59", or starts it with "live". After each test command, `tellOfTime` updates the players' data.
    int64_t now() const { return m_clock + (m_runs ? time(nullptr) : 0); }
    void pass(int64_t seconds) { m_clock += seconds; }
    void setClock(int64_t time);
    void run();
    // Updates the player's data, such as energy, for the time since the last call, including time offline.
    void tellOfTime(Client& client);

    // Tests can plan a fault for the next time that a command or a file is handled: "refuse LOGIN Not today". If one is
    // planned for this command or file, `due` removes it from the plan and returns the text at the end, "Not today".
    std::optional<std::string> due(const std::string& action, const std::string& what);
    std::optional<std::string> due(const std::string& action, int command)
    {
        return due(action, std::to_string(command));
    }
    void dropPlannedFaults() { m_planned.clear(); }

    void obey(const std::string& order); // carries out a test command; throws std::runtime_error if it can't
    // Runs `action`, which handles a request or a test command, then pushes the changes. Returns an empty string, or
    // the text of the exception if one was thrown.
    std::string attempt(const std::function<void()>& action);
    // Runs the repeated order if it's due. Returns the milliseconds until its next run, or -1 if there is none.
    int keepHabit();

    const Rules rules;
    const std::string bundle;
    std::string frameKey;
    std::map<std::string, std::string> files; // files of the content and version servers, by path
    uint16_t port = 0;
    NetworkFaults networkFaults;
    PushTiming pushTiming = PushTiming::Afterwards;
    Habit habit;
    int queue = 0; // every client is told this position in the login queue; 0: no queue
    int secondsAPoint = 360; // the seconds in which energy and spirit regain one point
    unsigned beats = 0; // how many times the test command "live" has run
    std::map<std::string, uint16_t> lastPartitions; // the partition on which each account last played
    std::list<Session> sessions; // the newest first
    std::list<Client*> clients; // the newest first

private:
    struct Planned {
        std::string action, what, rest;
    };
    using Message = std::shared_ptr<google::protobuf::MessageLite>;
    Message readTable(Message table) const;
    Player& addPlayer(const std::string& account, int partition, bool isAdvanced);

    std::list<Planned> m_planned;
    std::list<Player> m_players;
    std::map<std::pair<std::string, int>, Player*> m_accounts; // by account name and partition
    std::unordered_map<std::type_index, Message> m_tables;
    // While the clock stands still, this is the simulated time. While it runs, this is how many seconds it's ahead of
    // real time.
    int64_t m_clock = time(nullptr);
    bool m_runs = false;
};

}
