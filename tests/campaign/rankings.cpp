/*
 * Sends rank lists and progress updates to the rank manager and checks who is listed, in what
 * order, and which place and value the player gets. The fixture builds the other players with
 * falling values, so the player's place follows from the own value a test picks. Later replies
 * build on the lists that earlier ones left, which makes the order of the calls part of each test.
 */
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/people/FriendManager.h"
#include "network/protocol/FriendMessages.h"
#include "tests/campaign/campaign.h"

using namespace CProto;

namespace {

using Guids = std::vector<uint64_t>;

class RankingTest : public ServedTest {
protected:
    // The first of the values is one more than rank_value, so a test can tell which of the two was
    // read.
    static RankInfo entry(uint64_t guid, int64_t value)
    {
        RankInfo info;
        info.guid = guid;
        info.rank_value = value;
        info.values = { int(value) + 1 };
        return info;
    }
    // Returns other players with the guids 1, 2, 3 and so on, and the values 90, 80, 70 and so on.
    static List<RankInfo, uint16_t> others(int count)
    {
        List<RankInfo, uint16_t> entries;
        for (int place = 1; place <= count; ++place)
            entries.push_back(entry(uint64_t(place), 100 - 10 * place));
        return entries;
    }
    // The player's value and place are set independently, so a test can have the server tell a
    // place that doesn't fit the list.
    void tellList(RankScope scope, RankKind kind, int count, int64_t ownValue, int ownPlace, uint32_t limit = 4)
    {
        ZQCMD_CSC_RANKLISTSC reply;
        reply.scope = scope;
        reply.kind = kind;
        reply.limit = limit;
        reply.entries = others(count);
        reply.own = entry(kPlayer, ownValue);
        reply.own_place = ownPlace;
        tell(reply);
    }
    void tellProgress(int64_t ownValue, int count = 0)
    {
        ZQCMD_SC_UPDATERANK_AFTER_PVESC update;
        update.own = entry(kPlayer, ownValue);
        update.entries = others(count);
        tell(update);
    }
    Guids listed(RANK_TYPE type)
    {
        Guids guids;
        for (auto& info : ranks->ranklist(type))
            guids.push_back(info.guid);
        return guids;
    }

    RankManager* ranks = RankManager::Instance();
};

}

TEST_F(RankingTest, ThePlayerIsSortedIntoAListThatHasRoom)
{
    EXPECT_EQ(ranks->getServerRankbyType(kServerCombatRank), -1);
    // The limit is 4. Six others fill the list, so 85 isn't inserted and the told place 2 stands.
    // Among three others, 85 goes between 90 and 80, and the place becomes 2 instead of the told
    // 9. The cases depend on their order: a reply without others reuses the 1, 2 and 3 of the case
    // before.
    struct {
        int others, value, toldPlace;
        Guids list;
        int place;
    } cases[] = {
        { 4, 5, 70, { 1, 2, 3, 4 }, 70 },
        { 6, 85, 2, { 1, 2, 3, 4 }, 2 },
        { 3, 85, 9, { 1, kPlayer, 2, 3 }, 2 },
        { 0, 95, 1, { kPlayer, 1, 2, 3 }, 1 }, // the server lists no others, because only the player has moved
        { 0, 5, 8, { 1, 2, 3 }, 8 },
        { 2, 5, -1, { 1, 2, kPlayer }, -1 },
    };
    for (auto& [count, value, toldPlace, list, place] : cases) {
        tellList(RankScope::server, RankKind::combat, count, value, toldPlace);
        EXPECT_EQ(listed(kServerCombatRank), list) << count << ' ' << toldPlace;
        EXPECT_EQ(ranks->getServerRankbyType(kServerCombatRank), place);
        EXPECT_EQ(ranks->getServerValuebyType(kFriendCombatRank), value + 1);
    }
    EXPECT_EQ(ranks->getRankInfoByGuid(kServerCombatRank, 2).rank_value, 80);

    tellList(RankScope::friends, RankKind::combat, 4, (int64_t(1) << 32) + 5, 3);
    // Four friends fill the list without the player, and the place is 0 rather than the told 3.
    EXPECT_EQ(ranks->getServerRankbyType(kFriendCombatRank), 0);
    // The own value is cut to its low 32 bits, which leaves 5. The first of the values would have
    // given 6.
    EXPECT_EQ(ranks->getServerValuebyType(kServerCombatRank), 5);
    tellList(RankScope::server, RankKind::pve, 5, 0, 6, UINT32_MAX);
    EXPECT_EQ(ranks->getRankCnt(kServerPveRank), 6) << "a negative limit is none";

    logIn();
    EXPECT_TRUE(listed(kServerCombatRank).empty());
    EXPECT_EQ(std::pair(ranks->getListExpectNum(), ranks->getServerValuebyType(kServerPveRank)), std::pair(50, 0));
}

TEST_F(RankingTest, TheGodListKeepsTheServersOrder)
{
    // The own value 1000 beats the others' 90, yet the player goes to the told place and isn't
    // sorted. Places 0 and -1 leave the player out.
    struct {
        int place;
        Guids list;
    } cases[] = { { 3, { 1, 2, kPlayer, 3 } }, { 4, { 1, 2, 3, kPlayer } }, { 0, { 1, 2, 3 } }, { -1, { 1, 2, 3 } } };
    for (auto& [place, list] : cases) {
        tellList(RankScope::server, RankKind::god, 3, 1000, place);
        EXPECT_EQ(listed(kGodRank), list) << place;
        EXPECT_EQ(ranks->getServerRankbyType(kGodRank), place);
    }
    // A god list for friends sets the expected number to 9 but leaves the three entries alone.
    tellList(RankScope::friends, RankKind::god, 1, 0, 1, 9);
    EXPECT_EQ(std::pair(ranks->getRankCnt(kGodRank), ranks->getListExpectNum()), std::pair(3, 9));
}

TEST_F(RankingTest, TheTowerKeepsItsOwnListAndLimit)
{
    struct Tower : TowerRankListener {
        void setRankLimit(int count) override { limit = count; }
        void parseZQCMD_CSC_RANKLIST(std::span<const RankInfo> list, const RankInfo&, int) override
        {
            entries += list.size();
        }
        int limit = 0;
        size_t entries = 0;
    } tower;
    ranks->setTowerListener(&tower);
    tellList(RankScope::server, RankKind::tower, 3, 85, 2, 20);
    // The friends' reply passes on its limit 2 but not its entries, or the sum would be 3 + 5 = 8.
    // The player's 75 ranks behind 90 and 80, which gives place 3 in spite of the limit and the
    // told 9.
    tellList(RankScope::friends, RankKind::tower, 5, 75, 9, 2);
    EXPECT_EQ(std::pair(tower.limit, tower.entries), std::pair(2, size_t(3)));
    EXPECT_EQ(ranks->getListExpectNum(), 50);
    EXPECT_EQ(ranks->getVmkFriendRank(), 3);
}

TEST_F(RankingTest, OvertakingAFriendIsCelebratedOnce)
{
    ZQCMD_CSC_FRIENDINFO_LISTSC friends;
    friends.friends.setsize(1);
    friends.friends[0].guid = 6;
    friends.friends[0].name = "Nettle";
    FriendManager::Instance()->parseFriendList(friends);

    tellList(RankScope::friends, RankKind::pve, 7, 0, 0, 50);
    EXPECT_EQ(ranks->getServerRankbyType(kFriendPveRank), 8);
    EXPECT_EQ(ranks->getPveFriendRankIncr(true), 0);

    // With 50 the player ties with guid 5 and is placed before it. That is a rise from place 8 to
    // 5, so 3. Guid 6 is the one named, the only friend this test has given a name.
    tellProgress(50);
    EXPECT_EQ(listed(kFriendPveRank), (Guids { 1, 2, 3, 4, kPlayer, 5, 6, 7 }));
    EXPECT_EQ(ranks->getServerValuebyType(kFriendPveRank), 51);
    EXPECT_EQ(ranks->getPveFriendRankIncr(true), 3);
    EXPECT_EQ(ranks->getOverFriendName(), "Nettle");

    // Going from place 5 to 2 would count 3, but guids 3 and 4 are missing from the update, so
    // passing guid 2 is what counts.
    tellProgress(85, 2);
    EXPECT_EQ(ranks->getPveFriendRankIncr(true), 1) << "five aren't listed any more";
    EXPECT_EQ(ranks->getOverFriendGuid(), 0u);
    ranks->resetPveFriendRankParam();
    EXPECT_EQ(ranks->getPveFriendRankIncr(false), 0);
}

TEST_F(RankingTest, WhoeverLeavesTheFriendsIsNotOvertaken)
{
    tellList(RankScope::friends, RankKind::pve, 5, 55, 0, 50);
    FriendManager::Instance()->DeleteFriendById(1);
    // The player moves from place 5 to 4 because guid 1 is gone, which must not count as
    // overtaking.
    tellProgress(55);
    EXPECT_EQ(listed(kFriendPveRank), (Guids { 2, 3, 4, kPlayer, 5 }));
    EXPECT_EQ(ranks->getPveFriendRankIncr(true), 0);

    ZQCMD_SC_UPDATERANK_AFTER_PVESC update;
    update.own = entry(kPlayer, 65);
    update.entries = { entry(3, 70), entry(4, 60), entry(5, 50) };
    // Guid 2 is missing here. The player goes from place 4 to 2, but has passed guid 4 alone.
    tell(update);
    EXPECT_EQ(ranks->getPveFriendRankIncr(true), 1) << "the second one has removed the player";
}
