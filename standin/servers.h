#pragma once

#include "standin/connection.h"
#include "standin/world.h"

#include <chrono>
#include <future>
#include <list>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace standin {

// Runs the development servers in a thread of their own, on free local ports. One server handles logins and the game,
// and the other sends files.
//
//     standin::Servers servers(bundlePath());
//     ... connect to 127.0.0.1, servers.port() ...
//     servers.order("cut GSLOGIN");
class Servers {
public:
    explicit Servers(const std::string& bundle); // the folder with the game's tables
    ~Servers();

    uint16_t port() const { return m_world.port; }
    uint16_t contentPort() const { return m_contentPort; }
    const std::string& frameKey() const { return m_world.frameKey; }
    // The content of the bundle's settings.json, but with these servers' addresses.
    const std::string& settings() const { return m_settings; }

    // Carries out a test command. The orders are listed in world.cpp and in the features' files. Returns an error
    // message, or an empty string after success.
    std::string order(const std::string& text);

private:
    struct Order {
        std::string text;
        std::promise<std::string> answer;
    };

    void run();
    bool takeOrders(std::vector<Order>& orders); // false: it's time to stop
    void obey(std::vector<Order>& orders);
    void flood();

    World m_world;
    std::string m_settings;
    uint16_t m_contentPort = 0;
    ODSocket m_gameDoor, m_contentDoor;
    std::list<std::unique_ptr<Connection>> m_connections;
    std::chrono::steady_clock::time_point m_nextDrops; // when the next pushes of the test command "flood" are due

    std::mutex m_mutex; // guards m_orders and m_stopping
    std::vector<Order> m_orders;
    bool m_stopping = false;
    int m_wakeUp;
    std::thread m_thread;
};

}
