#pragma once

#include "network/protocol/codec.h"

#include <functional>
#include <map>
#include <string>

namespace standin {

class Client;
class World;

// What the servers can do, row by row. A feature has a file of its own here, named in features.def:
//
//     void callPet(Client& client, const ZQCMD_CSC_PET_CALLCS& request)
//     {
//         ZQCMD_CSC_PET_CALLSC reply;
//         ...
//         client.reply(reply);
//     }
//
//     void standin::addPets(Rules& rules)
//     {
//         rules.answer(callPet);
//         rules.push(621, [](Client& client, const Values& values) { ... });      // "push 621 count=3"
//         rules.order("hatch", [](World& world, const std::string& rest) { ... }); // "hatch ..."
//     }
//
// A request without a row gets the answer that ends the client's wait.
struct Rules {
    using Values = std::map<std::string, std::string>;
    using Answer = std::function<void(Client&, const CProto::PackBody&)>;
    using Push = std::function<void(Client&, const Values&)>;
    using Order = std::function<void(World&, const std::string& rest)>; // throws std::runtime_error: can't be done

    std::map<int, Answer> answers;
    std::map<int, Push> pushes; // to each client whose player is known
    std::map<std::string, Order> orders;

    template <class Request>
    void answer(void (*function)(Client&, const Request&))
    {
        answers[Request::GetCommandID()] = [function](Client& client, const CProto::PackBody& body) {
            function(client, static_cast<const Request&>(body));
        };
    }
    void push(int command, Push function) { pushes[command] = std::move(function); }
    void order(const std::string& name, Order function) { orders[name] = std::move(function); }
};

#define RULES(add) void add(Rules& rules);
#include "standin/features.def"
#undef RULES

}
