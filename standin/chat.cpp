// What has been said in the chat. Private messages are brought to the player; the rest the chat screen asks for.

#include "network/protocol/ChatMessages.h"
#include "standin/cast.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

struct Chat {
    explicit Chat(Player& player)
    {
        add(eChatSystem, 0, "The Festival of Lights begins at dusk.");
        add(eChatWorld, 524, "Is the goose supposed to follow me?");
        add(eChatWorld, 505, "Yes. Don't run, it likes that.");
        add(eChatWorld, 502, "Timber has room for two more. We pray daily and nap often.");
        add(eChatWorld, 521, "Third try, and I'm through the Dale!");
        if (!player.isOldHand)
            return;
        add(eChatLeague, 510, "There's a monkey in the tree again.");
        add(eChatLeague, 513, "I've watered it. The tree, I mean.");
        add(eChatPrivate, 511, "Are you coming to the trial tonight?");
        said.back().receiver = { player.guid, std::string_view(player.values.name), int8_t(player.values.viplevel) };
    }

    void add(eChatTypeEnum channel, uint64_t sender, const char* words)
    {
        said.push_back({ channel, uint32_t(said.size() + 1), words });
        if (auto* who = person(sender))
            said.back().sender = { sender, who->name, int8_t(who->vip) };
    }

    // Adds what is newer than the last message that the client knows.
    void listNews(stChatSeq known, ZQCMD_CSC_CHAT_LISTSC& list) const
    {
        for (auto& message : said)
            if (message.chattype == known.chattype && message.seq > known.seq)
                list.messages.push_back(message);
    }

    void tell(Client& client)
    {
        ZQCMD_CSC_CHAT_LISTSC list;
        listNews({ eChatPrivate, std::exchange(brought, uint32_t(said.size())) }, list);
        if (!list.messages.empty())
            client.push(list);
    }

    std::vector<stChatMsg> said; // numbered from 1
    uint32_t brought = 0; // up to this number; a player who connects again doesn't hear them twice
};

void listChat(Client& client, const ZQCMD_CSC_CHAT_LISTCS& request)
{
    ZQCMD_CSC_CHAT_LISTSC reply;
    for (auto& known : request.positions)
        client.player().state<Chat>().listNews(known, reply);
    client.reply(reply);
}

}

void standin::addChat(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Chat>().tell(client); });
    rules.answer(listChat);
}
