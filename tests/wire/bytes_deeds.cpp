/*
 * Checks short messages made of plain numbers by decoding known bytes, comparing the members with
 * their places and encoding the record again. The macro turns a list of members into a lambda that
 * ties them, and the template does the three checks. A new row needs the members in wire order and
 * bytes that count up from 1.
 */
#include "bytes.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/ContestMessages.h"
#include "network/protocol/DivinationMessages.h"
#include "network/protocol/FriendMessages.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "network/protocol/GodGeneralMessages.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/LeagueMessages.h"
#include "network/protocol/PetMessages.h"
#include "network/protocol/RankMessages.h"
#include "network/protocol/SkillMessages.h"
#include "network/protocol/TitleMessages.h"
#include "network/protocol/TowerMessages.h"

#include <tuple>

using namespace CProto;

namespace {

// The members' values are their places on the wire: 1, 2, 3...
template <class Record>
void numbered(std::string_view bytes, auto members, std::source_location at = std::source_location::current())
{
    // The checks below sit in one template, so a failure would point at the same lines for every
    // record. The trace adds the caller's position, which the default argument takes at the call.
    testing::ScopedTrace trace(at.file_name(), static_cast<int>(at.line()), "numbered");
    Record record;
    EXPECT_EQ(wire::decodeFrom(wire::unhex(bytes), record), 0u);
    // The lambda is mutable so that the counter survives from one member to the next. The fold
    // runs from left to right and stops at the first mismatch: for 0001 00000002 the members must
    // read 1 and then 2.
    auto areInOrder = [number = 0](auto&... member) mutable { return ((int(member) == ++number) && ...); };
    EXPECT_TRUE(std::apply(areInOrder, members(record)));
    // Encoding back proves the writing side. It can't replace the check above, because two members
    // swapped in both directions would still give the same bytes.
    EXPECT_EQ(wire::encoded(record), wire::unhex(bytes));
}

}

// The stand-in shares our records, so only these bytes tell when two numbers have changed places.
TEST(Bytes, DeedsOfNumbers)
{
// The members are written as r.name because r is the lambda's parameter. The tie holds references
// into the record, which lives in the template until the checks are done.
#define NUMBERED(record, bytes, ...) numbered<record>(bytes, [](auto& r) { return std::tie(__VA_ARGS__); })
    NUMBERED(ZQCMD_CSC_RANKLISTCS, "0001 0002", r.scope, r.kind);
    NUMBERED(ZQCMD_CSC_TITLE_USECS, "01 0002", r.op, r.index);
    NUMBERED(ZQCMD_CSC_ITEM_2_EXPCS, "00000001 0002 00000003", r.itemid, r.general_index, r.count);
    NUMBERED(ZQCMD_CSC_GENERAL_ADD_ADDITION_FATECS, "0001 00000002 00000003", r.general_id, r.fate, r.card);
    // Both members are four bytes wide, so swapping them would keep the length and show only in
    // the values.
    NUMBERED(ZQCMD_CS_SKILL_ONCS, "00000001 00000002", r.position, r.skill);
    NUMBERED(ZQCMD_CSC_TRAININGCS, "0001 02 03", r.general_id, r.type, r.times);
    NUMBERED(ZQCMD_CSC_PET_SET_STATECS, "0001 0002", r.grid_id, r.state);
    NUMBERED(ZQCMD_CSC_FRIEND_OPCS, "0001 0000000000000002", r.opType, r.guid);
    NUMBERED(ZQCMD_CSC_FRIEND_GET_PRESENTCS, "0001 0000000000000002", r.all, r.guid);
    NUMBERED(ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPCS, "0000000000000001 0002 0003", r.league, r.building_type, r.level);
    NUMBERED(ZQCMD_CSC_LEAGUE_APPLYCS, "0000000000000001 0002", r.league, r.option);
    NUMBERED(
        ZQCMD_CSC_LEAGUE_APPLICANTS_OPTCS, "0000000000000001 0000000000000002 0003", r.league, r.applicant, r.option);
    NUMBERED(ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS, "0000000000000001 0002 00000003", r.league, r.type, r.gridid);
    NUMBERED(ZQCMD_CSC_LEAGUE_PRAYCS, "0000000000000001 0002", r.league, r.prayer_id);
    NUMBERED(ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS, "0000000000000001 0002 03", r.league, r.growth_index, r.mode);
    NUMBERED(
        ZQCMD_CSC_GENERAL_PRESENTCS, "00000001 00000002 00000003 0004", r.general_id, r.present, r.table_index, r.type);
    NUMBERED(ZQCMD_CSC_PRESENT_SHOPCS, "00000001 0002", r.present, r.general_id);
    NUMBERED(ZQCMD_CSC_GENERAL_GAME_ENDCS, "0001 00000002 00000003", r.general_id, r.token, r.masked_score);
    NUMBERED(ZQCMD_CSC_PINJIAN_FIGHTCS, "0001 0000000000000002 0003", r.rank, r.rival_guid, r.rival_rank);
    NUMBERED(ZQCMD_CSC_HDX_GET_REWARDCS, "01 0000000000000002", r.rewardType, r.friendGuid);
    NUMBERED(ZQCMD_CSC_HDX_DIVINATION_USECS, "01 02", r.hdxType, r.accept);

    // Here the value comes before the result, the reverse of the exchange reply two rows down.
    NUMBERED(ZQCMD_SC_RET_SKILL_LEVELUPSC, "00000001 02", r.value, r.result);
    NUMBERED(ZQCMD_SC_RET_PET_SKILL_LEVELUPSC, "00000001 02", r.value, r.result);
    NUMBERED(ZQCMD_VMK_EXCHANGESC, "0001 02 03", r.result, r.exchange, r.left);
    NUMBERED(ZQCMD_CSC_HDX_DIVINATIONSC, "01 02 0000000000000003", r.divinationRet, r.goldFlag, r.fightFriendGuid);
    // Five members of equal width follow each other, so nothing but the values 1 to 5 tells them
    // apart.
    NUMBERED(ZQCMD_CSC_GOD_GENERAL_INFOSC, "00000001 00000002 00000003 00000004 00000005", r.leftTime, r.freeLeftTime,
        r.drawTimes, r.score, r.rewardTaken);
#undef NUMBERED
}
