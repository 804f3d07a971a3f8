/*
 * Drives the league manager with server replies, and checks what becomes of the league, its
 * members, applicants, buildings and beasts, and which views open. The fixture gives the player a
 * league before each test, so a test about having none must first take it away through a reply.
 * showMembers opens the screen before it sends the list, so that the screen hears of the list too.
 * The managers are shared instances, and a log-in or ReleaseData clears what they hold.
 */
#include "Base/TextIds.h"
#include "Model/league.pb.h"
#include "Model/league_trial.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"
#include "ModelManager/league/XMBossDPManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/things/ContentKinds.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueTrialMessages.h"
#include "tests/people/news.h"
#include "tests/people/people.h"

using namespace CProto;

namespace {

// Writes down each callback in order with its option number, so one string shows which replies
// were reported and which were passed over.
struct MembersScreen : TestView, LeagueMembersListener {
    static MembersScreen* create() { return engine::make<MembersScreen>(); }
    void reloadMemberListData() override { told += "members "; }
    void reloadApplyListData() override { told += "applicants "; }
    void notifyMemberOptRet(eLeagueMemberOptType done) override { told += engine::format("m%d ", int(done)); }
    void notifyApplicantOptRet(eLeagueApplyOptType done) override { told += engine::format("a%d ", int(done)); }

    std::string told;
};

class LeagueTest : public PeopleTest {
protected:
    static constexpr uint64_t kOurs = 0x1'0000'0001;

    LeagueTest()
    {
        ViewRegistry::add(kLeagueMembersView, MembersScreen::create);
        leagues->clearMemberData();
        tell<ZQCMD_SC_LEAGUE_INFOSC>([](auto& info) {
            std::tie(info.guid, info.name, info.level, info.identity) =
                std::tuple(kOurs, "Moths", 2, eIdentity::leader);
            info.buildings = { { eStatueFuxi, 2 }, { eMagicTree, 1 }, { 50, 1 } };
            info.more_buildings = { { eLeagueStore, 1 }, { eStatueNvwa, 2 } };
        });
    }

    std::vector<uint32_t> levels() // the level of the league, and then those of its buildings
    {
        // The first entry is the league's level, so building i stands at i + 1, and size - 1 is
        // the next index to read. Null ends the loop.
        std::vector all { leagues->getLeagueInfo().level };
        while (auto* building = leagues->getMyXianmengBuildingByIndex(int(all.size()) - 1))
            all.push_back(building->level);
        return all;
    }
    void pageComes(uint8_t page, const Guids& listed)
    {
        tell<ZQCMD_CSC_LEAGUE_LISTSC>([&](auto& list) {
            list.page = page;
            list.total = 9;
            for (auto guid : listed)
                list.leagues.push_back({ guid });
        });
    }
    template <class Answer>
    void answer(uint8_t result)
    {
        tell<Answer>([&](auto& reply) { reply.result = result; });
    }
    MembersScreen* showMembers(List<leagueMemberInfo> members)
    {
        auto* screen = engine::as<MembersScreen>(game->ShowPopup(kLeagueMembersView));
        tell<ZQCMD_CSC_LEAGUE_MEMBER_LISTSC>(
            [&](auto& list) { list.member_count = members.size(), list.members = members; });
        return screen;
    }
    Guids members() { return guids(leagues, &XianMengDPManager::getMemberDataByIndex); }

    XianMengDPManager* leagues = XianMengDPManager::Instance();
};

TEST_F(LeagueTest, BuildingsOfATypeShareTheirLevel)
{
    using Levels = std::vector<uint32_t>;
    EXPECT_EQ(game->CurViewID(), kLeagueView);
    EXPECT_EQ(levels(), (Levels { 2, 2, 1, 1, 1, 2 }));
    EXPECT_EQ(leagues->getMyBuildingLevel(eLeagueTrial), -1);

    game->ShowPopup(kLeagueBuildingView);
    // The reply holds one new level. The league and both statues take it, and the other buildings
    // stay at 1.
    tell<ZQCMD_CSC_LEAGUE_BUILDINGLEVELUPSC>([](auto& reply) { reply.level = 3; });
    EXPECT_EQ(levels(), (Levels { 3, 3, 1, 1, 1, 3 }));
    EXPECT_EQ(game->CurViewID(), kLeagueView);

    tell<ZQCMD_CSC_LEAGUE_ATTR_SYNCSC>([](auto& sync) {
        sync.present = { 0b0001'1110, 0b011 };
        std::tie(sync.total_prosperity, sync.prosperity, sync.contribution) = std::tuple(129'999, 99'999, 70);
        std::tie(sync.type1_level, sync.type2_level) = std::tuple(5, 6);
    });
    // type1_level goes to the store and type2_level to the magic tree, while 50 is of neither type
    // and keeps 1.
    EXPECT_EQ(levels(), (Levels { 3, 3, 6, 1, 5, 3 }));
    // 129'999 / 10'000 is 12, rounded down. 99'999 is still written out in full.
    EXPECT_EQ(leagues->getXianmengProsperity_pointTotalStr(), "12" + text(kTextTenThousand));
    EXPECT_EQ(leagues->getXianmengProsperity_pointStr() + ' ' + leagues->getMyContributionStr(), "99999 70");
    EXPECT_EQ(leagues->getXianmengName(), "Moths");
}

TEST_F(LeagueTest, BadgesFollowTheServersFlags)
{
    auto* badge = NoticeManager::Instance()->setXianmengNotice(view(kLeagueView), 3);
    ASSERT_TRUE(badge);
    // Flags are counted through the bytes: bit 0 of the third byte is 2 × 8 + 0 = 16, and bit 7 of
    // the second is 15.
    news::inLeague({ 1 << eRedTree, 0x80, 1 });
    EXPECT_TRUE(badge->isVisible() && leagues->getXianmengRedhitFlag(16));
    // Only two bytes come, so flag 16 is off again. Flag 15 and the upper half of the first byte
    // are set, but they don't light the badge.
    news::inLeague({ 0xF0, 0x80 });
    EXPECT_FALSE(badge->isVisible() || leagues->isXianmengRedhit() || leagues->getXianmengRedhitFlag(16));
    EXPECT_TRUE(leagues->getXianmengRedhitFlag(15));
}

TEST_F(LeagueTest, WithoutALeagueThePlayerLeafsAndApplies)
{
    news::inLeague({ 0xFF });
    auto listed = [&] { return guids(leagues, &XianMengDPManager::getFamilyDataByIndex); };
    // A list of leagues is taken to mean that the player has none: it ends the membership and puts
    // out the badge flags set above.
    pageComes(0, { 1, 2 });
    EXPECT_FALSE(leagues->hasXianmeng() || leagues->isXianmengRedhit());
    auto* list = view(kLeagueListView);
    // Page 1 is added to page 0 in the same view, while a new page 0 starts over. An empty page
    // sets the total to 0, though the packet says 9.
    pageComes(1, { 3 });
    EXPECT_EQ(listed(), (Guids { 1, 2, 3 }));
    EXPECT_TRUE(list && list == view(kLeagueListView));
    EXPECT_EQ(leagues->getFamilyListSumCount(), 9);
    pageComes(2, {});
    EXPECT_EQ(leagues->getFamilyListSumCount(), 0);
    pageComes(0, { 2 });
    EXPECT_EQ(listed(), Guids { 2 });
    leagues->requestLeagueList(4, "Mo");
    EXPECT_EQ(asked<ZQCMD_CSC_LEAGUE_LISTCS>().page, 0);

    tell<ZQCMD_CSC_LEAGUE_RANKLISTSC>([](auto& ranking) { ranking.leagues = { { 5 }, { 2 } }, ranking.own_rank = 7; });
    // As it lists no leagues, this reply leaves the ranking and the rank of 7 as they are, and its
    // member count isn't kept.
    tell<ZQCMD_CSC_LEAGUE_RANKLISTSC>([](auto& ranking) { ranking.member_counts = { { 5 } }; });
    EXPECT_EQ(leagues->getMyRank(), 7);
    EXPECT_FALSE(leagues->getRankData2ByGuid(5));

    using enum eLeagueApplyOptType;
    // Result 2 marks an application as made and 1 withdraws it, while 0 changes nothing. The
    // answer names no league, so applyOption must run first: its league 2 is then updated both in
    // the list and in the ranking.
    for (auto [option, result, applied] : { std::tuple { apply, 0, 0 }, { apply, 2, 1 }, { withdraw, 1, 0 } }) {
        leagues->applyOption(2, option);
        EXPECT_EQ(asked<ZQCMD_CSC_LEAGUE_APPLYCS>().option, option);
        answer<ZQCMD_CSC_LEAGUE_APPLYSC>(uint8_t(result));
        EXPECT_EQ(leagues->getFamilyDataByIndex(0)->applied, applied);
        EXPECT_EQ(leagues->getRankDataByIndex(1)->applied, applied);
    }
    logIn();
    EXPECT_EQ(
        std::tuple(leagues->getMyRank(), leagues->getXianmengRankCount(), listed().size()), std::tuple(-1, 0, 0u));
}

TEST_F(LeagueTest, OnlyResultOneFoundsChangesAndLeaves)
{
    auto* clock = XianMeng_LeagueManager::Instance();
    // The failure goes first, because leaving at the end of a successful round takes the league
    // away. ClosePopups clears what the failed round left open.
    for (uint8_t result : { 2, 1 }) {
        bool done = result == 1;
        game->ClosePopups();
        game->ShowPopup(kLeagueCreateView);
        answer<ZQCMD_CSC_LEAGUE_CREATESC>(result);
        EXPECT_EQ(!view(kLeagueCreateView), done);
        if (done)
            asked<ZQCMD_CS_LEAGUE_ENTERCS>();
        game->ShowPopup(kLeagueNoticeView);
        tell<ZQCMD_CSC_LEAGUE_NOTICE_CHANGESC>([&](auto& reply) { reply.result = result, reply.notice = "Tea"; });
        EXPECT_EQ(!view(kLeagueNoticeView), done);
        EXPECT_EQ(leagues->getXianmengNotice(), done ? "Tea" : "");
        answer<ZQCMD_CSC_LEAGUE_HANHUASC>(result);
        EXPECT_EQ(clock->isBroadcastInCDTime(), done);
        answer<ZQCMD_CSC_LEAGUE_QUITSC>(result);
        EXPECT_EQ(game->CurViewID() == kHome, done);
        EXPECT_EQ(leagues->hasXianmeng(), !done);
    }
    step(32);
    tick();
    EXPECT_FALSE(clock->isBroadcastInCDTime());
}

TEST_F(LeagueTest, LosingTheLeagueIsToldWhenTheStoryIsOver)
{
    game->ShowPopup(kStory);
    tell<ZQCMD_CSC_LEAGUE_NO_LEAGUESC>([](auto& message) { message.text = "Dissolved"; });
    // The text is kept and the league is gone without waiting for the story; only the view is held
    // back, and it follows within two seconds of the story's end.
    EXPECT_EQ(XianMeng_LeagueManager::Instance()->getSystemTip(), "Dissolved");
    step(2);
    EXPECT_FALSE(view(kLeagueLostView) || leagues->hasXianmeng());
    game->ClosePopup(kStory);
    step(2);
    EXPECT_TRUE(view(kLeagueLostView));
}

TEST_F(LeagueTest, MembersStandByPostPresenceAndContribution)
{
    auto* screen = showMembers({ { .guid = kMe, .last_offline = 5, .identity = eIdentity::leader },
        { .guid = 1, .contribution = 10 }, { .guid = 2, .contribution = 10 }, { .guid = 3, .contribution = 20 },
        { .guid = 4, .contribution = 99, .last_offline = 5 }, { .guid = 5, .identity = eIdentity::elder } });
    // Post counts before presence and presence before contribution, with the lowest first; of
    // equals the higher guid leads. So 4 is first for being offline, in spite of 99, and the
    // leader is last though offline.
    EXPECT_EQ(members(), (Guids { 4, 2, 1, 3, 5, kMe }));

    using enum eLeagueMemberOptType;
    // makeLeader for 1 turns the player into a plain member, who falls to the front for being
    // offline. Once the player is expelled, makeLeader for 5 moves nobody. The unknown member 404
    // changes nothing either.
    struct {
        uint8_t result;
        eLeagueMemberOptType option;
        uint64_t member;
        Guids after;
    } steps[] = { { 2, expel, 4, { 4, 2, 1, 3, 5, kMe } }, { 1, expel, 4, { 2, 1, 3, 5, kMe } },
        { 1, expel, 404, { 2, 1, 3, 5, kMe } }, { 1, appointElder, 2, { 1, 3, 5, 2, kMe } },
        { 1, demote, 5, { 5, 1, 3, 2, kMe } }, { 1, makeLeader, 1, { kMe, 5, 3, 2, 1 } },
        { 1, expel, kMe, { 5, 3, 2, 1 } }, { 1, makeLeader, 5, { 5, 3, 2, 1 } } };
    for (auto& one : steps) {
        tell<ZQCMD_CSC_LEAGUE_MEMBER_OPTSC>([&](auto& reply) {
            std::tie(reply.result, reply.option, reply.member) = std::tie(one.result, one.option, one.member);
        });
        EXPECT_EQ(members(), one.after);
        EXPECT_EQ(leagues->getCurMemberNum(), int(one.after.size()));
    }
    EXPECT_EQ(leagues->getMyXianmengIdentity(), eIdentity::member);
    // Seven of the eight steps are reported: the failed one isn't, but the one for 404 is.
    EXPECT_EQ(screen->told, "members m0 m0 m1 m3 m2 m0 m2 ");
}

TEST_F(LeagueTest, ApplicantsAreAdmittedOrRefused)
{
    news::inLeague({ 1 << eRedApplicants | 1 << eRedTree });
    auto* screen = showMembers({ { .guid = 1 } });
    tell<ZQCMD_CSC_LEAGUE_APPLICANTS_LISTSC>([](auto& list) {
        list.applicants = { { 4 }, { 1 }, { 2 }, { 3 }, { 5 } };
    });

    using enum eLeagueApplyOptType;
    // The replies all name applicant 3. approve with nobody admitted and withdraw change nothing
    // and aren't reported; refuse removes 3 and ignores the admitted list. approveAll moves 1 and
    // 2 over, and as 1 is a member already, it isn't added twice.
    struct {
        eLeagueApplyOptType option;
        Guids admitted, members, applicants;
    } steps[] = { { approve, {}, { 1 }, { 4, 1, 2, 3, 5 } }, { withdraw, { 4 }, { 1 }, { 4, 1, 2, 3, 5 } },
        { refuse, { 4 }, { 1 }, { 4, 1, 2, 5 } }, { approveAll, { 1, 2 }, { 2, 1 }, { 4, 5 } },
        { refuseAll, {}, { 2, 1 }, {} } };
    for (auto& one : steps) {
        tell<ZQCMD_CSC_LEAGUE_APPLICANTS_OPTSC>([&](auto& reply) {
            std::tie(reply.result, reply.applicant, reply.option) = std::tuple(1, 3, one.option);
            for (auto guid : one.admitted)
                reply.new_members.push_back({ guid });
        });
        EXPECT_EQ(members(), one.members);
        EXPECT_EQ(leagues->getCurMemberNum(), int(one.members.size()));
        EXPECT_EQ(guids(leagues, &XianMengDPManager::getApplicantDataByIndex), one.applicants);
        // This flag goes out with the last applicant, while the tree's flag, set by the same byte,
        // stays.
        EXPECT_EQ(leagues->isApplicantTabRedHit(), !one.applicants.empty());
    }
    EXPECT_TRUE(leagues->isXMTreeRedHit());
    EXPECT_EQ(screen->told, "members applicants a3 a4 a5 ");
}

TEST_F(LeagueTest, FiveBeastsAreKeptAndFed)
{
    tell<ZQCMD_CSC_LEAGUE_MONSTER_LISTSC>([](auto& list) {
        // Seven come, 6 to 12, and the first five are kept, so 10 is the last one and feeding 11
        // has no effect.
        for (uint16_t id = 6; id < 13; ++id)
            list.monsters.push_back({ id, 1 });
    });
    EXPECT_EQ(game->CurViewID(), kLeagueBeastsView);
    for (uint16_t id : { 10, 11 })
        tell<ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGSC>([&](auto& reply) { reply.monster = { id, 2, 40 }; });
    EXPECT_EQ(leagues->getMosterDynamicInfoById(10)->spirit, 40u);
    EXPECT_FALSE(leagues->getMosterDynamicInfoById(11));
    tell<ZQCMD_CSC_LEAGUE_MONSTER_LISTSC>([](auto&) {});
    EXPECT_FALSE(leagues->getMosterDynamicInfoById(10));
}

TEST_F(LeagueTest, RequestsNameThePlayersLeagueAndWaitAsTheCallerLikes)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_EXCHANGE(eLeagueStoreType::renewed, 12);
    auto exchange = asked<ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS>();
    // The caller passes no league: the one from the fixture's reply is filled in.
    EXPECT_EQ(
        std::tuple(exchange.league, exchange.type, exchange.gridid), std::tuple(kOurs, eLeagueStoreType::renewed, 12u));
    leagues->requestMosterZhuling(31, 2);
    auto feeding = asked<ZQCMD_CSC_LEAGUE_MONSTER_ZHULINGCS>();
    EXPECT_EQ(std::tuple(feeding.league, feeding.growth_index, feeding.mode), std::tuple(kOurs, 31, 2));
    for (bool wait : { false, true }) {
        DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_INFO(wait);
        asked<ZQCMD_CSC_LEAGUE_TRIAL_INFOCS>(wait);
        DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFO(8, wait);
        EXPECT_EQ(asked<ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOCS>(wait).sequence, 8u);
    }
}

TEST_F(LeagueTest, HighestLevelsAndPricesComeFromAWholeTable)
{
    EXPECT_EQ(findContent(kIconBuilding, eMagicTree)->icon, leagues->getBuildingInfoById(eMagicTree)->icon() + ".png");
    EXPECT_FALSE(findContent(kIconBuilding, 50));
    auto* trial = XMBossDPManager::Instance();
    auto& skill = trial->getData().leagueispireskillinfo(1);
    // Compares addresses: the skill found is the loaded table's own entry and not a copy, so the
    // pointer is good only as long as that table.
    EXPECT_EQ(trial->getIspireSkill(skill.skillid()), &skill);

    league::leaguelist table;
    for (int gold : { 500, 900 })
        table.add_leaguebaseinfos()->set_create_cost_gold(gold);
    // The highest level of a building is the number of its rows, wherever they stand: 3 has three,
    // 4 has none. Ids such as 120 and -1 are counted the same way.
    for (int building : { 3, 120, 3, -1, 3 })
        table.add_buildinggrowinginfos()->set_id(building);
    const int bundled = leagues->getCreateCost_gold();
    // A downloaded table takes effect at the next log-in, so each download is followed by one.
    download("league_all_info.proto.dat", table);
    logIn();
    EXPECT_EQ(leagues->getCreateCost_gold(), bundled) << "a table without its version isn't whole";
    table.set_version(1);
    download("league_all_info.proto.dat", table);
    logIn();
    EXPECT_TRUE(leagues->getBuildingUpgradeInfoById(120, 0));
    EXPECT_EQ(leagues->getCreateCost_gold(), 500);
    for (auto [building, highest] : { std::pair { 3, 3 }, { 4, 0 }, { 120, 1 }, { -1, 1 } })
        EXPECT_EQ(leagues->getBuildingUpgradeMaxLvById(building), highest) << building;
    // After the release, lookups must give null and the price 0 instead of reaching into tables
    // that are gone.
    game->ReleaseData();
    EXPECT_FALSE(
        leagues->getBuildingUpgradeInfoById(120, 0) || trial->getTrialLVByLevel(1) || leagues->getCreateCost_gold());
    EXPECT_FALSE(leagues->hasXianmeng());
}

}
