#include "standin/world.h"

#include "engine/base/log.h"
#include "standin/client.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <google/protobuf/message_lite.h>
#include <iomanip>
#include <set>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <zlib.h>

namespace standin {

namespace {

// Actions that tests can plan, such as "refuse LOGIN Not today", "cut b0.z" or "cut any". Each happens only once, at
// the next matching request or download.
const std::set<std::string> kActions {
    "refuse", // refuses the command; a text after it is the reason
    "cut", // closes the connection when the request arrives
    "swallow", // handles the request, but closes the connection before any reply or push is sent
    "ignore", // sends no reply
    "forget", // behaves as if the request had no handler
    "damage", // sends an incomplete reply
    "empty", // sends a file without content
    "miskey", // encrypts the reply with a wrong key
    "misframe", // changes the length in the frame's header: "misframe USERINFO_SYN 0"
    "repeat", "skip", "reorder", // change the sequence numbers of frames
    "win", "lose", // let the player who watches the next fight win or lose it
    "newcomer", // the next login gets a new player
    "stranger", // the account seems never to have played, so the title screen suggests a new partition
    "redirect", // sends the next login to the alternate server
    "outdated", // the next login requires newer resources than there are
};

const std::map<std::string, std::string> kTableFiles {
#define TABLE(package, message, file, how) { #package "." #message, file },
#include "ModelManager/tables.def"
#undef TABLE
};

void push(World& world, const std::string& rest)
{
    std::istringstream words(rest);
    std::string what;
    words >> what >> std::ws;
    auto found = world.rules.pushes.find(what);
    if (found == world.rules.pushes.end()) {
        std::string known;
        for (auto& [name, push] : world.rules.pushes)
            known += std::isdigit(name[0]) ? "" : ' ' + name;
        throw std::runtime_error("Unknown message to push: \"" + what + "\"; there are:" + known);
    }
    Rules::Values values;
    for (std::string name; std::getline(words, name, '='); words >> std::ws)
        if (!(words >> std::quoted(values[name])))
            throw std::runtime_error("usage: push MESSAGE NAME=VALUE...");
    for (auto* client : world.clients)
        if (client->session)
            found->second(*client, values);
}

// Runs the order now, and lets the server repeat it at the given interval. An invalid order fails in this first run.
void repeat(World& world, const std::string& rest)
{
    size_t end = 0;
    std::chrono::milliseconds pace(std::max(1, int(std::stod(rest, &end) * 1000)));
    world.obey(rest.substr(end));
    world.habit = { rest.substr(end), pace, std::chrono::steady_clock::now() + pace };
}

// Parses a time: "1767225600", or "23:59:58" for the current day.
int64_t momentOf(World& world, const std::string& text)
{
    if (text.find(':') == text.npos)
        return std::stoll(text);
    const time_t now = world.now();
    tm moment;
    localtime_r(&now, &moment);
    moment.tm_sec = 0;
    moment.tm_isdst = -1; // mktime determines it, since the clocks may change on this day
    std::sscanf(text.c_str(), "%d:%d:%d", &moment.tm_hour, &moment.tm_min, &moment.tm_sec);
    return mktime(&moment);
}

void addOwnOrders(Rules& rules)
{
    rules.order("cutafter", [](World& world, auto& bytes) { world.networkFaults.cutAfter = std::stoi(bytes); });
    rules.order("relent", [](World& world, auto&) { world.dropPlannedFaults(); });
    rules.order("stall", [](World& world, auto&) { world.networkFaults.stalled = true; });
    rules.order("trickle", [](World& world, auto&) { world.networkFaults.trickling = true; });
    rules.order("flood", [](World& world, auto&) { world.networkFaults.flooded = true; });
    rules.order("calm", [](World& world, auto&) { world.networkFaults = {}; });
    rules.order("", [](World&, auto&) {}); // does nothing; a test uses it to wait for all requests that have arrived
    rules.order("tell", [](World& world, auto& when) {
        static const std::map<std::string, PushTiming> kWays { { "afterwards", PushTiming::Afterwards },
            { "first", PushTiming::First }, { "all", PushTiming::AllFirst }, { "asked", PushTiming::WhenAsked },
            { "later", PushTiming::Later } };
        if (!kWays.contains(when))
            throw std::runtime_error("usage: tell afterwards|first|all|asked|later");
        world.pushTiming = kWays.at(when);
    });
    rules.order("retell", [](World& world, auto&) { // sends the whole state, as after a reconnect
        for (auto* client : world.clients)
            client->tellAgain();
    });
    rules.order("push", push);
    rules.order("every", repeat);
    rules.order("pass", [](World& world, auto& seconds) { world.pass(std::stoi(seconds)); });
    rules.order("clock", [](World& world, auto& time) { world.setClock(momentOf(world, time)); });
}

Rules allRules()
{
    Rules rules;
    addOwnOrders(rules);
#define RULES(add) add(rules);
#include "standin/features.def"
#undef RULES
    return rules;
}

}

int64_t localTime(int64_t time)
{
    const time_t moment = time;
    tm local;
    return time + localtime_r(&moment, &local)->tm_gmtoff;
}

int64_t dayAt(int64_t time)
{
    return localTime(time) / kDay;
}

void Rules::onNewDay(Greeting function)
{
    onPass([function](Client& client, int64_t since) {
        if (dayAt(client.world.now()) != dayAt(since))
            function(client);
    });
}

const Rules::Keeper& Rules::keeper(Kind kind) const
{
    if (!keepers.contains(kind))
        throw std::runtime_error(engine::format("No feature stores goods of kind %d", int(kind)));
    return keepers.at(kind);
}

World::World(std::string folder)
    : rules(allRules())
    , bundle(std::move(folder))
{
}

Session& World::newSession(Player& player)
{
    auto& session = sessions.emplace_front();
    session.id = uint32_t(sessions.size());
    session.player = &player;
    return session;
}

Player& World::addPlayer(const std::string& account, int partition, bool isAdvanced)
{
    auto& added = m_players.emplace_back(*this, account, 1001 + m_players.size(), isAdvanced);
    m_accounts[{ account, partition }] = &added;
    return added;
}

Player& World::player(const std::string& account, int partition)
{
    auto known = m_accounts.find({ account, partition });
    return known != m_accounts.end() ? *known->second : addPlayer(account, partition, partition == 1);
}

Player& World::newcomer(const std::string& account)
{
    return addPlayer(account, 1, false);
}

std::vector<Client*> World::playing() const
{
    std::vector<Client*> found;
    std::ranges::copy_if(clients, std::back_inserter(found), &Client::isPlaying);
    return found;
}

void World::setClock(int64_t time)
{
    m_clock = time;
    m_runs = false;
}

void World::run()
{
    if (!std::exchange(m_runs, true))
        m_clock -= time(nullptr);
}

// Notifies the features that time has passed: at once when a new day begins, otherwise every ten seconds.
void World::tellOfTime(Client& client)
{
    constexpr int64_t kBeat = 10;
    if (!client.isPlaying())
        return;
    auto& told = client.player().toldTime;
    const bool isPutBack = told > now();
    told = std::min(told, now());
    if (!isPutBack && now() - told < kBeat && dayAt(now()) == dayAt(told))
        return;
    const auto since = std::exchange(told, now());
    for (auto& passing : rules.passings)
        passing(client, since);
}

World::Message World::readTable(Message table) const
{
    auto path = bundle + "/proto_a_q/" + kTableFiles.at(table->GetTypeName());
    std::string data;
    char part[0x10000];
    if (auto* file = gzopen(path.c_str(), "rb")) {
        for (int count; (count = gzread(file, part, sizeof part)) > 0;)
            data.append(part, size_t(count));
        gzclose(file);
    }
    if (data.empty() || !table->ParseFromString(data))
        throw std::runtime_error("Can't read the table " + path);
    return table;
}

std::optional<std::string> World::due(const std::string& action, const std::string& what)
{
    for (auto plan = m_planned.begin(); plan != m_planned.end(); ++plan)
        if (plan->action == action && (plan->what == what || plan->what == "any")) {
            auto rest = plan->rest;
            m_planned.erase(plan);
            return rest;
        }
    return {};
}

int World::keepHabit()
{
    if (habit.order.empty())
        return -1;
    auto now = std::chrono::steady_clock::now();
    if (now >= habit.next) {
        habit.next = now + habit.pace;
        auto order = habit.order;
        if (auto problem = attempt([&] { obey(order); }); !problem.empty())
            engine::log("The order \"%s\" failed: %s", order, problem);
    }
    return int(std::chrono::ceil<std::chrono::milliseconds>(habit.next - now).count());
}

std::string World::attempt(const std::function<void()>& action)
{
    try {
        action();
        for (auto* client : clients) {
            tellOfTime(*client);
            if (pushTiming != PushTiming::Later)
                client->tellChanges();
        }
        return "";
    } catch (const std::exception& error) {
        return error.what();
    }
}

void World::obey(const std::string& order)
{
    std::istringstream words(order);
    std::string name, what, rest;
    words >> name >> std::ws;
    if (auto found = rules.orders.find(name); found != rules.orders.end()) {
        std::getline(words, rest);
        found->second(*this, rest);
    } else if (kActions.contains(name)) {
        words >> what >> std::ws;
        if (!what.empty() && std::ranges::none_of(what, [](unsigned char letter) { return std::islower(letter); }))
            what = std::to_string(commandOf(what)); // only commands are written in capital letters
        std::getline(words, rest);
        m_planned.push_back({ name, what, rest });
    } else {
        std::string known;
        for (auto& action : kActions)
            known += ' ' + action;
        for (auto& row : rules.orders)
            known += ' ' + row.first;
        throw std::runtime_error("Unknown order \"" + name + "\"; there are:" + known);
    }
}

}
