/*
 * Pins the byte layout of the session messages and of records that are tested without a message
 * around them. Hex text and lambda must match field by field.
 */
#include "bytes.h"
#include "network/protocol/SessionMessages.h"
#include "network/protocol/SharedRecords.h"
#include "network/protocol/TestMessages.h"

using namespace CProto;
using wire::row;

TEST(Bytes, Session)
{
    row<ZQCMD_SC_KICKSC>("0007 0003 627965", [](auto& kick) {
        kick.kick_value = 7;
        kick.kick_text = "bye";
    });
    // The value 0x01020304 has four different bytes, so it proves that the high byte goes first.
    row<ZQCMD_SC_ENTER_WAITINGSC>("00000005 01020304", [](auto& queue) {
        queue.waiting_count = 5;
        queue.waiting_extra = 0x01020304;
    });
    // A test record starts with its length, including that byte. The empty one has 6 bytes of
    // fields and thus 07. The other has 14 and thus 0f.
    row<ZQCMD_SC_TESTSC>("0001 61 02 07 00000000 00 00 0f 00000009 02 0001 ffff 01 fffffffe", [](auto& test) {
        test.name = "a";
        test.tests = { {}, { .value = 9, .shorts = { 1, 0xFFFF }, .ints = { -2 } } };
    });
}

TEST(Bytes, SharedRecords)
{
    row<BattleReslutGeneral>("0102 1e 14 0009 01 0304 01 02 0003 04", [](auto& general) {
        general = { 0x0102, { 30, 20, 9, 1 }, 0x0304, { 1, 2, 3, 4 } };
    });
    row<DropItem>("0007 000003e9 01", [](auto& drop) { drop = { eRewardGift, 1001, 1 }; });
    row<ScoreRankItem>("01 0002 02 6162 00000003", [](auto& item) { item = { 1, 2, "ab", 3 }; });
    row<stQhtml>("0002 6869", [](auto& text) { text = "hi"; });
}
