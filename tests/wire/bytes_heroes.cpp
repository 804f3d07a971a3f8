/*
 * Pins the byte layout of messages about generals, affection, pets, contests, ranks and skills. A
 * row names a message type and pairs hex text with a lambda that fills a message of that type, so
 * the text and the assignments must change together. Numbers wider than one byte have their high
 * byte first, and a negative number is in two's complement. inOrder numbers its arguments from 1
 * in call order, and a text argument gets the digit as a character, so two swapped fields show up
 * as swapped numbers. The rows share no state.
 */
#include "bytes.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/CardDrawMessages.h"
#include "network/protocol/ContestMessages.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/RankMessages.h"
#include "network/protocol/SkillMessages.h"
#include "network/protocol/TravelMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, Generals)
{
    // The thirty zero bytes after the default skill belong to members that the lambda leaves
    // unset, because a member without a value still takes up its width here. Lists inside a
    // general have a one-byte count, such as 02 0580 for the fates 5 and 0x80. The outer lists of
    // generals, souls and lost entries have a two-byte count.
    row<ZQCMD_SC_USERGENERAL_FULLDATASC>(
        "01 02 03 0001 0001 0002 0003 00000004 05 06 00000007 00000008 00000009"
        "01 00000001 01 00000002 01 00000003 01 00000004"
        "00000005 01 0000000a 01 00000001 00000000 02 00000000 00 00000000 00"
        "00000000 00 00000000 00 00000000 00 00000000 00 00000000 00"
        "02 0580 01 01 6e 0001 64 01 0000000b 0000000c 000d 0000000e 01 00000001 00000002"
        "0002 00000000 00000005 0001 0007 0008",
        [](auto& sync) {
            sync.version = 1;
            sync.res_version = 2;
            sync.third_version = 3;
            // Designated initialisers must follow the declaration order of the members, so a new
            // member has to be set at its own place and not at the end. The two texts of a fate
            // addition have different length prefixes: "n" is 01 6e with a one-byte length, but
            // "d" is 0001 64 with a two-byte length.
            sync.generals.push_back({ .container_index = 1,
                .general_id = 2,
                .level = 3,
                .exp = 4,
                .star = 5,
                .practice_level = 6,
                .practice_growth_value = 7,
                .extra = 8,
                .extra2 = 9,
                .base_attributes = { 1 },
                .attributes = { 2 },
                .element_attributes = { 3 },
                .special_attributes = { 4 },
                .default_skill = { 5, 1, { 10, { 1 }, 0, 2 }, {} },
                .fixed_fates = { 5, 0x80 },
                .fate_additions = { { "n", "d", 1 } },
                .combat_power = 11,
                .exp_max = 12,
                .kungfu_points = 13,
                .used_kungfu_points = 14,
                .kungfu_attributes = { { 1, 2 } } });
            // A zero entry is not dropped: { 0, 5 } becomes the count 0002, then 00000000 and
            // 00000005.
            sync.souls = { 0, 5 };
            sync.lost = { { 7, 8 } };
        });
    // The grid { 1, -2, -1, { { 4 } }, {} } is 0001 fffe ffff, then 01 0004 for the list with one
    // entry and 00 for the empty one. After it come the map 02, the counted maps 02 0102 and three
    // single bytes.
    row<ZQCMD_SC_USERGENERAL_BATTLEARRAYSC>("01 01 0001 fffe ffff 01 0004 00 02 02 0102 03 04 05", [](auto& sync) {
        sync.version = 1;
        sync.formation.grids = { { 1, -2, -1, { { 4 } }, {} } };
        sync.map = 2;
        sync.maps = { 1, 2 };
        sync.extra = 3;
        sync.extra2 = 4;
        sync.last = 5;
    });
    // The request has the same grid bytes as the reply above, but no version before them, and it
    // ends after the map.
    row<ZQCMD_CS_USERGENERAL_BATTLEARRAY_CHANGECS>("01 0001 fffe ffff 01 0004 00 02", [](auto& ask) {
        ask.formation.grids = { { 1, -2, -1, { { 4 } }, {} } };
        ask.map = 2;
    });
    // A zero result is the whole message. The next row shows that the version follows when the
    // result is 1.
    row<ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC>("00", [](auto&) {});
    row<ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RETSC>("01 07", [](auto& reply) {
        reply.result = 1;
        reply.version = 7;
    });
}

TEST(Bytes, Growth)
{
    // The list is filled on purpose but is not in the bytes: with result 5 the message ends after
    // the value. The rebuild reply below, with result 0, does carry its list as 01 00000009.
    row<ZQCMD_CSC_GENERAL_PRACTICESC>("0005 0001", [](auto& reply) {
        reply.result = 5;
        reply.value = 1;
        reply.values = { 9 };
    });
    row<ZQCMD_CSC_GENERAL_PRACTICE_REBUILDSC>("0000 0001 01 00000009", [](auto& reply) {
        reply.value = 1;
        reply.values = { 9 };
    });
    // With result 1 the reply stops after the general, so the serial 3 set here must not appear in
    // the bytes.
    row<ZQCMD_CSC_TRAININGSC>("0001 0002", [](auto& reply) {
        reply.result = 1;
        reply.general_id = 2;
        reply.serial = 3;
    });
    // With result 0 the serial, the changes and the value follow. The change { 4, -1 } takes three
    // bytes, 04 and ffff, because its first number has one byte and its second has two.
    row<ZQCMD_CSC_TRAININGSC>("0000 0002 0003 01 04 ffff 0005", [](auto& reply) {
        reply.general_id = 2;
        reply.serial = 3;
        reply.changes = { { 4, -1 } };
        reply.value = 5;
    });
    // Result 3 stands alone, while result 8 in the next row brings two four-byte values. These two
    // have no count before them, so the reader must know their number from the result.
    row<ZQCMD_CSC_KUNGFU_TRANSMITSC>("0003", [](auto& reply) { reply.result = 3; });
    row<ZQCMD_CSC_KUNGFU_TRANSMITSC>("0008 00000001 00000002", [](auto& reply) {
        reply.result = 8;
        reply.values = { 1, 2 };
    });
    // The level, the returned amounts and the soul count have four bytes, but soul_general has
    // two. Only the returned list has a count.
    row<ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC>("00000005 01 00000009 00000001 0007 00000002", [](auto& reply) {
        reply.level = 5;
        reply.returned = { { 9, 1 } };
        reply.soul_general = 7;
        reply.soul_count = 2;
    });
    // The lambda does not set the last byte, and yet it is ff and not 00. A member's default can
    // thus be something other than zero, and changing such a default changes these bytes.
    row<ZQCMD_CSC_CARDLOTTERY_10_DRAWSC>("0000 01 ffff 02 ff", [](auto& reply) { reply.results = { { -1, 2 } }; });
    // The message is the third argument of inOrder, so it becomes the text "3", which is the
    // length 01 and the character 33.
    row<ZQCMD_CSC_SUMMON_GENERALSC>(
        "0001 02 01 33", [](auto& body) { inOrder(body.general_id, body.result, body.message); });
    row<ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS>(
        "0001 00000002 00000003", [](auto& body) { inOrder(body.general_id, body.fate, body.card); });
    // Unlike the message in the summon reply, this text has a two-byte length: "1" is 0001 31.
    row<ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC>("0001 31 02", [](auto& body) { inOrder(body.desc, body.stars); });
    row<ZQCMD_CSC_TRAININGCS>("0001 02 03", [](auto& body) { inOrder(body.general_id, body.type, body.times); });
    row<ZQCMD_CSC_TRAINING_CONFIRMCS>("0001 02", [](auto& body) { inOrder(body.serial, body.accept); });
    // The picked general comes before the general that is named by general_id, here and in the
    // query below. Both have two bytes, so a swap would still decode without an error.
    row<ZQCMD_CSC_KUNGFU_TRANSMITCS>(
        "0001 0002 0003", [](auto& body) { inOrder(body.picked_general, body.general_id, body.type); });
    row<ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYCS>(
        "0001 0002 0003", [](auto& body) { inOrder(body.picked_general, body.general_id, body.type); });
    row<ZQCMD_CSC_CARDLOTTERY_DRAWSC>(
        "0001 0002 03 04", [](auto& body) { inOrder(body.result, body.general_id, body.souls, body.draw_counter); });
}

TEST(Bytes, Affection)
{
    // The date type is 0006 on the wire. The members between the result and general_exp_add stay
    // at zero and still take up their bytes, which is why the 2 and the 9 are so far to the right.
    // The 01 before the type says that one reward follows.
    row<ZQCMD_CSC_CHAT_STORYSC>(
        "01 01 0006 01 00000000 00 00000000 00 00 0000 00 00000000 00 0002 00 00 00000009", [](auto& reply) {
            dateReward reward;
            reward.type = eBattleType::date;
            reward.result = 1;
            reward.general_exp_add = 2;
            reward.affection = 9;
            reply.result = 1;
            reply.reward = { reward };
        });
    // The present bytes are flags that tell which fields follow, with the lowest bit of the first
    // byte as flag 0. 0xEC sets the flags 2, 3, 5, 6 and 7, and the 01 after it sets flag 8. The
    // lambda has to set the flags itself. The 00 before date_requests is a byte that it leaves
    // unset.
    row<ZQCMD_SC_EMOTION_SYNCSC>("00 02 ec01 01 05 00 01 ffff 0002 04 05 01 01 01 02 03", [](auto& sync) {
        sync.present = { 0xEC, 1 };
        sync.chatted = { 5 };
        sync.date_requests = 1;
        sync.date_general = -1;
        sync.date_scenario = 2;
        sync.gift_purchases = 4;
        sync.change = 5;
        sync.fresh = { 1 };
        sync.active = { 2 };
        sync.chats = 3;
    });
    // 0x91 sets the flags 0, 4 and 7, and 0x02 sets flag 9. They match the four filled fields in
    // wire order: admires, presents, fresh and games. Flag 7 is also set in the row above, which
    // carries fresh too.
    row<ZQCMD_SC_EMOTION_SYNCSC>(
        "00 02 9102 01 0001 00000002 00000003 01 01 01 02 01 03 01 0001 00000002 00000003 0001 01 06 01 0004 ffffffff",
        [](auto& sync) {
            sync.present = { 0x91, 2 };
            sync.admires.generals = { { 1, 2, 3, { 1 }, { 2 }, { 3 } } };
            sync.presents = { { 1, 2, 3, 1 } };
            sync.fresh = { 6 };
            sync.games = { { 4, -1 } };
        });
    // 0x28 and 0x01 set the flags 3, 5 and 8. Flag 7 is clear here, so fresh leaves no trace, not
    // even an empty count. inOrder covers the four numbers, and active continues with 5.
    row<ZQCMD_SC_EMOTION_SYNCSC>("00 02 2801 00 01 0002 0003 04 01 05", [](auto& sync) {
        sync.present = { 0x28, 1 };
        inOrder(sync.date_requests, sync.date_general, sync.date_scenario, sync.gift_purchases);
        sync.active = { 5 };
    });
    row<ZQCMD_CSC_CHAT_STORYCS>(
        "0001 00000002 03 0004", [](auto& body) { inOrder(body.general_id, body.story, body.option, body.scenario); });
    // The request has a four-byte scenario, but the reply below has a two-byte one. The general's
    // number varies in the same way: it has four bytes here and two in the story request above.
    row<ZQCMD_CSC_ASK_DATECS>("00000001 00000002", [](auto& body) { inOrder(body.general_id, body.scenario); });
    row<ZQCMD_CSC_ASK_DATESC>("01 0002", [](auto& body) { inOrder(body.result, body.scenario); });
    row<ZQCMD_CSC_DATE_ENTERCS>("00000001 00000002", [](auto& body) { inOrder(body.scenario, body.story); });
    row<ZQCMD_CSC_GENERAL_PRESENTCS>("00000001 00000002 00000003 0004",
        [](auto& body) { inOrder(body.general_id, body.present, body.table_index, body.type); });
    row<ZQCMD_CSC_GENERAL_PRESENTSC>("01 00000002 00000003 00000004 00000005",
        [](auto& body) { inOrder(body.result, body.favourite, body.extra, body.present, body.left); });
    row<ZQCMD_CSC_GENERAL_ADMIRE_LEVEL_UP_AWARDSC>("01 00000002", [](auto& body) { inOrder(body.result, body.box); });
    row<ZQCMD_CSC_PRESENT_SHOPCS>("00000001 0002", [](auto& body) { inOrder(body.present, body.general_id); });
    row<ZQCMD_CSC_GENERAL_GAME_BEGINSC>(
        "01 0002 00000003", [](auto& body) { inOrder(body.result, body.general_id, body.token); });
    // The token has four bytes here and in the reply to the game's begin. The score has four bytes
    // in both directions, but the request holds it in a member called masked_score.
    row<ZQCMD_CSC_GENERAL_GAME_ENDCS>(
        "0001 00000002 00000003", [](auto& body) { inOrder(body.general_id, body.token, body.masked_score); });
    row<ZQCMD_CSC_GENERAL_GAME_ENDSC>("01 0002 00000003 00000004",
        [](auto& body) { inOrder(body.result, body.general_id, body.plays_left, body.score); });
}

TEST(Bytes, Pets)
{
    // The pet's skill has one number more than the default skill of a general: 00000008 01 is
    // followed by 00000002 before the nested record that starts with 0000000a. The last 00 of the
    // second line is the count of the pet's empty list at the end. The souls then start with a
    // count of their own.
    row<ZQCMD_SC_PET_LISTSC>("01 00000001 00000002 01 0003 00000004 01 00000005 00000006 00000007"
                             "00000008 01 00000002 0000000a 01 00000001 00000000 02 00000000 00 00000000 00 00"
                             "01 00000002 ffffffff",
        [](auto& list) {
            list.pets = { { 1, 2, petFighting, 3, 4, { 5 }, 6, 7, { 8, 1, 2, { 10, { 1 }, 0, 2 }, {} }, {} } };
            list.souls = { { 2, -1 } };
        });
    // The numbers in the lambda are decimal and the bytes are hexadecimal, so item 16 is 0010.
    row<ZQCMD_CSC_PET_REBORN_QUERYSC>("0001 00000002 01 0010 00000003 00000004", [](auto& reply) {
        reply.grid_id = 1;
        reply.souls = 2;
        reply.items = { { 16, 3, 4 } };
    });
    row<ZQCMD_CSC_GENERALTRAVEL_DETAILSC>("0001 02 03 04 00000005 0006 0000000000000007 0008 01", [](auto& reply) {
        reply.state = 1;
        reply.place = 2;
        reply.times = 3;
        reply.times_limit = 4;
        reply.finish_time = 5;
        reply.general_id = 6;
        reply.friend_guid = 7;
        reply.friend_general = 8;
        reply.fate = 1;
    });
    row<ZQCMD_CSC_PET_CALLSC>("00000001 01 32", [](auto& body) { inOrder(body.result, body.message); });
    row<ZQCMD_CSC_PET_SET_STATECS>("0001 0002", [](auto& body) { inOrder(body.grid_id, body.state); });
    row<ZQCMD_CSC_PET_LEVELUPCS>("0001 01 00000002 00000003", [](auto& body) {
        body.grid_id = 1;
        body.souls = { { 2, 3 } };
    });
    // inOrder gives the first two fields 1 and 2, and the material continues by hand with 3 and 4.
    // Its first number has one byte, whereas the soul entries of the level-up request above have
    // four bytes for each number.
    row<ZQCMD_CS_ASK_PET_SKILL_LEVELUPCS>("00000001 00000002 01 03 00000004", [](auto& body) {
        inOrder(body.grid_id, body.skill);
        body.materials = { { 3, 4 } };
    });
    row<ZQCMD_SC_RET_PET_SKILL_LEVELUPSC>("00000001 02", [](auto& body) { inOrder(body.value, body.result); });
    row<ZQCMD_CSC_GENERALTRAVEL_USEMONEYCS>("01 0002", [](auto& body) { inOrder(body.value, body.value2); });
    row<ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC>(
        "0001 02 0003", [](auto& body) { inOrder(body.result, body.place, body.value); });
    row<ZQCMD_CSC_GENERALTRAVEL_BEGINCS>("01 0002 0000000000000003 0004",
        [](auto& body) { inOrder(body.place, body.general_id, body.friend_guid, body.friend_general); });
    row<ZQCMD_CSC_GENERALTRAVEL_BEGINSC>(
        "01 0002 00000003 04", [](auto& body) { inOrder(body.place, body.result, body.finish_time, body.fate); });
    row<ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC>("01 0002", [](auto& body) { inOrder(body.value, body.result); });
}

TEST(Bytes, ContestsAndRanks)
{
    // The leading 0000 is not set by the lambda. The rival's fields have the widths 2, 8, 4, text,
    // 2 and 4, and its third number is -1 to show that it is written as ffffffff.
    row<ZQCMD_CSC_PINJIAN_OPENSC>(
        "0000 0002 00000003 01 04 05 01 0006 0000000000000007 ffffffff 01 61 0008 00000009", [](auto& reply) {
            reply.last_rank = 2;
            reply.rank_award = 3;
            reply.award_ready = 1;
            reply.fights_used = 4;
            reply.fights_allowed = 5;
            reply.rivals = { { 6, 7, -1, "a", 8, 9 } };
        });
    // A player's record starts with its length, which counts the length byte itself: the fields
    // take 27 bytes, so the length is 28, or 1c. A new field in the record changes this number
    // too. The rank 0005 lies outside the record. The rivals above have no such length.
    row<ZQCMD_CSC_PINJIAN_TOPLISTSC>(
        "01 1c 0001 0000000000000002 ffffffff 01 61 0003 00000004 01 00002711 0005", [](auto& reply) {
            reply.players = { { 1, 2, -1, "a", 3, 4, { 10001 } } };
            reply.rank = 5;
        });
    // The entries have a two-byte count. The player's own entry follows them without a count and
    // is written even when it is empty, as 24 zero bytes, and own_place comes last with four
    // bytes. The limit 50 is 00000032.
    row<ZQCMD_CSC_RANKLISTSC>("0000 0001 0002 00000032"
                              "0001 ffffffffffffffff 01 61 ffff 0002 0000000000000003 01 04 01 00000005"
                              "0000000000000000 00 0000 0000 0000000000000000 00 00 00 ffffffff",
        [](auto& reply) {
            reply.scope = RankScope::server;
            reply.kind = RankKind::tower;
            reply.limit = 50;
            reply.entries = { { -1, "a", -1, 2, 3, 1, 4, { 5 } } };
            reply.own_place = -1;
        });
    row<ZQCMD_CSC_PINJIAN_FIGHTCS>(
        "0001 0000000000000002 0003", [](auto& body) { inOrder(body.rank, body.rival_guid, body.rival_rank); });
    row<ZQCMD_CSC_PINJIAN_AWARDSC>("01 00000002", [](auto& body) { inOrder(body.result, body.value); });
    // The own record has the same layout as an entry of the rank list, with rank_value as its
    // first eight bytes. The 0000 at the end comes after the record and is not set here.
    row<ZQCMD_SC_UPDATERANK_AFTER_PVESC>(
        "0000000000000001 00 0000 0000 0000000000000000 00 00 00 0000", [](auto& push) { push.own.rank_value = 1; });
    row<ZQCMD_CSC_RANKLISTCS>("0001 0002", [](auto& body) { inOrder(body.scope, body.kind); });
}

TEST(Bytes, Skills)
{
    // The two c8 bytes come from different numbers: 200 in an unsigned byte and -56 in a signed
    // one, since 256 - 56 = 200. The skill ends with two nested records of ten bytes each, where
    // the unset members are zero.
    row<ZQCMD_CSC_SKILL_DATASC>(
        "01 02 01 03 ffffffff c8 ffff 00000001 00 00000000 c8 00000000 00 00000002 00 04", [](auto& sync) {
            sync.version = 1;
            sync.second_version = 2;
            sync.skills = { { 3, -1, 200, -1, { .cost_value = 1, .limit_level = -56 }, { .exp = 2 } } };
            sync.total_count = 4;
        });
    row<ZQCMD_CS_ASK_SKILL_LEVELUPCS>("ffffffff 00000002 01 01 00000003", [](auto& request) {
        request.general_id = -1;
        request.skill = 2;
        request.materials = { { 1, 3 } };
    });
    row<ZQCMD_CSC_SKILL_COMPOUNDSC>("00 0005", [](auto& reply) { reply.value = 5; });
    // With result 1 the value, which inOrder sets to 2, is left out. The sold reply below follows
    // the same rule, but its value has four bytes and not two.
    row<ZQCMD_CSC_SKILL_COMPOUNDSC>("01", [](auto& reply) { inOrder(reply.result, reply.value); });
    row<ZQCMD_CSC_SKILL_SOLDSC>("00 00000005", [](auto& reply) { reply.value = 5; });
    row<ZQCMD_CSC_SKILL_SOLDSC>("01", [](auto& reply) { inOrder(reply.result, reply.value); });
    row<ZQCMD_SC_RET_SKILL_LEVELUPSC>("00000001 02", [](auto& body) { inOrder(body.value, body.result); });
    row<ZQCMD_CS_SKILL_ONCS>("00000001 00000002", [](auto& body) { inOrder(body.position, body.skill); });
}
