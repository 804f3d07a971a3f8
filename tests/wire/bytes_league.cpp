/*
 * Pins the byte layout of league messages: lists and members, buildings and stores, prayers and
 * monsters, and the trial. Hex text and a filling lambda describe the same message, and a change
 * to one needs the same change in the other. Most of these layouts are fixed sequences of fields
 * and counted lists. The attribute sync is different, since its flags decide which fields are
 * there. Enum values appear in the bytes as numbers, so renumbering an enum breaks the rows that
 * use it.
 */
#include "bytes.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/LeagueMessages.h"
#include "network/protocol/LeagueTrialMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, League)
{
    // Page and total come before the counted list, and the search text comes after it. A league
    // number has eight bytes, and the texts have a one-byte length.
    row<ZQCMD_CSC_LEAGUE_LISTSC>(
        "01 02 01 0000000000000003 01 61 01 62 00000004 00000005 01 63 00000006 0001 01 64", [](auto& list) {
            list.page = 1;
            list.total = 2;
            list.leagues = { { 3, "a", "b", 4, 5, "c", 6, 1 } };
            list.search = "d";
        });
    // The leader is 0002. The building types are 0000 for eStatueNvwa, 0003 for eMagicTree and
    // 000b for eLeagueTrial, each followed by a four-byte number. The second building list has its
    // own count 01 and does not continue the first. In the event, the second number has two bytes,
    // so its -1 is ffff.
    row<ZQCMD_SC_LEAGUE_INFOSC>("0000000000000001 01 61 00000002 00000003 00000004 01 62 0002"
                                "02 0000 00000005 0003 00000006 01 000b 00000007"
                                "01 0000000000000008 ffff 01 01 63 00000009",
        [](auto& info) {
            info.guid = 1;
            info.name = "a";
            info.level = 2;
            info.prosperity = 3;
            info.total_prosperity = 4;
            info.notice = "b";
            info.identity = eIdentity::leader;
            info.buildings = { { eStatueNvwa, 5 }, { eMagicTree, 6 } };
            info.more_buildings = { { eLeagueTrial, 7 } };
            info.events = { { 8, -1, 1, "c", 9 } };
        });
    // own_rank stands between the two lists. The member counts are not part of the league entries:
    // they form a second list, whose entry repeats the league number 1 so that the two can be
    // matched.
    row<ZQCMD_CSC_LEAGUE_RANKLISTSC>("01 0000000000000001 01 61 01 62 00000002 01 63 00000003 0000"
                                     "00000004 01 0000000000000001 00000005 00000006",
        [](auto& list) {
            list.leagues = { { 1, "a", "b", 2, "c", 3, 0 } };
            list.own_rank = 4;
            list.member_counts = { { 1, 5, 6 } };
        });
    // The approval is 0002. The new member is a longer record than an applicant in the next row:
    // it also has the one-byte 4, a last four-byte number and, just before that number, the
    // identity, where the elder is 0001.
    row<ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC>("01 0000000000000001 0002"
                                           "01 0000000000000001 01 61 00000002 00000003 04 00000005 00000006 0007"
                                           "0001 00000008",
        [](auto& reply) {
            reply.result = 1;
            reply.applicant = 1;
            reply.option = eLeagueApplyOptType::approve;
            reply.new_members = { { 1, "a", 2, 3, 4, 5, 6, 7, eIdentity::elder, 8 } };
        });
    row<ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC>(
        "01 0000000000000001 01 61 00000002 00000003 00000004 0005 00000006", [](auto& list) {
            list.applicants = { { 1, "a", 2, 3, 4, 5, 6 } };
        });

    // The order of the last two fields differs between request and reply.
    row<ZQCMD_CSC_LEAGUE_MEMBER_OPTCS>("0000000000000001 0000000000000002 0003", [](auto& request) {
        request.league = 1;
        request.member = 2;
        request.option = eLeagueMemberOptType::demote;
    });
    // The reply starts with the result and does not repeat the league.
    row<ZQCMD_CSC_LEAGUE_MEMBER_OPTSC>("01 0003 0000000000000002", [](auto& reply) {
        reply.result = 1;
        reply.option = eLeagueMemberOptType::demote;
        reply.member = 2;
    });
    row<ZQCMD_CSC_LEAGUE_CREATECS>("01 31 02 0003", [](auto& body) { inOrder(body.name, body.currency, body.god); });
    row<ZQCMD_CSC_LEAGUE_APPLYCS>("0000000000000001 0002", [](auto& body) { inOrder(body.league, body.option); });
    row<ZQCMD_CSC_LEAGUE_APPLYSC>(
        "01 0000000000000002 0003", [](auto& body) { inOrder(body.result, body.league, body.option); });
    row<ZQCMD_CSC_LEAGUE_APPLICANTS_OPTCS>("0000000000000001 0000000000000002 0003",
        [](auto& body) { inOrder(body.league, body.applicant, body.option); });
    // The lambda sets two numbers, and the 00 after them is a byte that it leaves unset.
    row<ZQCMD_CSC_LEAGUE_MEMBER_LISTSC>(
        "00000001 00000002 00", [](auto& body) { inOrder(body.member_count, body.member_limit); });
}

TEST(Bytes, LeagueBuildings)
{
    // The peach entry has a two-byte and a four-byte number. After the list come two groups of the
    // same shape, for water and for picking: count and limit with two bytes each, then the seconds
    // with four.
    row<ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC>("01 0001 00000002 0003 0004 00000005 0006 0007 00000008", [](auto& tree) {
        tree.peaches = { { 1, 2 } };
        tree.water_count = 3;
        tree.water_limit = 4;
        tree.water_seconds = 5;
        tree.pick_count = 6;
        tree.pick_limit = 7;
        tree.pick_seconds = 8;
    });
    // The widths inside an item are 2, 2, 2, 4, 1, 4, 2 and 4 bytes. The two -1 values make this
    // visible, since one is ffff and the other ffffffff. In the lambda the third number is 3 and
    // the fourth is 2, so the bytes are not in counting order here.
    row<ZQCMD_CSC_LEAGUE_STORE_LISTSC>(
        "0001 01 0001 ffff 0003 00000002 04 00000005 0006 ffffffff 00000007", [](auto& store) {
            store.type = eLeagueStoreType::renewed;
            store.items = { { 1, -1, 3, 2, 4, 5, 6, -1 } };
            store.refresh_seconds = 7;
        });
    row<ZQCMD_CSC_LEAGUE_STORE_EXCHANGESC>("01 0002 00000003 00000004 01 61", [](auto& reply) {
        reply.result = 1;
        reply.value = 2;
        reply.gridid = 3;
        reply.remaining = 4;
        reply.text = "a";
    });
    // The request starts with the eight-byte league, and the reply below has a one-byte result in
    // its place. Type and level follow in both.
    row<ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPCS>(
        "0000000000000001 0002 0003", [](auto& body) { inOrder(body.league, body.building_type, body.level); });
    row<ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC>(
        "01 0002 0003", [](auto& body) { inOrder(body.result, body.building_type, body.level); });
    row<ZQCMD_CSC_LEAGUE_MAGICTREE_IRRIGATESC>(
        "01 0002 00000003", [](auto& body) { inOrder(body.done, body.count, body.seconds); });
    // The bytes are the same as for watering above, so the content alone cannot tell the two
    // replies apart.
    row<ZQCMD_CSC_LEAGUE_MAGICTREE_PICKPEACHSC>(
        "01 0002 00000003", [](auto& body) { inOrder(body.done, body.count, body.seconds); });
    row<ZQCMD_CSC_LEAGUE_STORE_LISTCS>("0000000000000001 0002", [](auto& body) { inOrder(body.league, body.type); });
    row<ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS>(
        "0000000000000001 0002 00000003", [](auto& body) { inOrder(body.league, body.type, body.gridid); });
}

TEST(Bytes, LeagueManagement)
{
    // The sixteen flags are all set, but there are eleven fields, so a set flag does not have to
    // bring bytes of its own. The notice is empty and still takes up its length 00, because its
    // flag is set.
    row<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("02 ffff"
                                      "00000001 00000002 00000003 00000004 00000005 0001 01 61 00"
                                      "00000006 00000007 01 09",
        [](auto& sync) {
            sync.present = { 0xFF, 0xFF };
            sync.base_level = 1;
            sync.total_prosperity = 2;
            sync.prosperity = 3;
            sync.unused = 4;
            sync.contribution = 5;
            sync.identity = eIdentity::elder;
            sync.name = "a";
            sync.type1_level = 6;
            sync.type2_level = 7;
            sync.red_points = { 9 };
        });
    // 0x24 sets the flags 2 and 5, for prosperity and identity. Here the flags follow the order of
    // the fields, counted from 0 at base_level. There is just one flag byte, so the count before
    // it is 01.
    row<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("01 24 00000003 0002", [](auto& sync) {
        sync.present = { 0x24 };
        sync.prosperity = 3;
        sync.identity = eIdentity::leader;
    });
    // inOrder fills ten fields, and 0xAA and 0x02 let through the flags 1, 3, 5, 7 and 9. The
    // bytes therefore hold the even numbers 2, 4, 6, 8 and 10. The 8 is the notice, a text, and so
    // it is 01 38.
    row<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("02 aa02 00000002 00000004 0006 01 38 0000000a", [](auto& sync) {
        sync.present = { 0xAA, 2 };
        inOrder(sync.base_level, sync.total_prosperity, sync.prosperity, sync.unused, sync.contribution, sync.identity,
            sync.name, sync.notice, sync.type1_level, sync.type2_level);
    });
    // The prayer numbers have two bytes, so -1 is ffff. The event has the same two-byte identity
    // as a member, with the leader as 0002.
    row<ZQCMD_CSC_LEAGUE_PRAY_LISTSC>(
        "00000001 00000002 02 0003 ffff 01 0000000000000004 01 61 0002 00000005", [](auto& list) {
            list.league_prayers = 1;
            list.own_prayers = 2;
            list.prayer_ids = { 3, -1 };
            list.events = { { 4, "a", eIdentity::leader, 5 } };
        });
    // eFirstMonster is 0006 on the wire. The monster is a single record, so it has no count before
    // it.
    row<ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC>("0000000000000001 0006 0002 00000003", [](auto& reply) {
        reply.value = 1;
        reply.monster = { eFirstMonster, 2, 3 };
    });
    row<ZQCMD_CSC_LEAGUE_PRAYCS>("0000000000000001 0002", [](auto& body) { inOrder(body.league, body.prayer_id); });
    row<ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS>(
        "0000000000000001 0002 03", [](auto& body) { inOrder(body.league, body.growth_index, body.mode); });
}

TEST(Bytes, LeagueTrial)
{
    // Boss and player are single records without a count, and just the guards between them have
    // one. The leading 00000000 is not set by the lambda. The -2 in the boss and the -1 values
    // show that these numbers are written as signed ones. The decimal numbers 13 to 19 of the
    // player are 0d to 13 in the bytes.
    row<ZQCMD_CSC_LEAGUE_TRIAL_INFOSC>("00000000 01 61 ffffffff 01 62"
                                       "00000001 00000002 00000003 fffffffe 00000005 00000006"
                                       "01 ffffffff 00000007 00000008 00000009 0000000a"
                                       "0000000b 0000000c"
                                       "0000000d 0000000e 0000000f 00000010 00000011 00000012 00000013",
        [](auto& trial) {
            trial.text = "a";
            trial.trial_time = -1;
            trial.notice = "b";
            trial.boss = { 1, 2, 3, -2, 5, 6 };
            trial.guards = { { -1, 7, 8, 9, 10 } };
            trial.guard_fight_limit = 11;
            trial.level = 12;
            trial.player = { 13, 14, 15, 16, 17, 18, 19 };
        });
    // Hits and ranking are separate lists with different records: a hit has two numbers after the
    // name, and a ranking entry has one. The own rank and damage follow without a count.
    row<ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC>("00000001 01 0000000000000002 01 61 00000003 ffffffff"
                                            "01 0000000000000004 01 62 fffffffe 00000005 00000006",
        [](auto& live) {
            live.sequence = 1;
            live.hits = { { 2, "a", 3, -1 } };
            live.ranking = { { 4, "b", -2 } };
            live.own_rank = 5;
            live.own_damage = 6;
        });
    // The result has four bytes here, unlike the one-byte results of the other league replies
    // above.
    row<ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC>("0001 00000002 01 61 00000003 00000004", [](auto& reply) {
        reply.type = eIspireType::super;
        reply.result = 2;
        reply.tip = "a";
        reply.inspire_skill = 3;
        reply.inspire_wait = 4;
    });
}
