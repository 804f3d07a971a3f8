// Friends, those who would like to be, and those who have stopped playing.

#include "Model/general.pb.h"
#include "network/protocol/FriendMessages.h"
#include "network/protocol/RecallMessages.h"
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

// For a week the old hand may call friends back. One has come already, which has earned a bonus.
struct Recall {
    explicit Recall(Player& player)
    {
        constexpr uint32_t kDay = 86400;
        period.open = lapsed.result = player.isOldHand;
        period.start_time = uint32_t(player.world.now()) - 2 * kDay;
        period.end_time = period.start_time + 7 * kDay;
        lapsed.friends = { { "open-601", "Quill", -2, 1, 1, 1, 3 }, { "open-602", "Sorrel", -1, 0, 1, 2, 3 },
            { "open-603", "Basil", -2, 0, 0, 0, 3 }, { "open-604", "Clover", -1, 0, 0, 0, 3 } };
        constexpr uint16_t kItem = 3, kSilver = 8, kGold = 9;
        lapsed.choice = { 1,
            { { kSilver, 1, 1, 20'000 }, { kGold, 0, 2, 100 }, { kItem, 0, 3, 4430012 }, { kItem, 0, 4, 4445005 },
                { kItem, 0, 5, 4431003 } } };
    }

    void tell(Client& client) { client.push(period); }

    ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC period;
    ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC lapsed;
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
    rules.onEnter([](Client& client) {
        client.player().state<Friends>().tell(client);
        client.player().state<Recall>().tell(client);
    });
    answerWith(rules, &Friends::list);
    answerWith(rules, &Friends::requests);
    answerWith(rules, &Friends::presents);
    answerWith(rules, &Friends::events);
    answerWith(rules, &Recall::lapsed);
}
