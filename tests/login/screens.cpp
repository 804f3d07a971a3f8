/*
 * Checks the login and rename screens one by one, largely with data that is put straight into the
 * managers. hearServers builds a list of partitions and hands it to LoginManager as if the login
 * server had sent it, and the tests then read what the screen shows. UserManager and LoginManager
 * are singletons, so what one step stores, such as the partition that counts as new or the size of
 * a download, still holds in the next. The order of the steps within a test therefore matters.
 */
#include "App/HostEvents.h"
#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "Extensions/ZQEditBox.h"
#include "Extensions/ZQProgressView.h"
#include "Extensions/ZQTableView.h"
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "GameUI/Login/LoginLoadingScene.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/LoginMessages.h"
#include "tests/support/play.h"

using namespace engine;

namespace {

// All flags are 0 by default, so a test names just those it needs, in the order of declaration, as
// designated initializers demand.
struct Flags {
    uint8_t isNew = 0, pick = 0, skip = 0, tag = 0, state = 0;
};

// Receives the login server's list of partitions, which are named "P1", "P2" and so on.
void hearServers(const std::vector<Flags>& partitions, std::initializer_list<uint32_t> last = {})
{
    CProto::ZQCMD_CSC_PUBLICYSC reply;
    for (auto& flags : partitions) {
        CProto::stPartInfo partition;
        // Taken before the push, so ids begin at 1 and a partition's id is its index plus 1.
        partition.part_id = uint16_t(reply.login_ret.parts.size() + 1);
        partition.name = "P" + std::to_string(partition.part_id);
        partition.new_flag = flags.isNew;
        partition.pick_flag = flags.pick;
        partition.skip_flag = flags.skip;
        partition.tag_flag = flags.tag;
        partition.state = flags.state;
        reply.login_ret.parts.push_back(partition);
    }
    // These ids needn't be in the list; some tests name partitions that don't exist.
    reply.login_ret.last_part_ids = last;
    LoginManager::Instance()->handlePartlist_publisY(reply);
}

}

TEST_F(TitleTest, OffersTheServerThatSuitsBest)
{
    constexpr Flags kNone, kNew { .isNew = 1 }, kPick { .pick = 1 }, kSkip { .skip = 1 };
    // The cases show the order of preference. The first of the last used servers wins over a new
    // one (P3). If the last one, 9, isn't in the list, the first new one wins over a picked one
    // (P2). Then comes the first picked one (P2), then the first that isn't to be skipped (P3). If
    // all are to be skipped, the first is offered after all (P1).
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
    PLAY("tap btn_enter");
    EXPECT_EQ(game->CurViewID(), kTitleScreenView) << "there's nowhere to go";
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
    // Partitions 1 and 3 are both new, and the later one is remembered.
    EXPECT_EQ(user->getNewServerPartId(), 3);
    // The mark lasts 86400 seconds from the stored time. The 60 seconds on either side keep both
    // checks clear of the limit while the test runs.
    user->setNewFlagTime(int(Clock::seconds()) - 86400 + 60);
    EXPECT_TRUE(isMarked({ kNone, kNone, kNew }));
    user->setNewFlagTime(int(Clock::seconds()) - 86400 - 60);
    EXPECT_FALSE(isMarked({ kNone, kNone, kNew }));
    // Partition 2 isn't the remembered 3, so it is marked although the time of 3 is over.
    EXPECT_TRUE(isMarked({ kNone, kNew })) << "another one";
    PLAY("tap btn_select");
    EXPECT_FALSE(shown("sprite_new")) << "the player has seen the list";
    EXPECT_FALSE(isMarked({ kNone }));
    EXPECT_EQ(user->getNewServerPartId(), 0);
}

TEST_F(TitleTest, TheListShowsPairsAndLeadsToTheServerThatIsTapped)
{
    // An odd number, so that the last row has just one server.
    std::vector<Flags> partitions(21);
    partitions[0] = { .isNew = 1, .tag = 1 };
    hearServers(partitions, { 21, 77, 1 });
    PLAY("tap btn_select; wait 0.3; shot server_list.png; expect label_lastserver \"Your servers\"");
    auto caption = [](int number) { return shown(format("list_allserver.\"P%d\"", number)); };
    auto place = [&](int number) { return caption(number)->toWorldSpace({}); };
    // Two servers share a row, and y grows upwards, so P1 is above P3.
    EXPECT_EQ(place(1).y, place(2).y);
    EXPECT_LT(place(1).x, place(2).x);
    EXPECT_GT(place(1).y, place(3).y);
    EXPECT_FALSE(caption(21)) << "out of sight";

    // Offset 0 shows the bottom end of the list, where P21 is.
    as<TableView>(shown("list_allserver"))->setContentOffset({}, false);
    step();
    ASSERT_TRUE(caption(21));
    // The x of the right column and the y of the last row meet where a 22nd server would be. A tap
    // there must choose nothing.
    auto right = place(20);
    right.y = place(21).y;
    Input::tap(right); // taps the empty half of the last row
    step();
    EXPECT_EQ(game->CurViewID(), kServerListView);
    hearServers(partitions); // a new list arrives, which frees the old one
    Input::tap(place(21));
    step();
    EXPECT_EQ(LoginManager::Instance()->getPardId(), 21);
    EXPECT_EQ(game->CurViewID(), kLoginBackdropView);
}

TEST_F(TitleTest, TheLastOfTwoPublisherLoginsCounts)
{
    for (std::string account : { "first", "second" })
        handleHostCall("ZQSendNuvotiLogin", { account, "sign", "1700000000" });
    handleHostCall("ZQSendNuvotiLogin", { "third", "", "1700000000" }); // ignored, because the signature is empty
    // The login waits for about 0.1 seconds after the account has come: 0.09 is too early, 0.11 is
    // enough. The second account has replaced the first by then, so there is one login.
    step(0.09);
    EXPECT_EQ(LoginManager::Instance()->getLoginState(), kLoggedOut);
    step(0.02);
    step(); // in this frame, the connection is established
    EXPECT_EQ(LoginManager::Instance()->getLoginState(), kPlatformLogin);
    EXPECT_EQ(UserManager::Instance()->getNuvotoAcccount(), "second");
}

TEST_F(PlayTest, APlayerCanBeRenamed)
{
    PLAY("open Rename; until idle; not expect edit \"\"; expect old_name ling; shot rename.png");
    // The player is called ling already, and seven77 has seven characters. The third name is
    // well-formed, and its answer is the text itself instead of the name of one.
    for (auto [name, answer] : { std::pair { "ling", "$SameName" }, { "seven77", "$NameTooLong" },
             { "Wren", "Somebody has this name already." } }) {
        as<EditBox>(shown("edit"))->setText(name);
        // Waits for the tip to go, so that the next round can't take it for its own.
        PLAY("tap btn_ok; until text %s; until gone tipString", answer);
    }

    PLAY("fill edit \xF0\x9F\x90\xBC; until text $NameMissing; not tap btn_ok"); // without the emoji, the name is empty
    PLAY("tap random");
    // Kept now, because the edit box is gone once the name is accepted.
    auto proposed = textOf("edit");
    EXPECT_NE(proposed, "");
    PLAY("tap btn_ok; until view Home; until idle");
    EXPECT_EQ(Character::Instance()->getName(), proposed);
}

TEST_F(TitleTest, TheBackdropKeepsItsPictureWhenTheNextIsMissing)
{
    game->ChangeView(kLoginScene, kLoginBackdropView);
    auto* backdrop = as<LoginLoadingScene>(game->TopView());
    // Compared at the end: a new picture must replace the old one and not be added to it.
    auto before = backdrop->getChildrenCount();
    step();
    auto road = average({ 0, 0, 640, 960 });
    // Must come before setBg, because main makes unexpected flaws fail the test.
    expectFlaw("nowhere.ccbi");
    backdrop->setBg("publish/story/bg/nowhere.ccbi");
    step();
    EXPECT_NEAR_COLOR(average({ 0, 0, 640, 960 }), road.r, road.g, road.b);
    backdrop->setBg("publish/story/bg/kezhan_yuan.ccbi");
    step();
    // The colour must differ clearly this time, which also shows that the average can tell one
    // picture from another.
    EXPECT_FALSE(near(average({ 0, 0, 640, 960 }), road, 10));
    EXPECT_EQ(backdrop->getChildrenCount(), before);
}

TEST_F(TitleTest, ANewVersionIsAnnounced)
{
    auto* user = UserManager::Instance();
    // Sizes are shown in whole MiB, rounded down: 5,000,000 / 1,048,576 is 4.77 and gives 4, and
    // one byte less than a MiB gives 0. The package goes before the patch when both have a size,
    // and without either there's no text.
    struct {
        int package, patch;
        std::string text;
    } const cases[] = {
        { 5'000'000, 1'048'575, StringManager::Format(kTextNewVersionReady, 4) },
        { 0, 1'048'575, StringManager::Format(kTextPatchReady, 0) },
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
    // 500 million of 2000 million is 25 percent. Both numbers fit into an int, but 500 million
    // times 100 doesn't.
    user->setTotalDataLen(2'000'000'000);
    user->setReceiveDataLen(500'000'000);
    step();
    shot("new_version");
    EXPECT_EQ(as<ZQProgressView>(shown("progressview"))->getPercentage(), 25);
    EXPECT_FALSE(as<Control>(shown("update_btn"))->isEnabled());
    user->setReceiveDataLen(2'000'000'000);
    step();
    EXPECT_TRUE(as<Control>(shown("update_btn"))->isEnabled());
    // UserManager outlives the popup, so the total is set back to 0.
    user->setTotalDataLen(0);
    PLAY("tap closebtn");
    EXPECT_EQ(user->getCheckUpdateFinish(), 2);
    EXPECT_FALSE(game->GetViewByID(kUpdateDialogView));
}

TEST_F(TitleTest, LoadingResourcesEndsWithTheTitle)
{
    game->ChangeView(kLoginScene, kResourceLoadingView);
    // After about 3.3 seconds the loading screen is still there, and 0.1 seconds later the title
    // has followed.
    PLAY("wait 2; shot loading.png; wait 1.3");
    EXPECT_EQ(game->CurViewID(), kResourceLoadingView);
    PLAY("wait 0.1");
    EXPECT_EQ(game->CurViewID(), kTitleScreenView);
}

TEST_F(PlayTest, ARenameBeginsWithTheFirstNameThatComes)
{
    auto* user = UserManager::Instance();
    int sex = Character::Instance()->getSex();
    // Each call takes a name off the list, so this empties it and the popup opens without one.
    while (!user->getRandName(sex).empty()) { }
    game->ShowPopup(kRenameView);
    std::array<CProto::stRandName, 2> names;
    for (auto& record : names) {
        record.sex = uint8_t(sex);
        record.name.push_back(&record == &names[0] ? 'A' : 'B');
    }
    user->setNameList(names);
    // Tells the screen that names have come. They must be stored before, or it would find the list
    // still empty.
    as<Screen>(game->TopView())->HandelDataReceive(109);
    EXPECT_EQ(as<EditBox>(findMember("edit"))->getText(), "A");
    // The screen has taken one name and left the other.
    EXPECT_EQ(user->getRandName(sex), "B");
}

TEST_F(TitleTest, NobodyIsAheadOfAnImpossiblePlaceInTheQueue)
{
    // The smallest int. The number ahead is the place minus one, which would overflow here.
    LoginManager::Instance()->setWaittingCount(int(0x80000000));
    game->ChangeView(kLoginScene, kQueueView);
    PLAY("until text \"ahead of you: 0\"");
}

TEST_F(TitleTest, TheLoginButtonAnswersEveryTap)
{
    for (int i = 0; i < 2; ++i) {
        // Cleared in each round, so that the second tap needs a log line of its own.
        clearRecentLog();
        as<Control>(findMember("btn_enter_kt"))->sendEvents(kTouchUpInside);
        EXPECT_TRUE(isLogged("LoginManager::nuvotiLogin")) << i;
    }
}
