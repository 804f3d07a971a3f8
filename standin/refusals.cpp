// The reply with which each command is refused.

#include "network/protocol/all.h"
#include "standin/client.h"
#include "standin/requests.h"

using namespace CProto;
using namespace standin;

namespace {

// Returns the command id of the reply. It's usually the request's own, but skill upgrades and formation changes are
// answered with the next id.
constexpr int answerTo(int command)
{
    return command == ZQCMD_CS_ASK_SKILL_LEVELUP || command == ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGE
            || command == ZQCMD_CS_ASK_PET_SKILL_LEVELUP
        ? command + 1
        : command;
}

// Returns the result code with which the reply to the command reports a refusal. Most commands use 1 for a refusal and
// 0 for success, but some use 0 for a refusal.
int refusalOf(int command)
{
    static constexpr int kRefusedByZero[] = { answerTo(ZQCMD_CS_ASK_SKILL_LEVELUP), ZQCMD_CSC_BASICUSER_INFO,
        ZQCMD_CSC_BASICARRAY_INFO, answerTo(ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGE),
        answerTo(ZQCMD_CS_ASK_PET_SKILL_LEVELUP), ZQCMD_CSC_INVITE_LEFT_FRIEND, ZQCMD_CSC_GET_LEFT_FRIEND_LIST,
        ZQCMD_CSC_GET_LEFT_FRIEND_BONUS, ZQCMD_CSC_LEAGUE_CREATE, ZQCMD_CSC_LEAGUE_DISMISS, ZQCMD_CSC_LEAGUE_APPLY,
        ZQCMD_CSC_LEAGUE_QUIT, ZQCMD_CSC_LEAGUE_NOTICE_CHANGE, ZQCMD_CSC_LEAGUE_APPLICANTS_OPT,
        ZQCMD_CSC_LEAGUE_MEMBER_OPT, ZQCMD_CSC_LEAGUE_CHAT, ZQCMD_CSC_LEAGUE_HANHUA, ZQCMD_CSC_CHAT_STORY,
        ZQCMD_CSC_GENERAL_PRESENT, ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARD, ZQCMD_CSC_PRESENT_SHOP, ZQCMD_CSC_GET_DROP,
        ZQCMD_CSC_DATE_ENTER, ZQCMD_CSC_GET_FRIEND_DROP, ZQCMD_CSC_CHAT_STORY_CHECK, ZQCMD_CSC_GENERAL_GAME_BEGIN,
        ZQCMD_CSC_GENERAL_GAME_END, ZQCMD_GET_REWARD, ZQCMD_EXCHANGE, ZQCMD_CSC_GOD_GENERAL_REWARD };
    switch (command) {
    case ZQCMD_CSC_ASK_DATE: return 2; // the general declines the invitation
    case ZQCMD_CSC_HDX_DIVINATION_USE: return -1;
    default: return std::ranges::count(kRefusedByZero, command) ? 0 : 1;
    }
}

// Whether the client uses the reply's values even if the request was refused. An empty reply would then erase what the
// client knows, such as the victims of a robbery, the presents left to claim or a building's level.
bool isTakenAnyway(int command)
{
    static constexpr int kCommands[] = { ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LIST, ZQCMD_CSC_FRIEND_GET_PRESENT,
        ZQCMD_CSC_GENERALTRAVEL_BEGIN, ZQCMD_CSC_LEAGUE_BUILDINGLEVELUP, ZQCMD_CSC_LEAGUE_STORE_EXCHANGE,
        ZQCMD_CSC_LEAGUE_TRIAL_ISPIRE, ZQCMD_PROCESS_EVENT };
    return std::ranges::count(kCommands, command);
}

// Whether the reason for a refusal must be sent separately. The replies to these commands have a text, but the client
// shows it only after a success.
constexpr bool hasNoRoomForReason(int command)
{
    return command == ZQCMD_CSC_SUMMON_GENERAL || command == ZQCMD_CSC_GET_FRIEND_DROP;
}

// Refuses the request with this type of reply. False: the reply can't express a refusal.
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
