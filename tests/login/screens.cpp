#include "engine/base/clock.h"
#include "Extensions/ZQEditBox.h"
#include "Extensions/ZQProgressView.h"
#include "Extensions/ZQTableView.h"
#include "GameUI/Login/LoginLoadingScene.h"
#include "GameUI/Login/LoginMainScene.h"
#include "ModelManager/Character.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/LoginMessages.h"
#include "tests/login/road.h"

using namespace engine;

namespace {

struct Flags {
    uint8_t isNew = 0, pick = 0, skip = 0, tag = 0, state = 0;
};

// The login server's list, as if it had just come. Partitions are called "P" and their number, which begins at 1.
void hearServers(const std::vector<Flags>& partitions, std::initializer_list<uint32_t> last = {})
{
    CProto::ZQCMD_CSC_PUBLICYSC reply;
    for (auto& flags : partitions) {
        CProto::stPartInfo partition;
        partition.part_id = uint16_t(reply.login_ret.parts.size() + 1);
        partition.name = "P" + std::to_string(partition.part_id);
        partition.new_flag = flags.isNew;
        partition.pick_flag = flags.pick;
        partition.skip_flag = flags.skip;
        partition.tag_flag = flags.tag;
        partition.state = flags.state;
        reply.login_ret.parts.push_back(partition);
    }
    reply.login_ret.last_part_ids = last;
    LoginManager::Instance()->handlePartlist_publisY(reply);
}

class TitleTest : public RoadTest { };

}

TEST_F(TitleTest, OffersTheServerThatSuitsBest)
{
    constexpr Flags kNone, kNew { .isNew = 1 }, kPick { .pick = 1 }, kSkip { .skip = 1 };
    struct {
        std::vector<Flags> partitions;
        std::initializer_list<uint32_t> last;
        std::string offered;
    } const cases[] = {
        { { kNone, kNew, kNone }, { 3, 1 }, "P3" },
        { { kPick, kNew, kNew }, { 9 }, "P2" },
        { { kNone, kPick, kPick }, {}, "P2" },
        { { kSkip, kSkip, kNone }, {}, "P3" },
        { { kSkip, kSkip }, {}, "P1" },
    };
    for (auto& c : cases) {
        hearServers(c.partitions, c.last);
        EXPECT_EQ(textOf("label_servername"), c.offered);
    }
    hearServers({});
    tap(shown("btn_enter"));
    EXPECT_EQ(game->CurViewID(), kTitleView) << "there's nowhere to go";
}

TEST_F(TitleTest, AServerIsNewForADay)
{
    constexpr Flags kNone, kNew { .isNew = 1 };
    auto isMarked = [&](std::vector<Flags> partitions) {
        hearServers(partitions);
        return shown("sprite_new") != nullptr;
    };
    auto* user = UserManager::Instance();
    EXPECT_FALSE(isMarked({ kNone }));
    EXPECT_TRUE(isMarked({ kNew, kNone, kNew }));
    EXPECT_EQ(user->getNewServerPartId(), 3);
    user->setNewFlagTime(int(Clock::seconds()) - 86400 + 60);
    EXPECT_TRUE(isMarked({ kNone, kNone, kNew }));
    user->setNewFlagTime(int(Clock::seconds()) - 86400 - 60);
    EXPECT_FALSE(isMarked({ kNone, kNone, kNew }));
    EXPECT_TRUE(isMarked({ kNone, kNew })) << "another one";
    press("btn_select");
    EXPECT_FALSE(shown("sprite_new")) << "the player has seen the list";
    EXPECT_FALSE(isMarked({ kNone }));
    EXPECT_EQ(user->getNewServerPartId(), 0);
}

TEST_F(TitleTest, TheListShowsPairsAndLeadsToTheServerThatIsTapped)
{
    std::vector<Flags> partitions(21);
    partitions[0] = { .isNew = 1, .tag = 1 };
    hearServers(partitions, { 21, 77, 1 });
    press("btn_select");
    step(0.3);
    shot("server_list");
    EXPECT_EQ(textOf("label_lastserver"), StringManager::GetString(532));
    auto* all = as<ZQCCBNode>(game->TopView()->getLastChild())->FindNodeByName("list_allserver");
    auto place = [&](int number) { return labelWith(*all, "P" + std::to_string(number))->toWorldSpace({}); };
    EXPECT_EQ(place(1).y, place(2).y);
    EXPECT_LT(place(1).x, place(2).x);
    EXPECT_GT(place(1).y, place(3).y);
    EXPECT_FALSE(labelWith(*all, "P21")) << "out of sight";

    as<TableView>(all)->setContentOffset({}, false);
    step();
    ASSERT_TRUE(labelWith(*all, "P21"));
    auto right = place(20);
    right.y = place(21).y;
    Input::tap(right); // the empty half of a row that was used before
    step();
    EXPECT_EQ(game->CurViewID(), kServerListView);
    hearServers(partitions); // a list that comes meanwhile frees the old one
    Input::tap(place(21));
    step();
    EXPECT_EQ(LoginManager::Instance()->getPardId(), 21);
    EXPECT_EQ(game->CurViewID(), kLoginBackdropView);
}

TEST_F(TitleTest, TheLastOfTwoPublisherLoginsCounts)
{
    for (std::string account : { "first", "second" })
        takeHostCall("ZQSendNuvotiLogin", { account, "sign", "1700000000" });
    takeHostCall("ZQSendNuvotiLogin", { "third", "", "1700000000" }); // isn't one
    step(0.09);
    EXPECT_EQ(LoginManager::Instance()->getLoginState(), kLoggedOut);
    step(0.02);
    EXPECT_EQ(LoginManager::Instance()->getLoginState(), kPlatformLogin);
    EXPECT_EQ(UserManager::Instance()->getNuvotoAcccount(), "second");
}

TEST_F(RoadTest, APlayerCanBeRenamed)
{
    ASSERT_TRUE(playOn());
    game->ShowPopup(kRenameView);
    step();
    auto* name = as<EditBox>(shown("edit"));
    ASSERT_TRUE(until([&] { return !name->getText().empty(); }));
    EXPECT_EQ(textOf("old_name"), "ling");
    shot("rename");
    auto says = [&](const std::string& text) {
        bool said = until([&] { return labelWith(*scene(), text); });
        tips->CloseCenterTip();
        return said;
    };
    auto tryName = [&](const char* text) {
        name->setText(text);
        tap(shown("btn_ok"));
    };
    tryName("ling");
    EXPECT_TRUE(says(StringManager::GetString(582)));
    tryName("seven77");
    EXPECT_TRUE(says(StringManager::GetString(370)));
    tryName("Wren");
    EXPECT_TRUE(says("Somebody has this name already."));

    tap(name);
    for (size_t i = 0; i < 4; ++i)
        Input::erase();
    step();
    Input::type("\xF0\x9F\x90\xBC\n");
    step();
    EXPECT_TRUE(says(StringManager::GetString(581))) << "nothing is left without the emoji";
    EXPECT_FALSE(as<Control>(shown("btn_ok"))->isEnabled());
    tap(shown("random"));
    std::string proposed = name->getText();
    EXPECT_FALSE(proposed.empty());
    tap(shown("btn_ok"));
    EXPECT_TRUE(until([&] { return !game->GetViewByID(kRenameView); }));
    EXPECT_TRUE(until([&] { return Character::Instance()->getName() == proposed; }));
}

TEST_F(RoadTest, TheBackdropKeepsItsPictureWhenTheNextIsMissing)
{
    game->ChangeView(kLoginScene, kLoginBackdropView);
    auto* backdrop = as<LoginLoadingScene>(game->TopView());
    auto before = backdrop->getChildrenCount();
    step();
    auto road = average({ 0, 0, 640, 960 });
    backdrop->setBg("publish/story/bg/nowhere.ccbi");
    step();
    EXPECT_NEAR_COLOR(average({ 0, 0, 640, 960 }), road.r, road.g, road.b);
    backdrop->setBg("publish/story/bg/kezhan_yuan.ccbi");
    step();
    EXPECT_FALSE(near(average({ 0, 0, 640, 960 }), road, 10));
    EXPECT_EQ(backdrop->getChildrenCount(), before);
}

TEST_F(RoadTest, ANewVersionIsAnnounced)
{
    auto* user = UserManager::Instance();
    struct {
        int package, patch;
        std::string text;
    } const cases[] = {
        { 5'000'000, 1'048'575, StringManager::Format(STR_CONST(757), 4) },
        { 0, 1'048'575, StringManager::Format(STR_CONST(756), 0) },
        { 0, 0, "" },
    };
    for (auto& c : cases) {
        user->setNewApkSize(c.package);
        user->setPatchSize(c.patch);
        game->ShowPopup(kUpdateDialogView);
        step();
        EXPECT_EQ(textOf("btn_content"), c.text);
        EXPECT_FALSE(shown("progressview"));
        game->ClosePopup();
    }
    game->ShowPopup(kUpdateDialogView);
    user->setTotalDataLen(2'000'000'000);
    user->setReceiveDataLen(500'000'000);
    step();
    shot("new_version");
    EXPECT_EQ(as<ZQProgressView>(shown("progressview"))->getPercentage(), 25);
    EXPECT_FALSE(as<Control>(shown("update_btn"))->isEnabled());
    user->setReceiveDataLen(2'000'000'000);
    step();
    EXPECT_TRUE(as<Control>(shown("update_btn"))->isEnabled());
    user->setTotalDataLen(0);
    tap(shown("closebtn"));
    EXPECT_EQ(user->getCheckUpdateFinish(), 2);
    EXPECT_FALSE(game->GetViewByID(kUpdateDialogView));
}

TEST_F(RoadTest, LoadingResourcesEndsWithTheTitle)
{
    game->ChangeView(kLoginScene, kResourceLoadingView);
    step(1 / 30.0, 60);
    shot("loading");
    step(1 / 30.0, 39);
    EXPECT_EQ(game->CurViewID(), kResourceLoadingView);
    step(1 / 30.0, 3);
    EXPECT_EQ(game->CurViewID(), kTitleView);
}
