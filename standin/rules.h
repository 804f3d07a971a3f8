#pragma once

#include "network/protocol/codec.h"
#include "standin/goods.h"
#include "standin/names.h"

#include <functional>
#include <map>
#include <string>

namespace standin {

class Client;
class Player;
class World;

// How the servers react to requests, events and test commands. An order is a line of text with which a test changes the
// game. Each feature registers its handlers in a file of its own, which features.def lists:
//
//     void callPet(Client& client, const ZQCMD_CSC_PET_CALLCS& request)
//     {
//         if (!client.player().pay({ { Kind::PetSoul, 30, request.soul } }))
//             return client.refuse("More souls are needed.");
//         client.player().give({ { Kind::Pet, 1, pet } });
//         ZQCMD_CSC_PET_CALLSC reply;
//         client.reply(reply);
//     }
//
//     void standin::addPets(Rules& rules)
//     {
//         rules.keep(Kind::Pet, countPets, changePets);
//         rules.onEnter([](Client& client) { client.player().state<Pets>().tell(client); });
//         rules.answer(callPet);
//         rules.push<ZQCMD_SC_PETLIST_SYNSC>("pets", pushPets);                    // "push pets count=3"
//         rules.order("hatch", [](World& world, const std::string& rest) { ... }); // "hatch ..."
//     }
//
// If a request has no handler, or if its handler throws, the client gets an empty reply, and a flaw is reported, which
// makes tests fail. The handler of an order throws std::runtime_error if the order can't be carried out.
struct Rules {
    using Values = std::map<std::string, std::string>;
    using Answer = std::function<void(Client&, const CProto::PackBody*)>;
    using Push = std::function<void(Client&, const Values&)>;
    using Order = std::function<void(World&, const std::string& rest)>;
    using Greeting = std::function<void(Client&)>;
    using Page = std::function<std::string(World&, const Values& query)>;
    using Passing = std::function<void(Client&, int64_t since)>;
    using Granted = std::function<void(Client&, int command)>;
    struct Keeper {
        std::function<int64_t(Player&, int id)> count;
        std::function<void(Player&, int id, int by)> change; // never takes more than the player has
    };

    template <class Request>
    void answer(void (*function)(Client&, const Request&))
    {
        answers[Request::GetCommandID()] = [function](Client& client, const CProto::PackBody* body) {
            function(client, *static_cast<const Request*>(body));
        };
    }
    void answer(int command, std::function<void(Client&)> function) // for requests whose content doesn't matter
    {
        answers[commandOf(std::to_string(command))] = [function](Client& client, const CProto::PackBody*) {
            function(client);
        };
    }
    // Registers a message that tests can send with the order "push", followed by `what` or by the message's command id.
    // The function runs for each client that has logged in.
    template <class Message>
    void push(const std::string& what, Push function)
    {
        pushes[what] = pushes[std::to_string(Message::GetCommandID())] = std::move(function);
    }
    void order(const std::string& name, Order function) { orders[name] = std::move(function); }
    // These handlers run when a player enters the game, in the order of features.def. After a reconnect, those of
    // onLogin are skipped.
    void onEnter(Greeting function) { greetings.emplace_back(std::move(function), false); }
    void onLogin(Greeting function) { greetings.emplace_back(std::move(function), true); }
    // The handler is called regularly, with the time of its last call.
    void onPass(Passing function) { passings.push_back(std::move(function)); }
    void onNewDay(Greeting function); // called once, even if several days have passed
    // Called after each request that wasn't refused.
    void onGranted(Granted function) { grantings.push_back(std::move(function)); }
    void onLevelUp(std::function<void(Player&)> function) { levelUps.push_back(std::move(function)); }
    // Registers a page of the HTTP server.
    void serve(const std::string& path, Page function) { pages[path] = std::move(function); }
    void keep(Kind kind, decltype(Keeper::count) count, decltype(Keeper::change) change)
    {
        keepers[kind] = { std::move(count), std::move(change) };
    }
    const Keeper& keeper(Kind kind) const; // throws if no feature has registered the kind

    std::map<int, Answer> answers;
    std::map<std::string, Push> pushes;
    std::map<std::string, Order> orders;
    std::vector<std::pair<Greeting, bool>> greetings; // true: the handler is skipped after a reconnect
    std::vector<Passing> passings;
    std::vector<Granted> grantings;
    std::vector<std::function<void(Player&)>> levelUps;
    std::map<std::string, Page> pages;
    std::map<Kind, Keeper> keepers;
};

#define RULES(add) void add(Rules& rules);
#include "standin/features.def"
#undef RULES

}
