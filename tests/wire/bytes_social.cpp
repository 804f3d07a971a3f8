/*
 * Pins the byte layout of chat, mail, friend, player summary and recall messages, mostly as hex
 * text beside a filling lambda. One test decodes damaged chat bytes instead, to show how far an
 * error spreads. The friend and summary tests share one friend, kept once as bytes and once as a
 * value, so these two must change together.
 */
#include "bytes.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/MailMessages.h"
#include "network/protocol/PlayerSummaryMessages.h"
#include "network/protocol/RecallMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, Chat)
{
    // The message starts with a two-byte length that includes itself: 2 + 2 + 4 + 6 + 12 + 12 =
    // 38, or 0026. The sender and the receiver inside have lengths of their own, each 000c for 12
    // bytes.
    row<ZQCMD_CSC_CHATCS>(
        "0026 0002 00000003 05 68656c6c6f 000c 0000000000000004 00 00 000c 0000000000000005 00 00", [](auto& chat) {
            chat.message = { eChatPrivate, 3, "hello", { .guid = 4 }, { .guid = 5 } };
        });
    row<ZQCMD_CSC_CHAT_LISTCS>("01 0008 0004 00000009", [](auto& list) { list.positions = { { eChatLeague, 9 } }; });
    // The name "ab" makes the sender two bytes longer than an empty one, so its length is 000e and
    // the message's is 0024. An empty receiver is still written in full.
    row<ZQCMD_CSC_CHAT_LISTSC>(
        "01 0024 0001 00000002 01 78 000e 0000000000000003 02 6162 ff 000c 0000000000000000 00 00", [](auto& list) {
            list.messages = { { eChatWorld, 2, "x", { 3, "ab", -1 }, {} } };
        });
}

// In the first message, the sender's record claims to have 5 bytes, but has 12. Only this message is lost, because its
// own length says where the second message begins.
TEST(Bytes, BrokenSenderCostsOnlyItsOwnMessage)
{
    ZQCMD_CSC_CHAT_LISTSC list;
    const auto bytes = wire::unhex("02 0022 0001 00000002 01 78 0005 0000000000000003 00 01 000c 0000000000000004 00 00"
                                   "0022 0004 00000005 01 79 000c 0000000000000006 00 00 000c 0000000000000000 00 00");
    // The damaged record must not make the whole decoding fail.
    EXPECT_EQ(wire::decodeFrom(bytes, list), 0u);
    // ASSERT ends the test here if the count is wrong, because the lines below index into the
    // list.
    ASSERT_EQ(list.messages.size(), 2);
    // The sender's guid is still expected, although the record's claimed length of 5 is too short
    // for it.
    EXPECT_EQ(list.messages[0].sender.guid, 3u);
    // The bytes hold 4 for the receiver, so the 0 shows that the rest of the message was skipped.
    EXPECT_EQ(list.messages[0].receiver.guid, 0u);
    EXPECT_EQ(std::string_view(list.messages[1].content), "y");
}

TEST(Bytes, Mail)
{
    // The three mail lists have two-byte counts and share the same start: a six-number head, a
    // text, a number and a text. What follows differs: system mail adds one byte, friend mail a
    // byte, a guid and a name, and battle mail a guid, a name and a byte. An empty text is the
    // single byte 00.
    row<ZQCMD_CSC_MAIL_LISTSC>("01 01 0002"
                               "0001 0000000000000001 00 00 01 02 03 01 61 00000004 01 62 05"
                               "0001 0000000000000006 01 00 00 01 00 00 00000007 01 63 01 0000000000000008 01 64"
                               "0001 0000000000000009 02 02 00 00 00 01 65 0000000a 00 000000000000000b 01 66 01",
        [](auto& list) {
            list.flags = { 1 };
            list.value = 2;
            list.system_mails.push_back({ { { 1, eMailSystem, 0, 1, 2, 3 }, "a", 4, "b" }, 5 });
            list.friend_mails.push_back({ { { 6, eMailFriend, 0, 0, 1, 0 }, "", 7, "c" }, 1, 8, "d" });
            list.battle_mails.push_back({ { { 9, eMailBattleRec, 2, 0, 0, 0 }, "e", 10, "" }, 11, "f", 1 });
        });
    row<ZQCMD_CSC_MAIL_DETAILSC>("0000000000000001 01 00 01 00 01 01 0002 00000003 00000004", [](auto& reply) {
        reply.detail = { { 1, eMailFriend, 0, 1, 0, 1 }, { { 2, 3, 4 } } };
    });
    // The 00 before the content is a byte that the lambda leaves unset.
    row<ZQCMD_CSC_MAIL_SENDCS>("0001 0000000000000002 00 01 61", [](auto& mail) {
        mail.mailtype = eMailFriend;
        mail.receiver = 2;
        mail.content = "a";
    });
    row<ZQCMD_CSC_MAIL_DELETECS>("02 00 0001 0000000000000003", [](auto& remove) {
        remove.mailtype = eMailBattleRec;
        remove.mailids = { 3 };
    });
    row<ZQCMD_CSC_MAIL_GET_ATTACHCS>("0001 0000000000000002", [](auto& body) { body.mailids = { 2 }; });
    row<ZQCMD_CSC_MAIL_GET_ATTACHSC>("0001 0000000000000001 02 03 04 05 06", [](auto& body) {
        body.mails = { { 1, eMailBattleRec, 3, 4, 5, 6 } };
    });
}

namespace {

// The same friend as someFriend below, without a count or a result before it, so that both tests
// can put their own byte in front.
const char friendBytes[] = "0000000000000001 01 6f 0002 01 61 0003 ffff fffffffe 01 fffd fffc 0004 01 0005 0006 07 08";

const stFriendDataProto someFriend { 1, "o", 2, "a", 3, -1, -2, 1, -3, -4, 4, { { 5, 6 } }, 7, 8 };

}

TEST(Bytes, Friends)
{
    // The std::string is needed because two character arrays cannot be joined with +. Here the 01
    // in front is the count of friends. The four numbers at the end of a membership, 03040506,
    // have no count.
    row<ZQCMD_CSC_FRIENDINFO_LISTSC>(std::string("01") + friendBytes
            + "01 0000000000000001 ffffffff"
              "01 0000000000000001 02 03040506",
        [](auto& list) {
            list.friends = { someFriend };
            list.online_states = { { 1, -1 } };
            list.memberships = { { 1, 2, { 3, 4, 5, 6 } } };
        });
    row<ZQCMD_CSC_FRIENDEVENT_LISTSC>("0001 0000000000000001 00000002 01 61", [](auto& list) {
        list.events = { { 1, 2, "a" } };
    });
    row<ZQCMD_CSC_FRIEND_PRESENTLISTSC>("0001 0000000000000001 02 03", [](auto& list) {
        list.presents = { { 1, 2 } };
        list.ramiancount = 3;
    });
    row<ZQCMD_CSC_FRIEND_OPSC>("0009 0000000000000001 01", [](auto& reply) {
        reply.type = eFriendOperation::challenge;
        reply.guid = 1;
        reply.isSucceed = 1;
    });
    row<ZQCMD_CSC_FRIEND_OPCS>("0001 0000000000000002", [](auto& body) { inOrder(body.opType, body.guid); });
    row<ZQCMD_CSC_FRIEND_GET_PRESENTCS>("0001 0000000000000002", [](auto& body) { inOrder(body.all, body.guid); });
    row<ZQCMD_CSC_FRIEND_GET_PRESENTSC>(
        "0000000000000001 02 03", [](auto& body) { inOrder(body.guid, body.isSucceed, body.ramiancount); });
}

TEST(Bytes, PlayerSummary)
{
    // The byte in front of the friend is the result here, not a count, since the reply holds a
    // single player.
    row<ZQCMD_CSC_BASICUSER_INFOSC>(std::string("00") + friendBytes + "01 6c 0009 02", [](auto& reply) {
        reply.player = someFriend;
        reply.league = { "l", 9 };
        reply.membership = 2;
    });
    // The empty third member in the braces is the slots list, which push_back fills afterwards.
    // The slot ends with four lists, of which the second is empty and leaves just its count 00.
    // The record after the slots has no count and starts with -1 as ffff. Its pair 0015 16 has no
    // count either, unlike the lists around it.
    row<ZQCMD_CSC_BASICARRAY_INFOSC>("01 00000001 0002"
                                     "01 04 0003 00000004 0005 0006 0007 00000008 0009 fffffffe 000a"
                                     "01 0000000b 000c 000d 00 01 0000000e 02 0000000f 00000010"
                                     "ffff 0011 00000012 00000013 01 00000014 0015 16 01 ffff 17",
        [](auto& reply) {
            reply.result = 1;
            reply.formation = { 1, 2, {}, { -1, 17, 18, 19, { 20 }, { 21, 22 }, { { -1, 23 } } } };
            reply.formation.slots.push_back(
                { 4, 3, 4, 5, 6, 7, 8, 9, -2, 10, { { 11, 12, 13 } }, {}, { 14 }, { 15, 16 } });
        });
}

TEST(Bytes, Recall)
{
    row<ZQCMD_CSC_INVITE_LEFT_FRIENDSC>("01 02 03 04 01 6f 00000005", [](auto& reply) {
        reply.result = 1;
        reply.closed = 2;
        reply.invited = 3;
        reply.progress = 4;
        reply.openid = "o";
        reply.extra_value = 5;
    });
    // With result 2 and an empty openid, the reply ends after the text's 00, and extra_value is
    // left out.
    row<ZQCMD_CSC_INVITE_LEFT_FRIENDSC>("02 00 01 00 00", [](auto& reply) {
        reply.result = 2;
        reply.invited = 1;
    });
    row<ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC>("01 01 01 6f 01 61 ffff 02 03 04 ff 00000005"
                                          "06 01 0007 08 00000009 0000000a",
        [](auto& reply) {
            reply.result = 1;
            reply.friends = { { "o", "a", -1, 2, 3, 4, -1, 5 } };
            reply.choice = { 6, { { 7, 8, 9, 10 } } };
        });
    // With result 0 the choice is dropped, although selectable is set. With result 1 above, the
    // friends and the choice follow.
    row<ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC>("00", [](auto& reply) { reply.choice.selectable = 1; });
    row<ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC>("02", [](auto& reply) { reply.result = 2; });
    row<ZQCMD_CSC_GET_LEFT_FRIEND_BONUSCS>("02 0102", [](auto& body) { body.numbers = { 1, 2 }; });
    // Result 1 brings the choice, in the same layout as in the friend list. Result 2 above stands
    // alone.
    row<ZQCMD_CSC_GET_LEFT_FRIEND_BONUSSC>("01 02 01 0003 04 00000005 00000006", [](auto& body) {
        body.result = 1;
        body.choice = { 2, { { 3, 4, 5, 6 } } };
    });
    row<ZQCMD_CSC_INVITE_LEFT_FRIEND_ENTRANCESC>("01 00000002 00000003 04",
        [](auto& body) { inOrder(body.open, body.start_time, body.end_time, body.forbidden); });
}
