// Friends, and those who would like to be.

#include "Model/general.pb.h"
#include "network/protocol/FriendMessages.h"
#include "standin/cast.h"
#include "standin/client.h"

using namespace CProto;
using namespace standin;

namespace {

// Somebody of the cast as friends see him. Title and line-up grow with his level.
stFriendDataProto asFriend(World& world, uint64_t guid)
{
    auto& who = *person(guid);
    bool beginner = who.level < 20;
    stFriendDataProto record;
    record.guid = guid;
    record.openid = "open-" + std::to_string(guid);
    record.name = who.name;
    record.level = int16_t(who.level);
    record.viplevel = int16_t(who.vip);
    record.power = who.power;
    record.faceID = int16_t(who.avatar());
    record.title_id = int16_t(beginner ? -1 : who.level / 10);
    record.map_id = beginner ? 0 : 2;
    auto& generals = world.table<general::generallist>().generals();
    for (int place = 0; place < (beginner ? 3 : 5); ++place)
        record.generals.push_back({ int16_t(generals[(int(guid) + 3 * place) % generals.size()].id()), record.level });
    return record;
}

// The old hand has friends of every sort, with requests and presents waiting. A new player knows nobody.
struct Friends {
    explicit Friends(Player& player)
    {
        presents.ramiancount = 10;
        if (!player.isOldHand)
            return;
        list.online_states = { { 503, 0 }, { 507, -1 }, { 510, 2 }, { 511, -1 }, { 513, 5 }, { 514, 24 }, { 515, 0 },
            { 517, 27 }, { 519, 45 } };
        for (auto [guid, lastOnline] : list.online_states) {
            auto record = asFriend(player.world, guid);
            record.present = lastOnline == 0;
            list.friends.push_back(record);
            list.memberships.push_back({ guid, person(guid)->member });
        }
        for (uint64_t guid : { 518, 521, 522 })
            requests.players.push_back(asFriend(player.world, guid));
        presents.presents = { { 507, 0 }, { 511, 0 }, { 513, 0 }, { 515, 1 } };

        auto hoursAgo = [&](int hours) { return uint32_t(player.world.now() - 3600 * hours); };
        events.events = { { 519, hoursAgo(50), "<S>Has become your friend.</S>" },
            { 510, hoursAgo(26), "<S>Has lost a friendly fight to you.</S>" },
            { 503, hoursAgo(4), "<S>Has reached level 55.</S>" },
            { 511, hoursAgo(1), "<S>Has sent you a present.</S>" } };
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
};

// The request for a list that is kept as the message that tells it.
template <class State, class Message>
void answerWith(Rules& rules, Message State::*list)
{
    rules.answer(
        Message::GetCommandID(), [list](Client& client) { client.reply(client.player().state<State>().*list); });
}

}

void standin::addFriends(Rules& rules)
{
    rules.onEnter([](Client& client) { client.player().state<Friends>().tell(client); });
    answerWith(rules, &Friends::list);
    answerWith(rules, &Friends::requests);
    answerWith(rules, &Friends::presents);
    answerWith(rules, &Friends::events);
}
