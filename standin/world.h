#pragma once

#include "network/protocol/PlayerInfoMessages.h"
#include "network/Qfdh.h"
#include "standin/rules.h"

#include <chrono>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace google::protobuf {
class MessageLite;
}

namespace standin {

// All that the game server knows of somebody. Features add what they need.
struct Player {
    std::string account;
    uint64_t guid = 0;
    bool hasCharacter = true;
    uint16_t guideProgress = 17; // all guides are behind them
    CProto::ZQCMD_CSC_USERINFO_SYNSC values; // what command 201 tells
};

// A login, which outlives its connections.
struct Session {
    uint32_t id = 0;
    Player* player = nullptr;
    std::unique_ptr<Qfdh> agreement;
    bool entered = false; // the player is in the game
    std::string key; // once client and server have agreed
};

// How the network misbehaves.
struct Weather {
    int cutAfter = -1; // bytes until the connection is cut; -1: holds
    bool stalled = false; // nothing is sent or read any more
    bool trickling = false; // one byte at a time
    bool flooded = false; // pushes all the time
};

// An order that is obeyed again and again, in real time: "every 6 recover".
struct Habit {
    std::string order; // empty: none
    std::chrono::milliseconds pace {};
    std::chrono::steady_clock::time_point next;
};

// What both servers share. Everything here belongs to the servers' thread.
class World {
public:
    explicit World(std::string bundle);

    Player& player(const std::string& account, int partition = 1);
    Session& newSession(Player& player);

    // Reads one of the game's tables: table("general", generals).
    void table(const std::string& name, google::protobuf::MessageLite& message) const;

    // Orders for the next time that something happens: "cut 111", "refuse b0.z". `due` says whether that is now, with
    // the rest of the order, and forgets it.
    std::optional<std::string> due(const std::string& deed, const std::string& what);
    std::optional<std::string> due(const std::string& deed, int command) { return due(deed, std::to_string(command)); }

    void obey(const std::string& order); // throws std::runtime_error
    int keepHabit(); // if it's time; gives the milliseconds until it's time again, or -1

    const Rules rules;
    const std::string bundle;
    std::string frameKey;
    std::map<std::string, std::string> files; // of the content and version servers, by path
    uint16_t port = 0;
    Weather weather;
    Habit habit;
    int queue = 0; // players in front of those who log in
    std::list<Session> sessions; // the newest first
    std::list<Client*> clients;

private:
    struct Planned {
        std::string deed, what, rest;
    };
    std::list<Planned> m_planned;
    std::map<std::pair<std::string, int>, Player> m_players; // by account and partition
};

}
