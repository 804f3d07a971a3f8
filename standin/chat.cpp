// The chat. The server pushes messages that arrive while the player is in the game. When the player enters the game,
// the server also pushes the private messages that arrived before. The chat screen requests all other messages.
//
// Test commands:
//
//     say Juniper world TEXT    Juniper writes in the world channel; "private" and "league" work, too
//     say system TEXT           sends a message without a sender
//     say league TEXT           a member of the player's league writes
//     babble 100                sends a hundred messages in the world channel

#include "network/protocol/ChatMessages.h"
#include "standin/client.h"
#include "standin/league.h"
#include "standin/player_profiles.h"
#include "standin/simulated_players.h"

#include <deque>
#include <sstream>

using namespace CProto;
using namespace standin;

namespace {

stChatUser chatUserOf(uint64_t guid)
{
    auto* who = person(guid);
    return who ? stChatUser { guid, who->name, int8_t(who->vip) } : stChatUser {};
}

stChatUser chatUserOf(Player& player)
{
    return { player.guid, std::string_view(player.values.name), int8_t(player.values.viplevel) };
}

struct Chat {
    explicit Chat(Player& player)
    {
        add(eChatSystem, {}, "The Swap Meet has set out its stalls.");
        add(eChatSystem, {},
            "<S>Timber are looking for new members! </S><S><C>0x32E147</C>Join them<A>5:72,7,Timber</A></S>");
        add(eChatWorld, chatUserOf(524), "Is the goose supposed to follow me?");
        add(eChatWorld, chatUserOf(505), "Yes. Don't run, it likes that.");
        add(eChatWorld, chatUserOf(502), "Timber has room for more. We pray daily and nap often.");
        add(eChatWorld, chatUserOf(521), "Third try, and I'm through the Dale!");
        if (!player.isAdvanced)
            return;
        add(eChatLeague, chatUserOf(510), "There's a monkey in the tree again.");
        add(eChatLeague, chatUserOf(513), "I've watered it. The tree, I mean.");
        add(eChatPrivate, chatUserOf(511), "Are you coming to the trial tonight?", chatUserOf(player));
    }

    void add(int channel, const stChatUser& sender, std::string_view words, const stChatUser& receiver = {})
    {
        constexpr size_t kRemembered = 200;
        said.push_back({ uint16_t(channel), ++lastNumber, words.substr(0, UINT8_MAX), sender, receiver });
        if (said.size() > kRemembered)
            said.pop_front();
    }

    // Returns the messages that the client hasn't got yet, of one channel or of all.
    List<stChatMsg> takeNews(std::optional<int> channel = {})
    {
        List<stChatMsg> news;
        for (auto& message : said)
            if (message.chattype == channel.value_or(message.chattype) && message.seq > told[message.chattype]) {
                told[message.chattype] = message.seq;
                news.push_back(message);
            }
        return news;
    }

    void bring(Client& client, int channel)
    {
        ZQCMD_CSC_CHATSC brought;
        for (auto& message : takeNews(channel)) {
            brought.message = message;
            client.push(brought);
        }
    }

    std::deque<stChatMsg> said;
    uint32_t lastNumber = 0;
    // The id of the last message sent in each channel, so that no message is sent twice after a reconnect.
    std::map<int, uint32_t> told;
};

void greetWithWhispers(Client& client)
{
    ZQCMD_CSC_CHAT_LISTSC list;
    list.messages = client.player().state<Chat>().takeNews(eChatPrivate);
    if (!list.messages.empty())
        client.push(list);
}

// The reply contains the new messages of all channels, so that the other channels' tabs can show how many there are.
void listChat(Client& client, const ZQCMD_CSC_CHAT_LISTCS& request)
{
    auto& chat = client.player().state<Chat>();
    for (auto& known : request.positions)
        if (known.seq > 0)
            chat.told[known.chattype] = known.seq; // the last message that the client has; later ones are sent again
        else if (known.chattype == eChatWorld) // the client has just logged in, and has only private messages so far
            chat.told = { { eChatPrivate, chat.told[eChatPrivate] } };
    ZQCMD_CSC_CHAT_LISTSC reply;
    reply.messages = chat.takeNews();
    client.reply(reply);
}

void hearPlayer(Client& client, const ZQCMD_CSC_CHATCS& request)
{
    constexpr const char* kAnswers[] = { "Ha! Good to hear from you.", "One moment, the kettle's on.",
        "Meet you at the gate?" };
    auto& message = request.message;
    auto& chat = client.player().state<Chat>();
    if (message.chattype == eChatLeague && !client.player().state<OwnLeague>().exists())
        return client.refuse("You aren't in a league.");
    const bool whispered = message.chattype == eChatPrivate;
    const auto me = chatUserOf(client.player()), partner = chatUserOf(whispered ? message.receiver.guid : 0);
    if (whispered && !partner.guid)
        return client.refuse("This player can't be found.");
    chat.add(message.chattype, me, message.content, partner);
    if (whispered)
        chat.add(eChatPrivate, partner, kAnswers[chat.lastNumber % std::size(kAnswers)], me);
    chat.bring(client, message.chattype);
}

void say(World& world, std::string order)
{
    const std::map<std::string, int> channels { { "world", eChatWorld }, { "private", eChatPrivate },
        { "system", eChatSystem }, { "league", eChatLeague } };
    auto isForChannel = [&] { return channels.contains(order.substr(0, order.find(' '))); };
    const auto speaker = isForChannel() ? 0 : takePerson(order).guid;
    std::string name, text;
    std::istringstream words(order);
    std::getline(words >> name >> std::ws, text);
    if (!channels.contains(name))
        throw std::runtime_error("usage: say [PERSON] world|private|system|league TEXT");
    const int channel = channels.at(name);
    for (auto* client : world.playing()) {
        auto& player = client->player();
        auto& chat = player.state<Chat>();
        auto& members = player.state<OwnLeague>().members;
        if (channel == eChatLeague && members.empty())
            continue;
        const auto who = channel == eChatLeague && !speaker ? members[chat.lastNumber % members.size()].guid : speaker;
        chat.add(
            channel, chatUserOf(who), spelledOut(text), channel == eChatPrivate ? chatUserOf(player) : stChatUser {});
        chat.bring(*client, channel);
    }
}

void babble(World& world, const std::string& lines)
{
    for (auto* client : world.playing())
        for (int left = std::stoi(lines); left > 0; --left) {
            auto& chat = client->player().state<Chat>();
            chat.add(eChatWorld, chatUserOf(simulatedPlayers()[chat.lastNumber % simulatedPlayers().size()].guid),
                "I have counted " + std::to_string(chat.lastNumber + 1) + " lanterns so far.");
            chat.bring(*client, eChatWorld);
        }
}

}

void standin::addChat(Rules& rules)
{
    rules.onEnter(greetWithWhispers);
    rules.answer(listChat);
    rules.answer(hearPlayer);
    rules.order("say", say);
    rules.order("babble", babble);
}
