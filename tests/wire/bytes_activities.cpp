/*
 * Pins the wire layout of activity, fragment and panel messages. Each row pairs the hex bytes of
 * one message with a lambda that fills the matching record, member by member or through inOrder,
 * whose rows expect 1, 2, 3 in argument order, with text as the digit itself (01 32 is "2").
 * Numbers are big-endian, and a negative one shows its two's complement in the member's own width.
 * Rows share no state, so their order is free, but a change to a member's width or place must
 * change the hex as well.
 */
#include "bytes.h"
#include "network/protocol/ActivityMessages.h"
#include "network/protocol/DailyMissionMessages.h"
#include "network/protocol/DivinationMessages.h"
#include "network/protocol/EnergyStageMessages.h"
#include "network/protocol/ExchangeMessages.h"
#include "network/protocol/FragmentMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/NoticeMessages.h"
#include "network/protocol/PrestigeMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

namespace {

// Sets nine members and leaves the mask to the caller, so the bytes show which values a mask lets
// through. The values all differ, so no member can pass for another.
void divined(ZQCMD_CSC_HDX_SYNCSC& sync)
{
    sync.timesPerdayUsed = 1;
    sync.timesPerdayVip = 2;
    sync.timesPerday = 3;
    sync.divinationRet = -1;
    sync.fightFriendGuid = 4;
    sync.friendKeepCount = -2;
    sync.rwdGold = 5;
    sync.rwdTitleID = 6;
    sync.titleFriendGuid = 7;
}

}

TEST(Bytes, Activities)
{
    row<ZQCMD_SC_ACTIVITYS_SYNSC>("0001 0025 01 02 03 04 05", [](auto& sync) {
        sync.activities = { { 37, 1, 2, 3, 4, 5 } };
    });
    // Lists that look alike differ in width: -1 in ret takes four bytes, while 6 and 7 in commands
    // take one each (0607). The text in ret has a two-byte length, 0002 6869 for "hi", unlike the
    // one-byte lengths in the rows below. An empty list still sends its count, 00.
    row<ZQCMD_CSC_ACTIVITY_COMMANDSC>("01 0002"
                                      "0003 01 ffffffff 01 0000000000000004 01 0002 6869"
                                      "01 0005 02 0607 00 01 0000000000000008",
        [](auto& reply) {
            reply.result = 1;
            reply.activityId = 2;
            reply.ret = { 3, { -1 }, { 4 }, { "hi" } };
            reply.commands = { { 5, { 6, 7 }, {}, { 8 } } };
        });
    // The leading 00 is a member left at its default; the 01 after it counts the entries. The
    // value -4 is sent as fffffffc, and the last four numbers, 7 to 10, take one byte each.
    row<ZQCMD_CSC_PRESTIGE_EXCHANGESC>(
        "00 01 01 02 00000003 fffffffc 00000005 01 61 00000006 07 08 09 0a", [](auto& reply) {
            reply.entries = { { 1, 2, 3, -4, 5, "a", 6, 7, 8, 9, 10 } };
        });
    row<ActivityMessage>("01 31 01 32 01 33 01 34",
        [](auto& message) { inOrder(message.title, message.time, message.content, message.tip); });
    row<ZQCMD_SC_REWARD_NOTICESC>("01 61 00 01 ffff 00000001 00000002", [](auto& notice) {
        notice.noticeTitle = "a";
        notice.notices = { { -1, 1, 2 } };
    });
}

TEST(Bytes, Fragments)
{
    // All three victims carry the same 7, 9, 3 and 8, so the type alone decides what is sent. An
    // npc sends 0007 and skips 9 and 3, a player sends the eight-byte 9 and then 03, and none
    // sends neither. The 8, the name, the list and the last number follow in each case. The
    // fragment id is 20 * 8 + 3 = 163, or 00a3.
    row<ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC>("0000 00a3 03"
                                                  "0001 0007 0008 01 61 01 ffffffff 0002"
                                                  "0002 0000000000000009 03 0008 01 62 00 0000"
                                                  "0000 0008 00 00 0000",
        [](auto& reply) {
            reply.fragmentId = 20 * 8 + 3;
            reply.victims = { { eVictimType::npc, 7, 9, 3, 8, "a", { -1 }, 2 },
                { eVictimType::player, 7, 9, 3, 8, "b", {}, 0 }, { eVictimType::none, 7, 9, 3, 8, "", {}, 0 } };
        });
    // Both ids are set, but the victim type picks one: npc sends the two-byte 7 and leaves the
    // guid out. The next row has the same ids with player and sends the eight-byte 9 instead.
    row<ZQCMD_CSC_FRAGMENT_ROBBERYCS>("00a3 0001 0007", [](auto& request) {
        request.fragmentId = 0xA3;
        request.victimType = eVictimType::npc;
        request.npcId = 7;
        request.guid = 9;
    });
    row<ZQCMD_CSC_FRAGMENT_ROBBERY_BATCS>("00a3 0002 0000000000000009", [](auto& request) {
        request.fragmentId = 0xA3;
        request.victimType = eVictimType::player;
        request.npcId = 7;
        request.guid = 9;
    });
    // The two lists have counts of different widths: 0002 for the fragments, 01 for the skills.
    // Both fragment ids belong with skill 20 by the sum used above, as 0xA4 is 20 * 8 + 4.
    row<ZQCMD_CSC_FRAGMENT_LISTSC>("0000 fffffffb 0002 00a3 01 00a4 02 01 0014", [](auto& reply) {
        reply.truceSeconds = -5;
        reply.fragments = { { 0xA3, 1 }, { 0xA4, 2 } };
        reply.shownSkills = { 20 };
    });
    row<ZQCMD_CSC_FRAGMENT_COMPOSESC>("0001 0002 02 0304", [](auto& body) {
        inOrder(body.result, body.skillId);
        body.pieceCounts = { 3, 4 };
    });
    row<ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC>(
        "0001 00000002", [](auto& body) { inOrder(body.result, body.truceSeconds); });
    row<ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC>(
        "0001 02 03", [](auto& body) { inOrder(body.result, body.fragmentWon, body.fightsDone); });
}

TEST(Bytes, ActivityPanels)
{
    row<ZQCMD_CSC_DIMAI_OPENSC>("03 05 02 0100 00000007", [](auto& reply) {
        reply.usedCount = 3;
        reply.totalCount = 5;
        reply.difficulties = { 1, 0 };
        reply.energy = 7;
    });

    // With an empty mask only its count, the second 00, is sent, and none of the nine values.
    row<ZQCMD_CSC_HDX_SYNCSC>("00 00", divined);
    // Mask value 1 brings in the three daily counters, 01 02 03, and nothing else.
    row<ZQCMD_CSC_HDX_SYNCSC>("00 01 01 01 02 03", [](auto& sync) {
        divined(sync);
        sync.mask = { 1 };
    });
    // Value 2 in the first mask byte brings in the other six members, from divinationRet (ff) to
    // titleFriendGuid. The 0xFF in the second byte does not bring the counters back, so the
    // position of a byte in the mask matters.
    row<ZQCMD_CSC_HDX_SYNCSC>("00 02 02ff ff 0000000000000004 fffe 00000005 0006 0000000000000007", [](auto& sync) {
        divined(sync);
        sync.mask = { 2, 0xFF };
    });

    row<ZQCMD_CSC_DAILYMISSION_QUERYSC>("02 0001 0002 0003 01 80 00000004 01 ffffffff", [](auto& reply) {
        reply.condProgress = { 1, 2 };
        reply.curScore = 3;
        reply.awardBits = { 0x80 };
        reply.rewardId = 4;
        reply.myTaskIds = { -1 };
    });
    // The 0000 and the 00 between "a" and "b" are members left at their defaults, which still take
    // their place. ButtonStatus::disabled travels as the two-byte 0002.
    row<ZQCMD_CSC_ACTIVITY_TASK_DETAILSC>(
        "0000 01 61 00 01 62 0001 01 63 01 01 01 64 0002 01 0003 00000004 00000005", [](auto& reply) {
            reply.content = "a";
            reply.layoutName = "b";
            reply.funcButtonId = 1;
            reply.funcButtonText = "c";
            reply.funcButtonEnabled = 1;
            reply.rewardDetails = { { "d", ButtonStatus::disabled, { { 3, 4, 5 } } } };
        });
    row<ZQCMD_EXCHANGECS>("0001 02 00000002 ffffffff", [](auto& request) {
        request.exchangeIndex = 1;
        request.materialIds = { 2, -1 };
    });
    row<ZQCMD_EXCHANGESC>("00 0001 0002", [](auto& reply) { reply.entry = { 1, 2 }; });
    row<ZQCMD_CSC_HDX_DIVINATIONSC>(
        "01 02 0000000000000003", [](auto& body) { inOrder(body.divinationRet, body.goldFlag, body.fightFriendGuid); });
    row<ZQCMD_CSC_HDX_DIVINATION_USECS>("01 02", [](auto& body) { inOrder(body.hdxType, body.accept); });
    row<ZQCMD_CSC_HDX_GET_REWARDSC>("01 02", [](auto& body) { inOrder(body.result, body.value); });
    row<ZQCMD_CSC_HDX_GET_REWARDCS>(
        "01 0000000000000002", [](auto& body) { inOrder(body.rewardType, body.friendGuid); });
    row<ZQCMD_CSC_DAILYMISSION_GETAWARDSC>("0001 02", [](auto& body) { inOrder(body.result, body.boxIndex); });
    row<ZQCMD_CSC_ACTIVITY_TASK_REWARDCS>("0001 02", [](auto& body) { inOrder(body.activityId, body.rowIndex); });
    row<ZQCMD_CSC_ACTIVITY_TASK_REWARDSC>("0001 0002", [](auto& body) { inOrder(body.result, body.buttonStatus); });
    row<ZQCMD_EXCHANGE_INFOSC>("01 01 32 01 0003 0004", [](auto& body) {
        inOrder(body.open, body.timeText);
        body.exchangeList = { { 3, 4 } };
    });
    row<ZQCMD_CSC_ZHAOCAIFU_DETAILSC>(
        "0001 00000002 00000003", [](auto& body) { inOrder(body.leftTimes, body.goldCost, body.silverGet); });
    row<ZQCMD_CSC_ACTIVITY_TREASURE_BOWL_INFOSC>(
        "00000001 00000002 00000003", [](auto& body) { inOrder(body.alreadyCount, body.totalCount, body.stageId); });
    row<ZQCMD_CSC_GOD_GENERAL_INFOSC>("00000001 00000002 00000003 00000004 00000005",
        [](auto& body) { inOrder(body.leftTime, body.freeLeftTime, body.drawTimes, body.score, body.rewardTaken); });
    row<ZQCMD_CSC_GOD_GENERAL_REWARDSC>("01 01 32", [](auto& body) { inOrder(body.result, body.text); });
}
