// The most that messages may hold is part of the protocol: a peer that sends as much must be understood.
#include "bytes.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/ChatMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/PlayerSummaryMessages.h"
#include "network/protocol/RecallMessages.h"

using namespace CProto;

namespace {

// What stands before the count, and the highest count that is taken. Zeros follow, which make empty records.
template <class Record>
void most(std::string_view before, std::string_view count, size_t zeros = 1 << 18,
    std::source_location at = std::source_location::current())
{
    testing::ScopedTrace trace(at.file_name(), static_cast<int>(at.line()), "row");
    wire::Bytes bytes = wire::unhex(std::string(before) + std::string(count));
    const size_t lowByte = bytes.size() - 1;
    bytes.resize(bytes.size() + zeros);
    Record record;
    EXPECT_NO_THROW(wire::decodeFrom(bytes, record));
    ++bytes[lowByte];
    EXPECT_THROW(wire::decodeFrom(bytes, record), DecodeError);
}

}

TEST(Capacities, OneMoreIsRefused)
{
    most<stContainerGridData>("", "02");
    most<stContainerGridData>("02 00 08", "40");
    most<ZQCMD_SC_ITEMS_STATIC_SYNSC>("00000000 00", "00032000");
    most<ZQCMD_SC_EQUIPS_DISCARD_SYNSC>("", "01f4");
    most<ZQCMD_CSC_ITEM_OPERCS>("06 00 0000", "0040");
    most<ZQCMD_CSC_ITEM_OPERCS>("05 00 0000 00", "0040");
    most<ZQCMD_CSC_EQUIP_PIECE_COMPOSECS>("00", "05");
    most<ZQCMD_CSC_CHAT_LISTCS>("", "0a", 0);
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("", "32");
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("00", "32");
    most<ZQCMD_CSC_FRIENDINFO_LISTSC>("00 00", "32");
    most<ZQCMD_CSC_FRIENDEVENT_LISTSC>("", "001e");
    most<ZQCMD_CSC_FRIEND_NEWSC>("", "0014");
    most<ZQCMD_CSC_FRIEND_PRESENTLISTSC>("", "0064");
    most<stFriendDataProto>("0000000000000000 00 0000", "20");
    most<stFriendDataProto>("0000000000000000 00 0000 00 0000 0000 00000000 00 0000 0000 0000", "05");
    most<ZQCMD_CSC_GET_LEFT_FRIEND_LISTSC>("01", "32");
    most<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("", "08");
    most<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>("02 00 04", "08");
}
