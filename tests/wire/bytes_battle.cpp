/*
 * Pins the bytes of a complete battle record and a battle result, and checks how battle flags are
 * looked up. The record is a set of flat lists (fights, skills, turns and so on) followed by nodes
 * that give a kind and an index. The samples put at least one element in these lists, so a wrong
 * count width shifts all that follows and fails the row.
 */
#include "bytes.h"
#include "network/protocol/BattleRecordMessages.h"
#include "network/protocol/BattleResultMessages.h"

using namespace CProto;
using wire::row;

TEST(Bytes, BattleRecord)
{
    // Count widths differ even within one skill: attackers and defenders have one-byte counts,
    // impacters and summoned two-byte ones. Hit values are signed, so -50 is ffffffce.
    row<ZQCMD_SC_BATTLESC>("0001 00000002 01 02 01 0003 04 00000064 ffffffff 01 01 0000000000000007 01 09 01 02"
                           "0001 01 02 0000000a 0000000b 02 00ff 0001 0000" // fights
                           "0001 00002711 ffffffff 0f 00000064" // generals
                           "0001 00000005 01 00 00000064 00000000 01 10 32 01 0f 00000032 ffffffce 02 0004 05" // skills
                           "0001 00 01 00000008 0f 00000032 00000000 00 06 02 0aff 02 00000001 00000002 0001 0000"
                           "0001 01 0001 01 01 0f 07 0001 02 000f" // rounds, turns, attack orders
                           "0001 0001 01 00 01 0f 02 645a 02 00000001 00000002" // joint attacks
                           "0002 00 0000 05 0000" // the order of fights, skills, rounds and so on
                           "01 01 00000001 00000002 00000003 0001 01 02 00 0001 00000009 0000000a",
        [](auto& battle) {
            battle.type = eBattleType::player;
            ProtoBattleField& field = battle.field;
            field.stage = 2;
            field.result = { 1, 2, { { 3, 4, 100, -1 } } };
            field.camps = { { { 7 } } };
            field.flags = { 9 };
            field.total_fights = 1;
            field.total_turns = 2;
            field.fights = { { 1, { 10, 11 }, { 0, -1 }, { 0 } } };
            field.generals = { { 10001, -1, 15, 100 } };
            // Designated initializers must keep the declaration order of the record, so moving a
            // member there breaks this call.
            field.skills.push_back({ .skill = 5,
                .attackers = { { 0, { 100, 0, { 0x10 }, 50 } } },
                .defenders = { { 15, { 50, -50, { 0, 4 }, 5 } } },
                .impacters = { { 0, { 8 }, 15, { 50, 0, {}, 6 } } },
                .rage = { 10, -1 },
                .score = { 1, 2 },
                .summoned = { 0 } });
            field.rounds = { { 1 } };
            field.turns = { { 1, { { 15, 7 } } } };
            field.attack_orders = { { { 0, 15 } } };
            field.joint_attacks.push_back({ { { { 0 }, { 15 }, { 100, 90 }, { 1, 2 } } } });
            // Kind and index together locate an element: 00 0000 is the first fight and 05 0000
            // the first joint attack.
            field.nodes = { { ProtoBattleFightNode::fight, 0 }, { ProtoBattleFightNode::jointAttack, 0 } };
            field.pets.sides.push_back({ { { 1, 2, 3 } } });
            field.pets.actions = { { 1, 2, 0, 1, 9, 10 } };
        });
}

TEST(Bytes, BattleResult)
{
    // A level group takes 1, 1, 2 and 1 bytes, so { 30, 20, 9, 1 } is 1e 14 0009 01. The player
    // has one such group, and the general has two.
    row<ZQCMD_SC_BATTLE_RESULTSC>(
        "0004 02 00000001 01 01 0002 02 6162 00000003 00000004 1e 14 0009 01 00000005 06 ffff"
        "01 0102 1e 14 0009 01 0304 01 02 0003 04 01 0007 000003e9 01 00000007 00000008 00000009",
        [](auto& battle) {
            battle.type = eBattleType::tower;
            battle.result = 2;
            battle.total_score = 1;
            battle.score_ranks = { { 1, 2, "ab", 3 } };
            battle.reward_exp = 4;
            battle.player_level = { 30, 20, 9, 1 };
            battle.reward_money = 5;
            battle.extra = 6;
            battle.general_exp_add = -1;
            battle.generals = { { 0x0102, { 30, 20, 9, 1 }, 0x0304, { 1, 2, 3, 4 } } };
            battle.drops = { { eRewardGift, 1001, 1 } };
            battle.reputation = 7;
            battle.stage = 8;
            battle.total_damage = 9;
        });
}

TEST(BattleRecord, FlagsCountFromTheLastByte)
{
    const List<uint8_t> flags = { 1, 9 };
    // Index 0 is the lowest bit of the last byte. The 9 there has bits 0 and 3 set; index 8 moves
    // to the byte before it, and 16 lies past the front and reads as false.
    for (auto [index, set] : { std::pair { 0, true }, { 1, false }, { 3, true }, { 8, true }, { 16, false } })
        EXPECT_EQ(battleFlag(flags, index), set) << index;
    EXPECT_FALSE(battleFlag({}, 0));
}
