#pragma once
#include "codec.h"

// Messages for inviting back friends who no longer play.
namespace CProto {

struct stLeftFriendData {
    proto_string<> openid;
    Text<32> name;
    int16_t faceID = 0; // a general's id; -1: a woman's default picture; below -1: a man's default picture
    uint8_t closed = 0; // not 0: this friend can't be invited any more
    uint8_t invited = 0;
    uint8_t progress = 0;
    int8_t progress_end = 0; // the progress that the friend has to reach; negative: no progress is shown
    uint32_t extra_value = 0;

    void fields(auto& c) { c(openid, name, faceID, closed, invited, progress, progress_end, extra_value); }
};

struct stFriendBonusData {
    uint16_t type = 0; // 1 and 2 general, 3 item, 4 equipment, 5 skill, 7 and 15 gift, 8 silver, 9 gold
    uint8_t gained = 0;
    uint32_t number = 0; // id of the bonus; requests carry only its low byte
    uint32_t award = 0; // id of the goods, or the amount of silver or gold

    void fields(auto& c) { c(type, gained, number, award); }
};

struct FriendBonuses {
    uint8_t selectable = 0; // how many bonuses the player may still choose
    List<stFriendBonusData> bonuses;

    void fields(auto& c) { c(selectable, bonuses); }
};

struct ZQCMD_CSC_INVITE_LEFT_FRIENDCS : Body<725, ZQCMD_CSC_INVITE_LEFT_FRIENDCS> {
    proto_string<> openid;

    void fields(auto& c) { c(openid); }
};

struct ZQCMD_CSC_INVITE_LEFT_FRIENDSC : Body<725, ZQCMD_CSC_INVITE_LEFT_FRIENDSC> {
    uint8_t result = 0; // 0: nothing changed
    uint8_t closed = 0;
    uint8_t invited = 0;
    uint8_t progress = 0;
    proto_string<> openid;
    uint32_t extra_value = 0;

    void fields(auto& c)
    {
        c(result, closed, invited, progress, openid);
        if (result == 1)
            c(extra_value);
    }
};

struct ZQCMD_CSC_GET_LEFT_FRIEND_LISTCS : Body<726, ZQCMD_CSC_GET_LEFT_FRIEND_LISTCS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC : Body<726, ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC> {
    uint8_t result = 0;
    Array<stLeftFriendData, 50> friends;
    FriendBonuses choice;

    void fields(auto& c)
    {
        c(result);
        if (result == 1)
            c(friends, choice);
    }
};

struct ZQCMD_CSC_GET_LEFT_FRIEND_BONUSCS : Body<727, ZQCMD_CSC_GET_LEFT_FRIEND_BONUSCS> {
    List<uint8_t> numbers; // the ids of the chosen bonuses, only the low byte of each

    void fields(auto& c) { c(numbers); }
};

struct ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC : Body<727, ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC> {
    uint8_t result = 0;
    FriendBonuses choice;

    void fields(auto& c)
    {
        c(result);
        if (result == 1)
            c(choice);
    }
};

struct ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCECS : Body<728, ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCECS> {
    void fields(auto&) { }
};

struct ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC : Body<728, ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC> {
    uint8_t open = 0; // 1: friends can be called back now
    uint32_t start_time = 0;
    uint32_t end_time = 0;
    uint8_t forbidden = 0; // 1: the player can't invite friends

    void fields(auto& c) { c(open, start_time, end_time, forbidden); }
};

}
