/*
 * Pins the wire layout of exploration, tower, world map, reward and shop messages. As each row
 * fills a record and states its bytes, the rows for one message work best as a set: they vary a
 * result, state or mask and show which members then appear. Members that must stay out are often
 * given values on purpose, so a codec that sent them would produce extra bytes. When a condition
 * in a codec changes, look at all the rows for that message, not just the one that fails.
 */
#include "bytes.h"
#include "network/protocol/AppraisalMessages.h"
#include "network/protocol/DailyGrowingMessages.h"
#include "network/protocol/HoneyMessages.h"
#include "network/protocol/LimitedStoreMessages.h"
#include "network/protocol/PveMessages.h"
#include "network/protocol/RewardMessages.h"
#include "network/protocol/ScenarioMessages.h"
#include "network/protocol/TowerMessages.h"
#include "network/protocol/WanderingMessages.h"
#include "network/protocol/WorldBossMessages.h"

using namespace CProto;
using wire::inOrder;
using wire::row;

TEST(Bytes, Exploration)
{
    // Each stage record starts with a length that counts itself: 0e is 14, for that byte and the
    // 13 after it. The list in the second group is a mask. With 7 the elite stage sends all its
    // numbers; with an empty mask the hidden and award stages end after the address and a zero
    // count, so their length is 05 although the same numbers are set.
    row<ZQCMD_CSC_USEREXPLORE_FULLDATASC>("ff 00 0001 80 0002 0003 01 07 0001 ff"
                                          "0001 0e 01 02 03 01 07 02 00000004 05 ff 06"
                                          "0000 0001 05 01 02 04 00 0001 05 01 02 0a 00",
        [](auto& progress) {
            progress.version = -1;
            progress.stages = { 0x80 };
            progress.stars = { 0, 3 };
            progress.section_flags = { 7 };
            progress.map_flags = { 0xFF };
            progress.elite_stages = { { { 1, 2, 3 }, { { 7 }, 2, 4, 5, -1, 6 } } };
            progress.hidden_stages = { { { 1, 2, 4 }, { {}, 2, 4, 5, -1, 6 } } };
            progress.award_stages = { { { 1, 2, 10 }, { {}, 2, 4, 5, -1, 6 } } };
        });
    // The changed value 6 has bits 1 and 2 set, so map_flags and stages are sent, while
    // section_flags is set but stays out. Inside the stage, mask 2 lets through only the four-byte
    // 4 and drops 1, 5, 6 and 7. The length 0e again includes its own byte.
    row<ZQCMD_CSC_USEREXPLORE_SYNSC>("01 01 06 0001 ff 01 0e 01 02 03 01 02 03 00 01 02 00000004", [](auto& sync) {
        sync.version = 1;
        sync.changed = { 6 };
        sync.section_flags = { 1 };
        sync.map_flags = { 0xFF };
        sync.stages = { { { 1, 2, 3 }, { { 2 }, 1, 4, 5, 6, 7 }, 1, 2, SpecialStage::hidden, 0 } };
    });
    // The raw byte blocks have four-byte lengths here, so one byte is 00000001 aa and an empty
    // block is 00000000.
    row<ZQCMD_CSC_USEREXPLORE_RES_SYNSC>("00000001 00 00000001 aa 00000002 01 00000000", [](auto& tables) {
        tables.chapters = { 1, 0, { 0xAA } };
        tables.stages = { 2, 1, {} };
    });
    row<ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC>("01 02 05 03 04 05 00", [](auto& sync) {
        inOrder(sync.version, sync.kind);
        // Assigning through the base reference sets only the three address numbers and keeps the
        // rest of the sample at its defaults. Its mask is therefore empty, and the record is five
        // bytes long: 05 03 04 05 00.
        static_cast<StageAddress&>(sync.sample) = { 3, 4, 5 };
    });
    row<ZQCMD_CSC_USEREXPLORE_CHALLENGECS>("01 02 03", [](auto& body) { inOrder(body.chapter, body.map, body.stage); });
    row<ZQCMD_CSC_USEREXPLORE_CHALLENGE_BATCS>(
        "01 02 03", [](auto& body) { inOrder(body.chapter, body.map, body.stage); });
    row<ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC>("01 02", [](auto& body) { inOrder(body.spare, body.result); });
}

TEST(Bytes, Tower)
{
    // With running at 2 the progress and revival members have no place on the wire, so 07 08
    // follows the 02 directly. The next row sets running to 1, and five bytes, 01 02 03 04 05,
    // come in between.
    row<ZQCMD_QUERY_PROGRESSSC>("01 02 03 00000004 05 06 02 07 08 00000009", [](auto& reply) {
        reply.flag = 1;
        reply.skip = 2;
        reply.skip_fights = 3;
        reply.skip_cost = 4;
        reply.runs_left = 5;
        reply.runs_allowed = 6;
        reply.running = 2;
        reply.shown_value = 7;
        reply.shown_value2 = 8;
        reply.last_value = 9;
    });
    row<ZQCMD_QUERY_PROGRESSSC>("00 00 00 00000000 00 00 01 01 02 03 04 05 00 00 00000000", [](auto& reply) {
        reply.running = 1;
        reply.progress = { 1, 2, 3 };
        reply.revival_pending = 4;
        reply.revivals_used = 5;
    });
    // A request with resume set ends after its two bytes, so skip is given a value here to show
    // that it stays out. Without resume the skip byte follows, as 05 in the next row.
    row<ZQCMD_LEVEL_STARTCS>("0001", [](auto& request) { request.resume = request.skip = 1; });
    row<ZQCMD_LEVEL_STARTCS>("0000 05", [](auto& request) { request.skip = 5; });
    // With result 9 the reply ends after the position, and the story value is dropped. The row
    // after it has result 0 and goes on with the floor, an event count of 00 and the story.
    row<ZQCMD_LEVEL_STARTSC>("0009 00 02", [](auto& reply) {
        reply.result = 9;
        reply.position = 2;
        reply.story = 1;
    });
    row<ZQCMD_LEVEL_STARTSC>("0000 01 02 03 00 04",
        [](auto& reply) { inOrder(reply.extra, reply.position, reply.events.floor, reply.story); });
    row<ZQCMD_LEVEL_NEXTSC>("0004", [](auto& reply) {
        reply.result = 4;
        reply.story = 1;
    });
    // Result 18 (0012) leaves out the awards, even their count, but the event still follows. With
    // result 0 in the next row the award list comes before the event.
    row<ZQCMD_PROCESS_EVENTSC>("0012 03", [](auto& reply) {
        reply.result = 18;
        reply.awards = { {} };
        reply.event = 3;
    });
    row<ZQCMD_PROCESS_EVENTSC>("0000 01 0006 000000a3 02 03", [](auto& reply) {
        reply.awards = { { 6, 0xA3, 2 } };
        reply.event = 3;
    });
    // Holds eight events, each starting with its two-byte type. Types 0 and 7 send nothing more,
    // and the others send only their own data. Type 5 appears twice because its length varies: the
    // filled chest stops after ffffffff, while the zeroed one goes on with 17 and 18 (00000011
    // 00000012).
    row<ZQCMD_LEVEL_NEXTSC>("0000 02 08"
                            "0000"
                            "0001 00000001 00000002"
                            "0003 0000000000000003 0004 0005 01 61"
                            "0004 00000006 0007 01 00000008 00000009 0000000a 0000000b"
                            "0005 0000000c 01 0000 0000000d 01 0000000e 0000000f 00000010 ffffffff"
                            "0005 00000000 00 00000000 00000000 00000000 00000000 00000011 00000012"
                            "0006 00000013 00000014"
                            "0007"
                            "01",
        [](auto& reply) {
            const VmkEvPveData fight { 1, 2 };
            const VmkEvPvpData player { 3, 4, 5, "a" };
            const VmkEvAdvData adventure { 6, 7, { 8 }, 9, 10, 11 };
            const VmkEvTreasureChestData open { 12, { { 0, 13, 1 } }, 14, 15, 16, -1, 17, 18 };
            const VmkEvTreasureChestData guarded { 0, {}, 0, 0, 0, 0, 17, 18 };
            const VmkEvRandAwardData award { 19, 20 };
            reply.events.floor = 2;
            for (int type : { 0, 1, 3, 4, 5, 5, 6, 7 }) {
                // Picks the chest for the two events of type 5. The size is read before the push,
                // so it is 4 at the first of them, which gets the open chest, and 5 at the second,
                // which gets the guarded one. Adding a type earlier in the list would shift this.
                const bool first = reply.events.events.size() < 5;
                // Every event receives all five kinds of data, so the bytes prove that the type
                // alone selects what is written.
                reply.events.events.push_back(
                    { TowerEventType(type), fight, player, first ? open : guarded, adventure, award });
            }
            reply.story = 1;
        });
    row<ZQCMD_PROCESS_EVENTCS>("01 01 00000002", [](auto& body) {
        body.event = 1;
        body.values = { 2 };
    });
    row<ZQCMD_PVPDATA_SYNSC>("01 01 0000000000000002 0003 0004 01 61", [](auto& body) {
        body.opponents = { { 1, { 2, 3, 4, "a" } } };
    });
    row<ZQCMD_VMK_EXCHANGESC>("0001 02 03", [](auto& body) { inOrder(body.result, body.exchange, body.left); });
    // The two-number list lies between rank_rewards and open on the wire, so the 3 given to open
    // comes after 02 0405.
    row<ZQCMD_VMK_EXCHANGE_QUERYSC>("00000001 0002 02 0405 03", [](auto& body) {
        inOrder(body.yesterdays_rank, body.rank_rewards, body.open);
        body.left = { 4, 5 };
    });
}

TEST(Bytes, WorldMap)
{
    // The leading 00 is a member left unset. Each nested list has a one-byte count, also where its
    // elements are records, as in 01 0006 0003 00000007 0008, where 0003 is the date type.
    row<ZQCMD_SC_SCENARIO_SYNSC>("00 01 02 03 01"
                                 "04 01 03 02 0005 ffff 01 0006 0003 00000007 0008 0009 01 000000000000000a 000b",
        [](auto& sync) {
            sync.boss_events = 1;
            sync.story_events = 2;
            sync.date_events = 3;
            sync.scenarios = { { 4, { 3 }, { 5, -1 }, { { 6, eScenarioType::date, 7, 8 } }, 9, { { 10, 11 } } } };
        });
    // Time left may be negative: -600 is sent as fffffda8. The ranking closes the message with its
    // own four numbers and then a counted list.
    row<ZQCMD_CSC_BOSS_LISTSC>("01 00000001 01 61 0002 00000003 ffffffff 00000005 01 00000006 01 63 01 64"
                               "fffffda8 00000001 00000002 00000003 00000004"
                               "00000001 00000007 ffffffff 00000008 01 0000000000000009 01 62 0000000a",
        [](auto& reply) {
            reply.bosses = { { 1, "a", 2, 3, -1, 5, { 6 }, "c", "d" } };
            reply.time_left = -600;
            reply.fights_used = 1;
            reply.fights_allowed = 2;
            reply.rest_time = 3;
            reply.price = 4;
            reply.ranking = { 1, 7, -1, 8, { { 9, "b", 10 } } };
        });
    row<ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC>("0001 0002 01 00000003 00000004 00000005 ffffffff 00000000", [](auto& sync) {
        sync.fights = 1;
        sync.total = 2;
        sync.stages = { { 3, 4, 5, -1, 0 } };
    });
    row<ZQCMD_CSC_GET_DROPCS>("0001 0002", [](auto& body) { inOrder(body.scenario, body.drop); });
    row<ZQCMD_CSC_GET_DROPSC>("01 0002", [](auto& body) { inOrder(body.result, body.drop); });
    row<ZQCMD_CSC_GET_FRIEND_DROPCS>(
        "0001 0000000000000002 0003", [](auto& body) { inOrder(body.scenario, body.friend_guid, body.drop); });
    row<ZQCMD_CSC_GET_FRIEND_DROPSC>("01 0002 0000000000000003 01 34",
        [](auto& body) { inOrder(body.result, body.drop, body.friend_guid, body.message); });
    row<ZQCMD_CSC_BOSS_BATTLESC>("00000001 0002 01 33 00000004 00000005 00000006", [](auto& body) {
        inOrder(body.boss, body.result, body.message, body.fights_used, body.rest_time, body.own_damage);
    });
    row<ZQCMD_CSC_BOSS_CNTSC>("00000001 01 32 00000003 00000004 00000005",
        [](auto& body) { inOrder(body.result, body.message, body.value, body.fights_allowed, body.price); });
    row<ZQCMD_CSC_YUNYOU_PKCS>("00000001 00000002", [](auto& body) { inOrder(body.stage, body.difficulty); });
    row<ZQCMD_CSC_YUNYOU_REFRESHCS>("00000001 00000002", [](auto& body) { inOrder(body.stage, body.difficulty); });
}

TEST(Bytes, Rewards)
{
    // Here present stays empty and sends only its count, the last 00. The charge and card members
    // are set to show that they are not sent without their bits.
    row<ZQCMD_REWARD_SYNCSC>("00 01 81 00", [](auto& sync) {
        sync.menus_on = { 0x81 };
        sync.first_charge = 1;
        sync.monthly_card_days = 1;
    });
    // Each bit of present admits one part. 0x55 has bits 0, 2, 4 and 6: the first and third menus,
    // first_charge with charged_gold, and purchased. The second menu, filled with 9, and
    // second_charge with its 6 must not appear.
    row<ZQCMD_REWARD_SYNCSC>("00 00 01 55 01 01 00 01 02 01 03 04 00000005 07", [](auto& sync) {
        sync.present = { 0x55 };
        sync.menus = { { { { 1 }, {} }, { { 9 }, { 9 } }, { { 2 }, { 3 } }, {} } };
        sync.first_charge = 4;
        sync.charged_gold = 5;
        sync.second_charge = 6;
        sync.purchased = 7;
    });
    // Covers the bits the row above leaves clear: 0xEA is bits 1, 3, 5, 6 and 7. The second menu
    // is admitted but empty and sends 00 00, so a set bit always costs bytes. Bit 7 brings the
    // monthly card and its days, where -1 is ff.
    row<ZQCMD_REWARD_SYNCSC>("00 00 01 ea 00 00 01 01 00 0002 03 00 01 04 ff", [](auto& sync) {
        sync.present = { 0xEA };
        sync.menus[3].earned = { 1 };
        sync.second_charge = 2;
        sync.purchased = 3;
        sync.monthly_card.claimed = { 4 };
        sync.monthly_card_days = -1;
    });
    row<ZQCMD_GET_REWARDCS>("0001 02", [](auto& body) { inOrder(body.type, body.entry); });
}

TEST(Bytes, ActivityShops)
{
    row<ZQCMD_JTJB_NEW_INFO_QUERYSC>(
        "00000001 00000002 ffffffff 01 0000000000000003 01 61 0000000000000004 00000005 00000006", [](auto& reply) {
            reply.score = 1;
            reply.score_left = 2;
            reply.rank_rate = -1;
            reply.log = { { 3, "a", 4, 5, 6 } };
        });
    // A result of 1 ends the message, so the changed list is left out together with score_left.
    // The next row shows both after result 0.
    row<ZQCMD_JTJB_EXCHANGESC>("0001", [](auto& reply) {
        reply.result = 1;
        reply.changed = { {} };
    });
    row<ZQCMD_JTJB_EXCHANGESC>(
        "0000 00000001 01 02 03 00000004 00000005 00000006 01 61 00000007 08 09 0a 0b", [](auto& reply) {
            reply.score_left = 1;
            reply.changed = { { 2, 3, 4, 5, 6, "a", 7, 8, 9, 10, 11 } };
        });
    // State 2 ends after the value; state 3 in the next row adds the turnover. That has three
    // 13-byte entries, of which only the first is filled and the others are still sent as zeros,
    // then a ten-byte group (6, 7, 8) and the value 9.
    row<ZQCMD_JTJB_INFO_QUERYSC>("0002 00000001", [](auto& reply) {
        reply.state = 2;
        reply.value = 1;
    });
    row<ZQCMD_JTJB_INFO_QUERYSC>("0003 00000000 0001 0002 00000003 00000004 05 0000 0000 00000000 00000000 00"
                                 "0000 0000 00000000 00000000 00 0006 00000007 00000008 00000009",
        [](auto& reply) {
            reply.state = 3;
            reply.turnover = { { { { 1, 2, 3, 4, 5 } } }, { 6, 7, 8 }, 9 };
        });
    row<ZQCMD_JTJB_TURNOVERSC>("0001", [](auto& reply) { reply.result = reply.value = 1; });
    // The 49 zero bytes are the blank turnover before its value: three entries of 13 bytes make
    // 39, and the group after them adds 10. The factor 2 is for two hex digits per byte.
    row<ZQCMD_JTJB_TURNOVERSC>("0000" + std::string(2 * 49, '0') + "00000001 00000002", [](auto& reply) {
        reply.turnover.value = 1;
        reply.value = 2;
    });
    // The result is not set here and goes out as ffff, and the bonuses stay out with it. That is
    // why the later row for this message has to set the result to 0 before its list appears.
    row<ZQCMD_DLGRW_ACCEPT_BONUSSC>("ffff", [](auto& reply) { reply.bonuses = { {} }; });
    row<ZQCMD_QUERY_OKISC>("02 0001 00000005", [](auto& reply) {
        reply.windows = { 0, 1 };
        reply.vigor = 5;
    });
    // Minus one appears in two widths in this entry, as ffffffff among the first numbers and as
    // ffff in the last list.
    row<ZQCMD_CSC_TIMELIMIT_STORE_BUYSC>("00 00000001 01 61 0002 00000002 ffffffff 00000003 00000004 00000005"
                                         "01 0006 00000007 00000008 01 0000000000000009 01 62 ffff 000a 01 63",
        [](auto& reply) {
            reply.entry = { 1, "a", ButtonStatus::disabled, 2, -1, 3, 4, 5, { { 6, 7, 8 } },
                { { 9, "b", -1, 10, "c" } } };
        });
    row<ZQCMD_CSC_ITEM_LISTSC>("01 0001 00000002 00000003 04", [](auto& body) { body.items = { { 1, 2, 3, 4 } }; });
    row<ZQCMD_DLGRW_ACCEPT_BONUSSC>("0000 01 01 0002", [](auto& body) {
        body.result = 0;
        body.bonuses = { { 1, 2 } };
    });
    row<ZQCMD_DLGRW_BONUS_LISTSC>("01 01 02 0003", [](auto& body) {
        body.value = 1;
        body.bonuses = { { 2, 3 } };
    });
    row<ZQCMD_CSC_TIMELIMIT_STORE_INFOSC>(
        "01 01 32 01 33 00", [](auto& body) { inOrder(body.first, body.description, body.time_text); });
}
