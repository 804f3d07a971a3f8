// The screens with rankings, the notice board, the recharge notice and the settings.

#include "engine/base/log.h"
#include "Extensions/ListSpec.h"
#include "Framework/SceneOwner.h"
#include "GameUI/Rank/RankingHooks.h"
#include "Model/global.pb.h"
#include "Model/notice.pb.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "network/protocol/RewardMessages.h"
#include "tests/profile/profile.h"

using namespace CProto;
using namespace engine;

namespace {

// Hands the manager a list of friends with falling rank values. Names are copied byte by byte, so
// they may hold broken UTF-8. An entry called "Nought" gets no value, unlike the others with 777.
void rankAmongFriends(const std::vector<std::string>& names)
{
    ZQCMD_CSC_RANKLISTSC reply;
    reply.limit = uint32_t(names.size()); // the friends fill the list, so the player isn't in it
    for (auto& name : names) {
        RankInfo entry { .rank_value = 1000 - reply.entries.size(), .guid = 9000u + unsigned(reply.entries.size()) };
        for (char letter : name)
            entry.name.push_back(letter);
        entry.vip_level = 3;
        if (name != "Nought")
            entry.values = { 777 };
        reply.entries.push_back(entry);
    }
    RankManager::Instance()->parseRankList(reply);
}

// Sets bits 4 and 5 of the presence mask along with the three recharge values, and leaves the rest
// of the message at its defaults. It goes straight to the manager, so an open screen has to be
// told with hear.
void tellOfRecharges(uint8_t activity, uint32_t gold, uint16_t openTest)
{
    ZQCMD_REWARD_SYNCSC sync;
    sync.present = { 0b110000 };
    sync.first_charge = activity;
    sync.charged_gold = gold;
    sync.second_charge = openTest;
    GiftManager::Instance()->parseRewardData_dynamic(sync);
}

float rightEndOf(Node* node)
{
    auto box = node->getBoundingBox();
    return box.origin.x + box.size.width;
}

}

TEST_F(ProfileTest, RankedNamesStayInTheirRowsAndNoRowKeepsAnothersValue)
{
    PLAY("goto Ranking; expect rank_list[0].rank_name Saffron");
    // Each name strains the row differently: too wide, a format string, markup, bytes that aren't
    // valid UTF-8, and too many lines. The resize below adds seven entries without a value, for
    // rows 5 to 11.
    std::vector<std::string> names { std::string(255, 'W'), "%s%n%d", "a<S>b</S><N>c", "\xE4\xBD\xFF!", "a\nb\nc\nd" };
    names.resize(12, "Nought");
    rankAmongFriends(names);
    hear(150);
    shot("ranks_odd_names");
    for (int row = 0; row < 5; ++row) {
        EXPECT_LT(rightEndOf(shown(format("rank_list[%d].vip", row))), 600) << row;
        EXPECT_LT(shown(format("rank_list[%d].rank_name", row))->getBoundingBox().size.height, 50) << row;
    }
    EXPECT_EQ(textOf("rank_list[1].rank_name"), "%s%n%d");
    EXPECT_EQ(textOf("rank_list[2].rank_name"), "a<S>b</S><N>c");
    EXPECT_TRUE(shown("rank_list[2].rank_number_top"));
    EXPECT_EQ(textOf("rank_list[3].rank_number_normal"), "4");
    // These entries came without a value. If a row kept the text of an earlier entry, it would
    // show 777.
    for (int row = 5; row < 12; ++row)
        EXPECT_NE(textOf(format("rank_list[%d].rank_value", row)), "777") << row;
}

TEST_F(ProfileTest, TheArenaAndTheLeaguesDrawTheirOwnTabs)
{
    // The hooks are global, and the ones set below refer to local variables of this test. The real
    // ones must be back before it returns. That is why the steps are checked with EXPECT_TRUE,
    // which goes on after a failure.
    const auto real = rankingHooks();
    int asked = 0, place = 0, rows = 0;
    rankingHooks() = {};
    rankingHooks().askArena = [&] { ++asked; };
    rankingHooks().arenaPlace = [&] { return place; };
    rankingHooks().showArena = [&](TableView& table, const std::string& file, Size size) {
        showList<SceneCell>(
            &table, { .file = file, .cellSize = size, .count = [&] { return rows; }, .fill = [](SceneCell&, int) {} });
    };
    EXPECT_TRUE(play("goto Ranking; tap \"Duellists\"; until member pingjian_my_none; until member nobody"));
    EXPECT_EQ(asked, 1);
    // With place and rows at 0, the screen showed the signs for no rank and an empty list. Now
    // both must give way to the rank and the rows.
    place = 17;
    rows = 3;
    hear(1002);
    EXPECT_TRUE(play("expect pinjian_my_rank 17; until gone nobody; until member yl_pj_wb_list_top1"));
    EXPECT_TRUE(play("tap \"League\"; until gone yl_pj_wb_list_top1; tap \"Power\"; until gone nobody; goto Home"));
    rankingHooks() = real;
}

TEST_F(ProfileTest, ASingleNoticeGreetsWithItsPageOnce)
{
    notice::noticelist table;
    auto& only = *table.add_notices();
    table.set_version(2);
    only.set_title("100%s <S>sure");
    only.set_serveridlist("-1");
    // Long enough that the page has to scroll, so the arrow appears and the signature is reached
    // only by dragging.
    only.set_content("<S>" + std::string(900, 'o') + "</S>");
    only.set_sign("One\\nTwo");
    download("SystemNotice.proto.dat", table);
    PLAY("logout; tap btn_enter; until view NoticeBoard; until member scrollFlagArrow");
    EXPECT_EQ(textOf("detail_shortdes"), only.title());
    PLAY("repeat 3 drag detail_scroll by 0,300; until text Two");
    // From the settings, the board opens with its list, even though there is just one notice.
    PLAY("tap closeBtn; goto Settings; tap notice_btn; until member noticeList");
}

TEST_F(ProfileTest, TheForumIsOpenedOnlyIfItIsAWebPage)
{
    PLAY("goto Settings");
    for (auto [address, opens] : { std::pair { "https://a.example/", true }, { "http://a.example/", true },
             { "file:///etc/passwd", false }, { "intent://pay#http://", false }, { "", false } }) {
        notice::noticelist table;
        table.set_version(2);
        table.add_notices()->set_forum(address);
        download("SystemNotice.proto.dat", table);
        SysSettingManager::Instance()->readLocalData();
        // Forgets the entry of the previous address, which would otherwise count for this one.
        clearRecentLog();
        PLAY("tap forum_btn");
        EXPECT_EQ(isLogged("Open URL"), opens) << address;
    }
    // The last address was empty, so the tap answers with a text. That notice has nothing but a
    // forum address, so the board has no news to show.
    PLAY("until text $NotOpenYet; until gone tipString; tap notice_btn; until text \"No news today.\"");
}

TEST_F(ProfileTest, TheRechargeNoticeFollowsTheServer)
{
    tellOfRecharges(0, 0, GiftManager::kNoOpenTest);
    EXPECT_FALSE(game->ShowPopup(kRechargeNoticeView));

    tellOfRecharges(1, 60, GiftManager::kOpenTestClaimable);
    PLAY("open RechargeNotice; expect leiji_yuanbao 60*; wait 0.3; shot recharge_activity.png");
    // The activity ends and the gold grows while the popup is open, so the sum has to follow
    // without opening it again.
    tellOfRecharges(0, 360, GiftManager::kOpenTestNotEarned);
    hear(1150);
    PLAY("expect leiji_yuanbao 360*; tap closebtn");

    PLAY("open RechargeNotice; expect label \"Recharge\"; expect itemname1 *×2; not until member yuanbaoflag1");
    tellOfRecharges(0, 0, GiftManager::kOpenTestClaimable);
    hear(1150);
    PLAY("expect label \"Claim\"; until member yuanbaoflag1; shot recharge_reward.png");
    // Remembers the second item while the bonus of gold still takes the first place. Once the
    // table is empty, the bonus is gone and this item must move up to itemname1 instead of leaving
    // a gap.
    const auto firstReward = textOf("itemname2");
    tellOfRecharges(0, 0, GiftManager::kOpenTestClaimed);
    hear(1150);
    PLAY("not tap chargebtn; tap closebtn");

    download("global.proto.dat", global::globallist()); // replaces the table, so that recharges have no bonus of gold
    GlobalManager::Instance()->readLocalData();
    PLAY("open RechargeNotice");
    EXPECT_EQ(textOf("itemname1"), firstReward);
}
