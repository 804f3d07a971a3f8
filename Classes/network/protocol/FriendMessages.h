#pragma once
#include "codec.h"

// Messages about friends, their notices and their presents.
namespace CProto {

enum class eFriendOperation : uint16_t {
    accept = 0,
    ask = 1,
    remove = 2,
    givePresent = 3,
    chat = 6, // sent when the player opens the chat with the friend
    writeMail = 7,
    ignore = 8,
    challenge = 9,
};

struct stFriendGeneral {
    int16_t generalID = 0;
    int16_t generalLevel = 0;

    void fields(auto& c) { c(generalID, generalLevel); }
};

// A player as their friends see them.
struct stFriendDataProto {
    uint64_t guid = 0;
    proto_string<> openid; // the player's id on the platform
    uint16_t extra_value = 0;
    Text<32> name;
    int16_t level = 0;
    int16_t viplevel = 0;
    int32_t power = 0;
    uint8_t present = 0; // 1: this friend has already been given a present
    int16_t faceID = 0; // a general's id; -1: a woman's default picture; below -1: a man's default picture
    int16_t title_id = 0; // id of the title that the player wears; negative: none
    int16_t map_id = 0; // the battle map of the friend's formation
    Array<stFriendGeneral, 5> generals;
    uint8_t extra_flag = 0;
    uint8_t online = 0;

    void fields(auto& c)
    {
        c(guid, openid, extra_value, name, level, viplevel, power, present, faceID, title_id, map_id, generals,
            extra_flag, online);
    }
};

struct stFriendDataOnlineProto {
    uint64_t guid = 0;
    // -1: online now; 0: a moment ago; 1 to 24: 1 to 24 hours ago; 25 to 54: 1 to 30 days ago.
    int32_t last_online = 0;

    void fields(auto& c) { c(guid, last_online); }
};

// Whether a friend belongs to the publisher's club.
struct stFriendDataOZVipProto {
    uint64_t guid = 0;
    uint8_t membership = 0; // 1: ordinary member, 2: super member
    std::array<uint8_t, 4> flags {};

    void fields(auto& c) { c(guid, membership, flags); }
};

struct stFriendEventDataProto {
    uint64_t guid = 0;
    uint32_t time = 0;
    List<char> event_des; // rich text

    void fields(auto& c) { c(guid, time, event_des); }
};

struct stFriendPresent {
    uint64_t guid = 0;
    uint8_t earlier = 0; // 0: the present came today; other values: on an earlier day

    void fields(auto& c) { c(guid, earlier); }
};

struct FriendQuery {
    uint8_t reserved = 0;

    void fields(auto& c) { c(reserved); }
};

struct ZQCMD_CSC_FRIENDINFO_LISTCS : Body<700, ZQCMD_CSC_FRIENDINFO_LISTCS>, FriendQuery { };

struct ZQCMD_CSC_FRIENDINFO_LISTSC : Body<700, ZQCMD_CSC_FRIENDINFO_LISTSC> {
    Array<stFriendDataProto, 50> friends;
    Array<stFriendDataOnlineProto, 50> online_states;
    Array<stFriendDataOZVipProto, 50> memberships;

    void fields(auto& c) { c(friends, online_states, memberships); }
};

struct ZQCMD_CSC_FRIENDNOTICESC : Body<701, ZQCMD_CSC_FRIENDNOTICESC> {
    std::array<uint8_t, 4> values {};

    void fields(auto& c) { c(values); }
};

struct ZQCMD_CSC_FRIENDEVENT_LISTCS : Body<702, ZQCMD_CSC_FRIENDEVENT_LISTCS>, FriendQuery { };

struct ZQCMD_CSC_FRIENDEVENT_LISTSC : Body<702, ZQCMD_CSC_FRIENDEVENT_LISTSC> {
    Array<stFriendEventDataProto, 30, uint16_t> events; // oldest first

    void fields(auto& c) { c(events); }
};

struct ZQCMD_CSC_FRIEND_NEWCS : Body<703, ZQCMD_CSC_FRIEND_NEWCS>, FriendQuery { };

// Players who ask to become friends.
struct ZQCMD_CSC_FRIEND_NEWSC : Body<703, ZQCMD_CSC_FRIEND_NEWSC> {
    Array<stFriendDataProto, 20, uint16_t> players;

    void fields(auto& c) { c(players); }
};

struct ZQCMD_CSC_FRIEND_PRESENTLISTCS : Body<704, ZQCMD_CSC_FRIEND_PRESENTLISTCS>, FriendQuery { };

struct ZQCMD_CSC_FRIEND_PRESENTLISTSC : Body<704, ZQCMD_CSC_FRIEND_PRESENTLISTSC> {
    Array<stFriendPresent, 100, uint16_t> presents;
    uint8_t ramiancount = 0; // number of presents that the player may still claim

    void fields(auto& c) { c(presents, ramiancount); }
};

struct ZQCMD_CSC_FRIEND_OPCS : Body<705, ZQCMD_CSC_FRIEND_OPCS> {
    eFriendOperation opType = eFriendOperation::accept;
    uint64_t guid = 0;

    void fields(auto& c) { c(opType, guid); }
};

struct ZQCMD_CSC_FRIEND_OPSC : Body<705, ZQCMD_CSC_FRIEND_OPSC> {
    eFriendOperation type = eFriendOperation::accept;
    uint64_t guid = 0;
    uint8_t isSucceed = 0; // always 1

    void fields(auto& c) { c(type, guid, isSucceed); }
};

struct ZQCMD_CSC_FRIEND_GET_PRESENTCS : Body<706, ZQCMD_CSC_FRIEND_GET_PRESENTCS> {
    uint16_t all = 0; // 0: claims only the present from friend `guid`
    uint64_t guid = 0;

    void fields(auto& c) { c(all, guid); }
};

struct ZQCMD_CSC_FRIEND_GET_PRESENTSC : Body<706, ZQCMD_CSC_FRIEND_GET_PRESENTSC> {
    uint64_t guid = 0;
    uint8_t isSucceed = 0;
    uint8_t ramiancount = 0;

    void fields(auto& c) { c(guid, isSucceed, ramiancount); }
};

}
