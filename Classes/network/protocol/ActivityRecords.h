#pragma once
#include "SharedRecords.h"

// Records that the activity messages share.
namespace CProto {

// Goods that the player can get or buy. The fields are what an icon needs to show them.
struct ActivityGoods {
    int16_t kind = 0; // kind of the icon; 0 and below: no goods
    uint32_t id = 0;
    uint32_t count = 0;

    void fields(auto& c) { c(kind, id, count); }
};

// The state of a button that claims or buys the goods of its row.
enum class ButtonStatus : uint16_t { none, enabled, disabled };

struct stActivityData {
    uint16_t type = 0; // id of the activity in the game's design tables
    uint8_t redHint = 0; // not 0: the player has something to claim
    uint8_t openFlag = 0;
    uint8_t status = 0;
    uint8_t usedCount = 0;
    uint8_t totalCount = 0; // how often the player may take part; the server sometimes sends less than usedCount

    void fields(auto& c) { c(type, redHint, openFlag, status, usedCount, totalCount); }
};

struct stActivityCommand {
    uint16_t command = 0;
    Array<uint8_t, 64> data;
    Array<int32_t, 10> intParams;
    Array<uint64_t, 5> longParams;

    void fields(auto& c) { c(command, data, intParams, longParams); }
};

struct stActivityRetCommand {
    uint16_t command = 0;
    Array<int32_t, 10> intParams;
    Array<uint64_t, 5> longParams;
    Array<stQhtml, 10> texts;

    void fields(auto& c) { c(command, intParams, longParams, texts); }
};

// An offer of the prestige shop.
struct stExchangeInfo {
    uint8_t exchangeId = 0;
    uint8_t flag = 0;
    uint32_t rewardKind = 0; // 2 item or equipment, 3 and 9 general, 8 skill
    int32_t rewardId = 0;
    uint32_t rewardCount = 0;
    proto_string<> text;
    uint32_t prestigeCost = 0;
    uint8_t usedTimes = 0; // exchanges made in total, at most limitTimes
    uint8_t usedTimes2 = 0; // exchanges made today, at most limitTimes2
    uint8_t limitTimes2 = 0; // the daily limit; if there is none, limitTimes is shown instead
    uint8_t limitTimes = 0;

    void fields(auto& c)
    {
        c(exchangeId, flag, rewardKind, rewardId, rewardCount, text, prestigeCost);
        c(usedTimes, usedTimes2, limitTimes2, limitTimes);
    }
};

// Defined by the protocol, but not used in any message.
struct stActivityRemainingTimes {
    uint16_t type = 0;
    uint8_t remainingTimes = 0;

    void fields(auto& c) { c(type, remainingTimes); }
};

struct stSkillFragment {
    uint16_t fragmentId = 0; // id of the skill * 8 + number of the piece
    uint8_t count = 0;

    void fields(auto& c) { c(fragmentId, count); }
};

enum class eVictimType : uint16_t { none, npc, player };

// An opponent who may be robbed of a skill fragment.
struct stVictimProfile {
    eVictimType victimType = eVictimType::none;
    uint16_t npcId = 0;
    uint64_t guid = 0;
    uint8_t vipLevel = 0;
    uint16_t level = 0;
    List<char> name;
    List<int32_t> lineup; // ids of the opponent's generals, or of an NPC's fighters; 0 and below: an empty place
    uint16_t rate = 0; // how likely it is to win the fragment from an NPC: the higher, the likelier

    void fields(auto& c)
    {
        c(victimType);
        if (victimType == eVictimType::npc)
            c(npcId);
        if (victimType == eVictimType::player)
            c(guid, vipLevel);
        c(level, name, lineup, rate);
    }
};

struct stRewardItem : ActivityGoods { };

// One row in the panel of an activity: a task and its rewards.
struct stRewardDetail {
    proto_string<> text; // rich text
    ButtonStatus state = ButtonStatus::none;
    List<stRewardItem> items;

    void fields(auto& c) { c(text, state, items); }
};

// How many times the player can still make a limited-time exchange.
struct exchangelist {
    int16_t exchangeId = 0; // exchange_index in the activity table
    int16_t count = 0;

    void fields(auto& c) { c(exchangeId, count); }
};

struct ActivityMessage {
    proto_string<> title;
    proto_string<> time;
    proto_string<> content;
    proto_string<> tip;

    void fields(auto& c) { c(title, time, content, tip); }
};

struct RewardNotice : ActivityGoods { };

struct stStoreItem : ActivityGoods { };

// A player who won an offer of the time-limited store for free.
struct stFreeList {
    uint64_t guid = 0;
    proto_string<> name;
    int16_t avatarId = 0; // a general's id; -1: a woman's default picture; below -1: a man's default picture
    int16_t vipLevel = 0;
    proto_string<> freeText;

    void fields(auto& c) { c(guid, name, avatarId, vipLevel, freeText); }
};

// An offer of the time-limited store. A negative limit means that there is no limit.
struct stLimitStoreItemInfo {
    uint32_t id = 0;
    proto_string<> name;
    ButtonStatus state = ButtonStatus::none;
    int32_t count1 = 0;
    int32_t limit1 = 0;
    int32_t count2 = 0;
    int32_t limit2 = 0;
    int32_t price = 0;
    List<stStoreItem> items;
    List<stFreeList> freeList;

    void fields(auto& c) { c(id, name, state, count1, limit1, count2, limit2, price, items, freeList); }
};

struct YunYou_StageInfo {
    uint32_t stageId = 0;
    uint32_t stateBits = 0;
    int32_t stage1 = 0; // stage1 to stage3 are the ids of the stages for difficulty 1 to 3; 0 and below: no stage
    int32_t stage2 = 0;
    int32_t stage3 = 0;

    void fields(auto& c) { c(stageId, stateBits, stage1, stage2, stage3); }
};

}
