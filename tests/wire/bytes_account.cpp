/*
 * Fixes the byte layout of the messages for login, characters, guides, player data and notices
 * from the server. Each call of row fills a record, compares its encoded bytes with the digits
 * given, decodes these digits into a new record and encodes that one again. The digits are
 * therefore the reference, and a field that changes its place or width makes a test fail. Numbers
 * are sent with the highest byte first, and blanks just separate the fields for the reader.
 */
#include "bytes.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/LogMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/ResourceSyncMessages.h"
#include "network/protocol/TipMessages.h"
#include "network/protocol/TitleMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, Login)
{
    // The size in front counts its own four bytes: 4 + 4 + 3 + 4 + 3 + 3 + 4 = 25, or 0x19. The
    // version has a length of one byte, whereas the other texts have two.
    row<ZQCMD_CSC_LOGINCS>("00000019 0002 6162 0001 63 0002 6f7a 0001 70 0001 68 03 312e31", [](auto& login) {
        login.login_info = {
            .account = "ab", .token = "c", .platform = "oz", .channel = "p", .publisher = "h", .client_version = "1.1"
        };
    });
    // The size 0x13 belongs to the encryption data alone: 4 + 3 * 3 for the short texts + 2 + 2 *
    // 2 for the list = 19. The number after it is outside of that block.
    row<ZQCMD_CSC_LOGINSC>(
        "00000001 04 0002 6e6f 00000013 0001 05 0001 17 0001 02 0002 006e 0071 ffffffff", [](auto& reply) {
            reply.session_id = 1;
            reply.result = 4;
            reply.message = "no";
            reply.encrypt_info = { "\x05", "\x17", "\x02", { 110, 113 } };
            reply.min_res_version = -1;
        });
    // Sizes are nested here. The entry in the list has a size of two bytes that includes itself,
    // 000c for 12 bytes, and the block around it has 0x1b = 27 bytes. The extra text comes after
    // the block.
    row<ZQCMD_CSC_PUBLICYSC>(
        "0000001b 0001 73 0001 000c 0007 0001 61 01 00 01 00 00 0001 00000007 0001 78", [](auto& reply) {
            reply.login_ret = { "s", { { .part_id = 7, .name = "a", .state = 1, .pick_flag = 1 } }, { 7 } };
            reply.extra_text = "x";
        });
    // An unset byte and an empty text come before the block. Its size is 4 + 2 + 2 + 3 + 2 + 8 =
    // 21, or 0x15, and port 8080 is 1f90.
    row<ZQCMD_CSC_GSDISPATCHSC>("00 0000 00000015 0009 0001 0001 68 1f90 0102030405060708", [](auto& reply) {
        reply.dispatch_info = { 9, { { "h", 8080 } }, 0x0102030405060708 };
    });
    // Two blocks follow each other, and the first is sent even though nothing in it is set: 4 + 5
    // * 2 + 1 = 15 bytes. In the second, data_version is a pair of lists, so one number and a
    // count of 0 for the empty list are sent.
    row<ZQCMD_CSC_GSLOGINCS>("0000000f 0000 0000 0000 0000 0000 00"
                             "0000001d 0001 70 0000 0001 73 0001 00000001 0000 01 00 01 77 00 00 01 74 00",
        [](auto& login) {
            login.gs_login_info = { .pf = "p",
                .sid = "s",
                .data_version = { { 1 }, {} },
                .reconnect = 1,
                .network_status = "w",
                .push_token = "t" };
        });
    row<ZQCMD_CSC_GSLOGINSC>("00000002 00 0000 00000005 01", [](auto& reply) {
        reply.session_id = 2;
        reply.gs_login_ret.account_state = 1;
    });
}

// An unset timestamp takes no bytes at all, not even a length, as the login above shows. The
// record for decoding therefore needs some text in this field beforehand, or the timestamp
// wouldn't be expected. That is why row, which decodes into a fresh record, can't be used here.
TEST(Bytes, LoginTimeStampIsThereWhenBothSidesKnowIt)
{
    const auto bytes = wire::unhex("00000014 0000 0000 0003 616263 0000 0000 0000 00");
    stLoginInfo sent, received;
    sent.timestamp = "abc";
    EXPECT_EQ(wire::hex(wire::encoded(sent)), wire::hex(bytes));
    received.timestamp = "?";
    EXPECT_EQ(wire::decodeFrom(bytes, received), 0u);
    EXPECT_EQ(std::string_view(received.timestamp), "abc");
}

TEST(Bytes, CharacterAndTitles)
{
    row<ZQCMD_CREATECHARCS>("0001 61 01 00", [](auto& create) {
        create.name = "a";
        create.sex = 1;
    });
    row<ZQCMD_DELETECHARSC>("01 0001 78 02 0000000000000003", [](auto& reply) {
        reply.result = 1;
        reply.text = "x";
        reply.extra = 2;
        reply.charguid = 3;
    });
    // The second name is empty and still takes two bytes, one for its length and one for the
    // number after it.
    row<ZQCMD_RANDNAMESC>("00000001 02 02 6162 01 00 00", [](auto& reply) {
        reply.seed = 1;
        reply.names = { { "ab", 1 }, {} };
    });
    // -128 is the lowest value of a signed byte and is sent as 80.
    row<ZQCMD_SC_TITLE_STATE_LIST_SYNSC>("80 0001 0001 ffff 02 00000005", [](auto& sync) {
        sync.version = -128;
        sync.titles = { { 1, -1, 2, 5 } };
    });
    row<ZQCMD_CSC_TITLE_ADDSC>("0001 0002 03", [](auto& body) { inOrder(body.extra, body.titleid, body.showtype); });
    row<ZQCMD_CSC_TITLE_USECS>("01 0002", [](auto& body) { inOrder(body.op, body.index); });
}

TEST(Bytes, Guide)
{
    row<ZQCMD_NEWBIE_GUIDE_SYNSC>("01 0011 03 000002", [](auto& sync) {
        sync.extra = 1;
        sync.progress = 17;
        sync.idvstates = { 0, 0, 2 };
    });
    // The four numbers are there because flag1 is 1. The second flag is 0, so no numbers follow
    // it.
    row<ZQCMD_NEWBIE_FORCE_GUIDE_NEXTSC>(
        "0000 0005 01 01 61 02 01 00000001 00000002 00000003 00000004 00 00", [](auto& reply) {
            reply.progress = 5;
            reply.guides = { { .text1 = "a", .byte1 = 2, .flag1 = 1, .values1 = { 1, 2, 3, 4 } } };
        });
    // Without guides the message ends after the progress, with no count of 0.
    row<ZQCMD_NEWBIE_FORCE_GUIDE_NEXTSC>("0000 0011", [](auto& reply) { reply.progress = 17; });
    row<ZQCMD_NEWBIE_IDV_GUIDESC>("0003 0014", [](auto& reply) {
        reply.result = 3;
        reply.guideid = 20;
    });
    // A flag of 2 is sent but brings no numbers with it. Only flag2, which is 1, is followed by
    // its two values.
    row<ZQCMD_NEWBIE_IDV_GUIDESC>("0000 0014 01 00 00 02 01 62 01 00000005 00000006", [](auto& reply) {
        reply.guideid = 20;
        reply.guides = { { .flag1 = 2, .text2 = "b", .flag2 = 1, .values2 = { 5, 6 } } };
    });
}

namespace {

// Gives the fields the values 1 to 25 in the order of their bytes, so a value on the wire tells
// which field it came from: 0x10 is combat, the sixteenth.
void numbered(ZQCMD_CSC_USERINFO_SYNSC& sync)
{
    inOrder(sync.sex, sync.avatarid, sync.level, sync.exp, sync.viplevel, sync.silver, sync.gold, sync.crystal,
        sync.energy, sync.energynext, sync.energyfull, sync.spirit, sync.spiritnext, sync.spiritfull, sync.yuanqi,
        sync.combat, sync.raretime, sync.epictime, sync.drawtimes, sync.prestige, sync.challengetime, sync.charge,
        sync.member, sync.shared, sync.supermember);
}

}

TEST(Bytes, PlayerInfo)
{
    row<ZQCMD_CSC_USERINFO_SYNCS>("01 00000002 00000003",
        [](auto& ask) { inOrder(ask.dynamicversion0, ask.dynamicversion8, ask.staticversion0); });
    // The list named present is a mask that says which fields are sent, beginning with the lowest
    // bit of its first byte. 07 stands for name, avatarid and sex. The bits don't follow the order
    // of the bytes: avatarid has bit 1 and sex bit 2, yet sex is sent first.
    row<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000 01 07 0002 6162 01 ffffffff", [](auto& sync) {
        sync.present = { 7 };
        sync.name = "ab";
        sync.sex = 1;
        sync.avatarid = -1;
    });
    // 0xB4 in the second byte sets bits 10, 12, 13 and 15, 5 sets bits 16 and 18, and 8 sets bit
    // 27. Bits 10 and 12 bring two fields each. The 000a before the resource data is its size, 2 +
    // 4 + 2 + 2 = 10. The last byte of the mask, 0xFF, adds no fields.
    row<ZQCMD_CSC_USERINFO_SYNSC>(
        "01 00000002 05 00b40508ff 0003 00000004 0005 00000006 02 0007 ffff 000a 00000064 000c 000d 02 0102"
        "0000000000000009 02 ff01",
        [](auto& sync) {
            sync.syncbyte = 1;
            sync.syncword = 2;
            sync.present = { 0, 0xB4, 5, 8, 0xFF };
            sync.energynext = 3;
            sync.energyfull = 4;
            sync.spiritnext = 5;
            sync.spiritfull = 6;
            sync.enchantlevels = { 7, -1 };
            sync.resdata = { 100, 12, 13 };
            sync.rewardindexes = { 1, 2 };
            sync.raretime = 9;
            sync.memberflags = { 0xFF, 1 };
        });
    // Sets the bits of all 25 numbered fields and leaves out the name and the lists. 23 bits are
    // enough, because the next and full values of energy and of spirit share a bit.
    row<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000 04 fe5ffe07"
                                  "01 00000002 0003 00000004 05 00000006 00000007 00000008"
                                  "0009 000a 0000000b 000c 000d 0000000e 0000000f"
                                  "00000010 0000000000000011 0000000000000012 13 00000014 00000015 00000016 17 18 19",
        [](auto& sync) {
            numbered(sync);
            sync.present = { 0xFE, 0x5F, 0xFE, 7 };
        });
    // Sets every other bit from 1 to 25 except 13, so neighbouring bits can't be mixed up
    // unnoticed. Bit 9 sends energy without its next and full values, and bit 15 sends the
    // resource data as zeros behind its size.
    row<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000 04 aa8aaa02"
                                  "00000002 0003 05 00000007 0009 000c 000a 00000000 0000 0000"
                                  "00000010 0000000000000012 00000014 00000016 18",
        [](auto& sync) {
            numbered(sync);
            sync.present = { 0xAA, 0x8A, 0xAA, 2 };
        });
    // The third number is sent only where the second is 1, so the last two entries have three
    // bytes instead of five.
    row<ZQCMD_CSC_ENCHANTMENT_ARTIFICECS>("0003 0007 01 0003 0008 00 0009 02", [](auto& request) {
        request.artifices = { { 7, 1, 3 }, { 8, 0 }, { 9, 2 } };
    });
}

TEST(Bytes, ServerMessages)
{
    // The length of the data has four bytes, unlike the shorter counts in the other messages.
    row<ZQCMD_CSC_RESOURCE_SYNSC>("01 00000002 01 00000002 0102", [](auto& sync) {
        sync.kind = 1;
        sync.version = 2;
        sync.full = 1;
        sync.data = { 1, 2 };
    });
    row<ZQCMD_SC_SYSTEM_SPECIAL_DIALOGSC>("0001 0003 03 313031 00 01 78 02 00000001 ffffffff", [](auto& dialog) {
        dialog.style = 1;
        dialog.reason = 3;
        dialog.okcommand = "101";
        dialog.content = "x";
        dialog.values = { 1, -1 };
    });
    row<ZQCMD_SC_SYSTEM_DIALOGSC>("0001 02 00 01 74 01 01 6c 01 30 01 01 72 01 31 01 3c", [](auto& dialog) {
        dialog.dialogparam = 1;
        dialog.extrabyte = 2;
        dialog.title = "t";
        dialog.hasleft = 1;
        dialog.lefttext = "l";
        dialog.leftcommand = "0";
        dialog.hasright = 1;
        dialog.righttext = "r";
        dialog.rightcommand = "1";
        dialog.text = "<";
    });
    row<ZQCMD_SC_SYSTEM_TIPSC>("0001 0002 01 33", [](auto& tip) { inOrder(tip.kind, tip.extraword, tip.text); });
    // Each award begins with a size of one byte that includes itself. Its last byte depends on the
    // type: money adds moneytype and affection adds admireshow, which makes 1 + 1 + 4 + 4 + 1 = 11
    // bytes. An item adds nothing and has 10. The id 4000000 is 003d0900.
    row<ZQCMD_SC_AWARD_TIPSC>(
        "03 0b 01 00000005 00000000 02 0a 02 00000001 003d0900 0b 07 00000003 00000000 01", [](auto& tip) {
            tip.awards = { { .type = eAwardType::money, .count = 5, .moneytype = 2 },
                { .type = eAwardType::item, .count = 1, .id = 4000000 },
                { .type = eAwardType::affection, .count = 3, .admireshow = 1 } };
        });
    // The line's size is 1 + 1 + 2 + 2 + 1 = 7, and its text has a length of two bytes.
    row<ZQCMD_SC_HIGHLIGHT_TIPSC>("01 07 01 0002 6869 01", [](auto& tip) { tip.lines = { { 1, "hi", 1 } }; });
    // The number of units has two bytes, while the length of each text has one.
    row<ZQCMD_CS_LOGCS>("03 616263 0001 01 61 01 62", [](auto& log) {
        log.header = "abc";
        log.units = { { "a", "b" } };
    });
}
