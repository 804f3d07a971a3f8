// The maximum sizes of lists and texts are part of the protocol. A list or text of the maximum size must be accepted,
// and a larger one must be refused.
#include "bytes.h"
#include "messages.h"

using namespace CProto;

namespace {

// Two hex digits make one byte, so a length given here is in bytes: zeros(24) is 48 digits.
std::string zeros(size_t bytes)
{
    return std::string(2 * bytes, '0');
}

// Checks that `count` is the highest number of entries that is accepted. `before` contains the bytes before the count.
// After the count come zeros, which are decoded as empty records.
template <class Record>
void most(std::string_view before, std::string_view count, size_t padding = 1 << 18,
    std::source_location at = std::source_location::current())
{
    // The default argument for `at` is evaluated where `most` is called, so a failure names the
    // row in the test, not this function.
    testing::ScopedTrace trace(at.file_name(), static_cast<int>(at.line()), "row");
    wire::Bytes bytes = wire::unhex(std::string(before) + std::string(count));
    // The count's index must be taken before the padding is added. Counts are stored with the high
    // byte first, so the last byte is the low one.
    const size_t lowByte = bytes.size() - 1;
    // Without the padding, the larger count could fail merely because the message ends too early,
    // which would prove nothing about the limit.
    bytes.resize(bytes.size() + padding);
    Record record;
    EXPECT_NO_THROW(wire::decodeFrom(bytes, record));
    // Raises the count by one, for example 0400 to 0401. There is no carry into the next byte, so
    // a limit whose low byte is ff can't be tested this way.
    ++bytes[lowByte];
    EXPECT_THROW(wire::decodeFrom(bytes, record), DecodeError);
}

}

TEST(Capacities, Account)
{
    most<ZQCMD_SC_KICKSC>("0000", "0400");
    most<ZQCMD_CSC_PUBLICYCS>("", "0400");
    most<stConnectInfo>("", "0040");
    most<stDataVersion>("", "0010");
    most<stDataVersion>("0000", "0040");
    most<ZQCMD_CREATECHARCS>("", "0020");
    most<ZQCMD_CREATECHARSC>("00", "0040");
    most<ZQCMD_NEWBIE_GUIDE_SYNSC>("00 0000", "08");
    // The bytes before the count differ in these three rows, and so do the lists that are reached.
    // Their limits are 8, 32 and 100, and the middle count takes two bytes.
    most<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000", "08");
    most<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000 01 01", "0020");
    most<ZQCMD_CSC_USERINFO_SYNSC>("00 00000000 03 000001", "64");
    most<ZQCMD_CSC_ENCHANTMENT_ARTIFICECS>("", "012c");
}

TEST(Capacities, Heroes)
{
    // The 4 in `beforeFates` stands for the one-byte counts of the four lists tested first, all
    // empty here. With the other 24 + 50 bytes, the next count is at offset 78.
    const std::string beforeAttributes = zeros(24), beforeFates = zeros(24 + 4 + 2 * 25);
    most<stGeneralData>(beforeAttributes, "05");
    // Each further 00 is the previous list's count, left empty, so that the next byte is the count
    // of the following list.
    most<stGeneralData>(beforeAttributes + "00", "05");
    most<stGeneralData>(beforeAttributes + "00 00", "06");
    most<stGeneralData>(beforeAttributes + "00 00 00", "07");
    most<stGeneralData>(beforeFates, "06");
    most<stGeneralData>(beforeFates + zeros(16), "05");
    most<stBattleArray>("", "05");
    most<stBattleArrayGeneral>(zeros(6), "04");
    most<stBattleArrayGeneral>(zeros(7), "04");
    most<ZQCMD_SC_USERGENERAL_BATTLEARRAYSC>("00 00 00", "20");
    most<ZQCMD_SC_BATTLE_RESULTSC>(zeros(24), "05");
    most<ZQCMD_CSC_GENERAL_PRACTICESC>("0000 0000", "05");
    most<ZQCMD_CSC_CARDLOTTERY_10_DRAWSC>("0000", "0a");
    most<ZQCMD_CSC_CHAT_STORYSC>("00", "01");
    most<ZQCMD_SC_EMOTION_SYNCSC>("00", "02");
    most<ZQCMD_SC_EMOTION_SYNCSC>("00 01 02", "0d");
    most<stAdmireInfo>(zeros(10), "03");
    most<stAdmireInfo>(zeros(11), "04");
    most<stAdmireInfo>(zeros(12), "04");
    // 0x80 is 128, so the one-byte count must be read as unsigned.
    most<ZQCMD_SC_PET_LISTSC>("", "80");
    most<ZQCMD_SC_PET_LISTSC>("00", "80");
    most<PetGrid>(zeros(15), "05");
    most<PetGrid>(zeros(24 + 29), "08");
    most<ZQCMD_CSC_GENERALTRAVEL_FATELISTSC>("0000", "32");
    most<ZQCMD_CSC_SKILL_DATASC>("00 00", "80");
    most<ZQCMD_CS_ASK_SKILL_LEVELUPCS>(zeros(8), "05");
    most<ZQCMD_CSC_SKILL_SOLDCS>("", "80");
}

TEST(Capacities, Adventures)
{
    most<stActivityCommand>("0000", "40");
    most<stActivityCommand>("0000 00", "0a");
    most<stActivityCommand>("0000 00 00", "05");
    most<stActivityRetCommand>("0000 00 00", "0a");
    most<ZQCMD_CSC_ACTIVITY_COMMANDSC>(zeros(8), "40");
    most<ZQCMD_CSC_DAILYMISSION_QUERYSC>("00 0000", "01");
    most<VmkEvSeq>("00", "40");
    most<VmkEvTreasureChestData>(zeros(4), "0a");
    most<VmkEvAdvData>(zeros(6), "04");
    most<ZQCMD_PROCESS_EVENTCS>("00", "0a");
    most<ZQCMD_CSC_BOSS_LISTSC>("", "05");
    most<ZQCMD_JTJB_NEW_INFO_QUERYSC>(zeros(12), "32");
    most<JtjbLog>(zeros(8), "20");
}

TEST(Capacities, ItemsAndFriends)
{
    most<stContainerGridData>("", "02");
    most<stContainerGridData>("02 00 08", "40");
    // This is the largest limit here, 204800 entries. The default padding of 262144 bytes is
    // enough for it at one byte per entry; a higher limit may need more.
    most<ZQCMD_SC_ITEMS_STATIC_SYNSC>("00000000 00", "00032000");
    most<ZQCMD_SC_EQUIPS_DISCARD_SYNSC>("", "01f4");
    most<ZQCMD_CSC_ITEM_OPERCS>("06 00 0000", "0040");
    most<ZQCMD_CSC_ITEM_OPERCS>("05 00 0000 00", "0040");
    most<ZQCMD_CSC_EQUIP_PIECE_COMPOSECS>("00", "05");
    // With no padding, the message ends at the count. Ten announced entries must be accepted
    // although none follow, and eleven must still be refused.
    most<ZQCMD_CSC_CHAT_LISTCS>("", "0a", 0);
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("", "32");
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("00", "32");
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("00 00", "32");
    most<ZQCMD_CSC_FRIENDEVENT_LISTSC>("", "001e");
    most<ZQCMD_CSC_FRIEND_NEWSC>("", "0014");
    most<ZQCMD_CSC_FRIEND_PRESENTLISTSC>("", "0064");
    most<stFriendDataProto>("0000000000000000 00 0000", "20");
    // The 00 after the first 11 bytes is the count from the row above, here for an empty list.
    // Another 15 bytes lead to this one.
    most<stFriendDataProto>("0000000000000000 00 0000 00 0000 0000 00000000 00 0000 0000 0000", "05");
    most<ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC>("01", "32");
    most<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("", "08");
    most<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("02 00 04", "08");
}
