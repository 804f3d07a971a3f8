// How each command says no.

#include "network/protocol/all.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

// With most commands a result of 0 is success, and 1 a refusal.
int refusalOf(int command)
{
    static constexpr int kRefusedByZero[] = { 312, 316, 319, 606, 628, 725, 726, 727, 814, 816, 817, 818, 819, 822, 823,
        828, 834, 930, 933, 934, 935, 937, 938, 939, 940, 941, 942, 1151, 1226, 1228 };
    switch (command) {
    case 931: return 2; // the general won't come
    case 1208: return -1;
    default: return std::ranges::count(kRefusedByZero, command) ? 0 : 1;
    }
}

// False: this answer can't say no.
template <class Reply>
bool refuseWith(Client& client, std::string& why)
{
    if constexpr (
        requires(Reply reply) { reply.result = {}; } || requires(Reply reply) { reply.success; }
        || requires(Reply reply) { reply.done; }) {
        auto reply = std::make_unique<Reply>();
        if constexpr (requires { reply->result; })
            reply->result = decltype(reply->result)(refusalOf(Reply::GetCommandID()));
        if constexpr (requires { reply->message = why; })
            reply->message = std::exchange(why, "");
        client.reply(*reply);
        return true;
    }
    return false;
}

// The client takes this one's level whatever the result.
template <>
bool refuseWith<ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC>(Client&, std::string&)
{
    return false;
}

const std::map<int, bool (*)(Client&, std::string&)> kRefusals {
#define CLIENT(id, name)
#define SERVER(id, name) { id, refuseWith<name##SC> },
#include "network/protocol/commands.def"
};

}

void Client::refuse(std::string why)
{
    auto refusal = kRefusals.find(m_request.command);
    if (refusal == kRefusals.end() || !refusal->second(*this, why))
        acknowledge();
    if (why.empty())
        return;
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = why;
    push(tip);
}
