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

// The client takes the values of these answers whatever their result, so a blank one would wipe what it knows: the
// victims of a robbery, the presents left to claim, a journey, a building's level, an offer's stock, the wait for the
// next inspiration, the place on the tower's floor.
bool isTakenAnyway(int command)
{
    static constexpr int kCommands[] = { 209, 706, 722, 815, 830, 842, 1103 };
    return std::ranges::count(kCommands, command);
}

// The message of these answers is shown only with a success: a summoned general's words, whose drop it was.
constexpr bool hasNoRoomForReason(int command)
{
    return command == 602 || command == 939;
}

// The upgrades of skills and a changed formation are answered under the next number.
int answerTo(int command)
{
    return command == 311 || command == 605 || command == 627 ? command + 1 : command;
}

// False: this answer can't say no.
template <class Reply>
bool refuseWith(Client& client, std::string& why)
{
    if constexpr (
        requires(Reply reply) { reply.result = {}; } || requires(Reply reply) { reply.success; }
        || requires(Reply reply) { reply.done; } || requires(Reply reply) { reply.isSucceed; }) {
        auto reply = std::make_unique<Reply>();
        if constexpr (requires { reply->result; })
            reply->result = decltype(reply->result)(refusalOf(Reply::GetCommandID()));
        if constexpr (requires { reply->message = why; } && !hasNoRoomForReason(Reply::GetCommandID()))
            reply->message = std::exchange(why, "");
        client.reply(*reply);
        return true;
    } else if constexpr (std::same_as<Reply, ZQCMD_CSC_HDX_DIVINATIONSC>) {
        Reply noSign;
        noSign.divinationRet = -1;
        client.reply(noSign);
        return true;
    }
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
    auto refusal = kRefusals.find(answerTo(m_request.command));
    m_refused = true;
    if (refusal == kRefusals.end() || isTakenAnyway(m_request.command) || !refusal->second(*this, why))
        acknowledge();
    if (why.empty())
        return;
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = why;
    push(tip);
}
