/*
 * Plays the login from the title to the home screen by tapping, while orders to the test servers
 * bring on refusals, broken connections, a queue and a kick. The fixture leaves the game at the
 * title, and its helpers tick the game and answer its requests to the host. So a test gives an
 * order before the tap that should meet it, and waits with until or untilShown before it looks at
 * the result. Several tests end with playOn, to show that the player can still get in.
 */
#include "tests/login/road.h"

#include "engine/ui/edit_box.h"
#include "ModelManager/Character.h"

using namespace engine;

TEST_F(RoadTest, AKnownPlayerEntersWithOneTap)
{
    takeHostCall("ZQSetDeviceToken", { "s3cret" });
    ASSERT_TRUE(press("btn_enter"));
    EXPECT_TRUE(until([&] { return isHome(); }));
    // until stops as soon as its condition holds, so this gives the game another tick to log
    // something before the log is searched.
    pass();
    EXPECT_EQ(Character::Instance()->getName(), "ling");
    EXPECT_NE(logged.find("setGuid:url="), logged.npos) << "the device is registered";
    EXPECT_EQ(logged.find("s3cret"), logged.npos);
}

TEST_F(RoadTest, ANewPlayerMakesACharacter)
{
    ASSERT_TRUE(untilShown("btn_enter"));
    ASSERT_TRUE(chooseServer("Kettle Hill"));
    ASSERT_TRUE(press("girlbtn"));
    auto* name = as<EditBox>(shown("createInput"));
    ASSERT_TRUE(until([&] { return !name->getText().empty(); })) << "the server proposes one";
    shot("create_actor");
    takeHostCall("ZQSendCGFinish", {}); // the player has also come back from the video by hand
    pass();
    pass();
    EXPECT_EQ(game->CurViewID(), kCreateActorView) << "the first battle isn't fought again";

    // The second name is the first two bytes of a three-byte UTF-8 character and gets the same
    // answer as the empty one. The third has seven characters. The six Chinese ones further down
    // are accepted, although they take 18 bytes.
    struct {
        const char* name;
        STR_CONST problem;
    } const wrong[] = { { "", STR_CONST(371) }, { "\xE4\xBD", STR_CONST(371) }, { "seven77", STR_CONST(370) } };
    for (auto& [text, problem] : wrong) {
        name->setText(text);
        ASSERT_TRUE(press("createbtn"));
        pass();
        EXPECT_TRUE(labelWith(*scene(), StringManager::GetString(problem))) << text;
        EXPECT_EQ(dialogText(), "(none)");
        // The first two names get the same text, so a tip left open would satisfy the check of the
        // next one.
        tips->CloseCenterTip();
    }

    name->setText("Aster");
    for (int attempt : { 1, 2 }) { // the button can be pressed again
        ASSERT_TRUE(press("createbtn"));
        // A well-formed name brings up a question first, and the tap on leftNode confirms it.
        ASSERT_TRUE(untilShown("leftNode"));
        tap(shown("leftNode"));
        EXPECT_TRUE(until([&] { return labelWith(*scene(), "Somebody has this name already."); })) << attempt;
        tips->CloseCenterTip();
    }
    name->setText("六个字的名字");
    ASSERT_TRUE(press("createbtn"));
    ASSERT_TRUE(untilShown("leftNode"));
    tap(shown("leftNode"));
    EXPECT_TRUE(until([&] { return isHome(); }));
    EXPECT_EQ(Character::Instance()->getName(), "六个字的名字");
    EXPECT_EQ(Character::Instance()->getSex(), 0);
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(RoadTest, AFullServerLeadsBackToTheOthers)
{
    ASSERT_TRUE(untilShown("btn_enter"));
    ASSERT_TRUE(chooseServer("Old Orchard"));
    ASSERT_TRUE(until([&] { return dialogText().starts_with("This server is full"); }));
    EXPECT_TRUE(playOn());
}

TEST_F(RoadTest, AfterARefusalThePlayerCanGoOn)
{
    for (auto* command : { "110", "112", "111" })
        for (std::string why : { "Not today!", "" }) {
            order("refuse " + std::string(command) + ' ' + why);
            ASSERT_TRUE(press("btn_enter_kt"));
            // Command 110 is refused before btn_enter is needed, the other two after the tap on
            // it. The std::string makes this compare the text and not two pointers.
            if (command != std::string("110")) {
                ASSERT_TRUE(press("btn_enter"));
            }
            // A refusal without a reason has no text to wait for; there it only matters that the
            // player can go on.
            if (!why.empty()) {
                EXPECT_TRUE(until([&] { return dialogText() == why; })) << command;
            }
            EXPECT_TRUE(playOn()) << command << why;
            logout();
        }
}

TEST_F(RoadTest, AConnectionMayBreakAtEachStep)
{
    for (auto* command : { "110", "113", "112", "111", "109", "103" }) {
        // Ordered anew in each round, because playOn also taps createbtn and may have made a
        // character in the round before.
        order("newcomer");
        order("cut " + std::string(command));
        EXPECT_TRUE(playOn()) << command;
        logout();
    }
}

TEST_F(RoadTest, NoServerAtAll)
{
    // The file is exchanged under the running game and put back later, so the test relies on the
    // game reading it again for the next attempt.
    FileManager::Instance()->SaveFile("settings.json", "{ \"loginServer\": \"127.0.0.1 1 0\" }");
    ASSERT_TRUE(press("btn_enter_kt"));
    EXPECT_TRUE(until([&] { return labelWith(*scene(), StringManager::Format(STR_CONST(702), 1, 1)); }));
    FileManager::Instance()->SaveFile("settings.json", servers.settings());
    EXPECT_TRUE(playOn());
}

TEST_F(RoadTest, TheQueueMovesOnAndCanBeLeft)
{
    auto ahead = [](int players) { return StringManager::Format(STR_CONST(33), players); };
    // Place 5 in the queue shows 4 players ahead, and place 1 shows 0.
    order("queue 5");
    ASSERT_TRUE(press("btn_enter"));
    ASSERT_TRUE(until([&] { return dialogText() == ahead(4); }));
    shot("queue");
    // Kept to check that news of the queue changes the text in the same view and doesn't open
    // another.
    auto* queue = game->TopView();
    order("queue 1");
    EXPECT_TRUE(until([&] { return dialogText() == ahead(0); }));
    EXPECT_EQ(game->TopView(), queue);
    ASSERT_TRUE(press("compareBtn"));
    EXPECT_TRUE(untilShown("btn_enter"));
    EXPECT_EQ(dialogText(), "(none)");

    // The order of place 1 still holds, so the player waits again with 0 ahead until place 0 lets
    // them in.
    ASSERT_TRUE(press("btn_enter"));
    ASSERT_TRUE(until([&] { return dialogText() == ahead(0); }));
    order("queue 0");
    EXPECT_TRUE(until([&] { return isHome(); }));
}

TEST_F(RoadTest, AKickLeadsToTheTitle)
{
    ASSERT_TRUE(playOn());
    order("kick Somebody else has logged in");
    ASSERT_TRUE(until([&] { return dialogText() == "Somebody else has logged in"; }));
    ASSERT_TRUE(press("compareBtn"));
    EXPECT_TRUE(until([&] { return game->CurViewID() == kTitleView; }));
    EXPECT_TRUE(playOn());
}

TEST_F(RoadTest, NothingOfASessionIsSentAfterItsEnd)
{
    ASSERT_TRUE(playOn());
    logout(); // before the mails are asked for
    logged.clear();
    // The condition is never true, so this just lets 15 ticks pass and collects their log.
    until([] { return false; }, 15);
    EXPECT_EQ(logged.find("CMD[800]"), logged.npos);
}

TEST_F(RoadTest, BackFromTheServersThePublishersLoginOpensAgain)
{
    ASSERT_TRUE(press("backbtn"));
    EXPECT_TRUE(shown("btn_enter_kt"));
    // Checked before the next tick, because pass answers the reopened login by itself and
    // btn_enter then appears.
    EXPECT_FALSE(shown("btn_enter"));
    EXPECT_TRUE(untilShown("btn_enter")) << "without another press";
    for (int i = 0; i < 3; ++i) // somebody impatient
        tap(shown("btn_enter"));
    EXPECT_TRUE(playOn());
}
