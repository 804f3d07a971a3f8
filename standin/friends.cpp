// Friends and friend requests. Simulated players accept all requests. Test commands:
//
//     befriend Alder       Alder sends a friend request
//     present Oakley       Oakley sends a present
//     news Oakley TEXT     adds an entry about Oakley to the list of events
//     call Oakley TEXT     shows Oakley by this name in the player's lists

#include "standin/friends.h"

#include "ModelManager/FeatureIds.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/TipMessages.h"
#include "standin/client.h"
#include "standin/fight.h"
#include "standin/fight_rewards.h"
#include "standin/player_profiles.h"
#include "standin/simulated_players.h"

#include <set>

using namespace CProto;
using namespace standin;

namespace {

constexpr int kOnline = -1, kClaimsADay = 10, kEnergyOfPresent = 2;

// Removes the player from the list. False: the list has no such entry.
bool dropFrom(auto& list, uint64_t guid)
{
    const int before = list.size();
    list.setsize(
        size_t(std::remove_if(list.begin(), list.end(), [=](auto& it) { return it.guid == guid; }) - list.begin()));
    return list.size() < before;
}

// An advanced account already has friends, some of them online, and also friend requests to answer and presents to
// claim. A new player starts without friends.
struct Friends {
    explicit Friends(Player& player)
    {
        presents.ramiancount = kClaimsADay;
        if (!player.isAdvanced)
            return;
        const stFriendDataOnlineProto known[] = { { 503, 0 }, { 507, kOnline }, { 510, 2 }, { 511, kOnline },
            { 513, 5 }, { 514, 24 }, { 515, 0 }, { 517, 27 }, { 519, 45 } };
        for (auto [guid, lastOnline] : known) {
            add(player.world, *person(guid), lastOnline);
            find(guid)->present = lastOnline == 0;
        }
        for (uint64_t guid : { 518, 521, 522 })
            requests.players.push_back(describePerson(player.world, *person(guid)));
        presents.presents = { { 507, 0 }, { 511, 0 }, { 513, 0 }, { 515, 1 } };
        givers = { 507, 511, 513 };

        auto hoursAgo = [&](int hours) { return player.world.now() - 3600 * hours; };
        note(519, hoursAgo(50), "<S>Has become your friend.</S>");
        note(510, hoursAgo(26), "<S>Has lost a friendly fight to you.</S>");
        note(503, hoursAgo(4), "<S>Has reached level 55.</S>");
        note(511, hoursAgo(1), "<S>Has sent you a present.</S>");
    }

    stFriendDataProto* find(uint64_t guid) { return firstWith(list.friends, &stFriendDataProto::guid, guid); }

    void add(World& world, const Person& who, int lastOnline)
    {
        list.friends.push_back(describePerson(world, who));
        list.online_states.push_back({ who.guid, lastOnline });
        list.memberships.push_back({ who.guid, who.member });
        dropFrom(requests.players, who.guid);
    }

    void note(uint64_t guid, int64_t time, std::string_view text)
    {
        stFriendEventDataProto event { guid, uint32_t(time), {} };
        for (char byte : text.substr(0, 255))
            event.event_des.push_back(byte);
        if (auto& told = events.events; !told.push_back(event))
            *std::shift_left(told.begin(), told.end(), 1) = event;
    }

    void tell(Client& client)
    {
        client.push(list);
        client.push(requests);
        client.push(presents);
    }

    ZQCMD_CSC_FRIENDINFO_LISTSC list;
    ZQCMD_CSC_FRIEND_NEWSC requests;
    ZQCMD_CSC_FRIEND_PRESENTLISTSC presents;
    ZQCMD_CSC_FRIENDEVENT_LISTSC events;
    std::set<uint64_t> givers; // the players who have sent a present today; each sends only one a day
    std::set<uint64_t> ignored; // the players whose requests were ignored; they don't ask again
};

void sayInTip(Client& client, const std::string& text)
{
    ZQCMD_SC_SYSTEM_TIPSC tip;
    tip.text = text;
    client.push(tip);
}

void spar(Client& client, const Person& who)
{
    auto& world = client.world;
    auto battle = fight(world, sideOf(client.player()), sideOf(world, who),
        { .type = eBattleType::friendDuel, .seed = uint32_t(who.guid) });
    client.player().state<Friends>().note(who.guid, world.now(),
        battle.won() ? "<S>Has lost a friendly fight to you.</S>" : "<S>Has beaten you in a friendly fight.</S>");
    payOut(client.player(), {}, battle.result);
    battle.tell(client);
}

void operate(Client& client, const ZQCMD_CSC_FRIEND_OPCS& request)
{
    using enum eFriendOperation;
    const auto operation = request.opType;
    auto* who = person(request.guid);
    auto& friends = client.player().state<Friends>();
    auto* known = friends.find(request.guid);
    if (!who)
        return client.refuse("This player can't be found.");
    const std::string name = who->name;

    if (operation == ask || operation == accept) {
        if (!requireFeature(client, kFriendsFeature))
            return;
        if (known)
            return client.refuse(name + " is your friend already.");
        client.player().edit<Friends>().add(client.world, *who, kOnline);
        friends.note(who->guid, client.world.now(), "<S>Has become your friend.</S>");
        sayInTip(client, name + " is now your friend.");
    } else if (operation == ignore) {
        dropFrom(friends.requests.players, who->guid);
        friends.ignored.insert(who->guid);
    } else if (!known) {
        return client.refuse(name + " isn't your friend.");
    } else if (operation == eFriendOperation::remove) {
        dropFrom(friends.list.friends, who->guid);
        dropFrom(friends.list.online_states, who->guid);
        dropFrom(friends.list.memberships, who->guid);
    } else if (operation == givePresent && std::exchange(known->present, 1)) {
        return client.refuse("One gift a day is enough.");
    }
    ZQCMD_CSC_FRIEND_OPSC reply;
    reply.type = operation;
    reply.guid = who->guid;
    reply.isSucceed = 1;
    client.reply(reply);
    if (operation == challenge)
        spar(client, *who);
}

// Claims presents, and sends one to each of the givers in return.
void claimPresents(Client& client, const ZQCMD_CSC_FRIEND_GET_PRESENTCS& request)
{
    auto& friends = client.player().state<Friends>();
    auto& left = friends.presents.ramiancount;
    int claimed = 0;
    for (const auto waiting = friends.presents.presents; auto& present : waiting) {
        if (left == 0 || !(request.all || present.guid == request.guid))
            continue;
        dropFrom(friends.presents.presents, present.guid);
        if (auto* giver = friends.find(present.guid))
            giver->present = 1;
        --left;
        ++claimed;
    }
    if (claimed == 0)
        return client.refuse(left ? "No gift is waiting." : "That's all the gifts that you can claim today.");
    ZQCMD_CSC_FRIEND_GET_PRESENTSC reply;
    reply.guid = request.guid;
    reply.isSucceed = 1;
    reply.ramiancount = left;
    client.reply(reply);
    client.award({ { Kind::Energy, kEnergyOfPresent * claimed } });
}

// Returns a test command whose text begins with the name of a simulated player. The command runs `action` for each
// player who is in the game.
Rules::Order byPerson(void (*action)(Client&, Friends&, const Person&, const std::string& text))
{
    return [action](World& world, std::string rest) {
        auto& who = takePerson(rest);
        for (auto* client : world.playing())
            action(*client, client->player().edit<Friends>(), who, spelledOut(rest));
    };
}

void befriend(Client& client, Friends& friends, const Person& who, const std::string&)
{
    dropFrom(friends.requests.players, who.guid);
    if (!friends.find(who.guid) && !friends.ignored.contains(who.guid))
        friends.requests.players.push_back(describePerson(client.world, who));
}

void sendPresent(Client& client, Friends& friends, const Person& who, const std::string&)
{
    if (!friends.find(who.guid) || !friends.givers.insert(who.guid).second)
        return;
    const bool waits = dropFrom(friends.presents.presents, who.guid);
    friends.presents.presents.push_back({ who.guid, 0 });
    if (!waits)
        friends.note(who.guid, client.world.now(), "<S>Has sent you a present.</S>");
}

void makeNews(Client& client, Friends& friends, const Person& who, const std::string& text)
{
    friends.note(who.guid, client.world.now(), text);
}

void callBy(Client&, Friends& friends, const Person& who, const std::string& name)
{
    for (auto* record :
        { friends.find(who.guid), firstWith(friends.requests.players, &stFriendDataProto::guid, who.guid) })
        if (record)
            record->name = name;
}

// Registers a request that is answered with one of the player's lists. The list is stored as a complete reply.
template <class State, class Message>
void answerWith(Rules& rules, Message State::*list)
{
    rules.answer(
        Message::GetCommandID(), [list](Client& client) { client.reply(client.player().state<State>().*list); });
}

}

bool standin::isFriend(Player& player, uint64_t guid)
{
    return std::ranges::count(player.state<Friends>().list.friends, guid, &stFriendDataProto::guid) > 0;
}

void standin::addFriends(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Friends>().tell(client); });
    answerWith(rules, &Friends::list);
    answerWith(rules, &Friends::requests);
    answerWith(rules, &Friends::presents);
    answerWith(rules, &Friends::events);
    rules.onNewDay([](Client& client) {
        auto& friends = client.player().edit<Friends>();
        friends.presents.ramiancount = kClaimsADay;
        friends.givers.clear();
        for (auto& present : friends.presents.presents)
            present.earlier = 1;
        for (auto& known : friends.list.friends)
            if (std::exchange(known.present, 0)) // this friend got a present yesterday, and now sends one
                sendPresent(client, friends, *person(known.guid), "");
    });
    rules.answer(operate);
    rules.answer(claimPresents);
    rules.order("befriend", byPerson(befriend));
    rules.order("present", byPerson(sendPresent));
    rules.order("news", byPerson(makeNews));
    rules.order("call", byPerson(callBy));
}
