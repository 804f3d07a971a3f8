/*
 * Checks the way from the title screen into the game and back: login, choice of a server, a new
 * character, the queue, lost connections and logouts. The tests tell the simulated server how to
 * misbehave, tap through the screens with scripts, and deliver the publisher's events with
 * handleHostCall. Orders to the server must come before the taps that cause the request. Many
 * tests end with a complete login, which shows that the failure before has left nothing behind
 * that blocks the player.
 */
#include "App/HostEvents.h"
#include "engine/base/log.h"
#include "engine/ui/edit_box.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/UserManager.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using namespace engine;

TEST_F(TitleTest, AKnownPlayerEntersWithOneTap)
{
    handleHostCall("ZQSetDeviceToken", { "s3cret" });
    PLAY("tap btn_enter; until view NoticeBoard; tap closeBtn; until view Home; until idle");
    EXPECT_EQ(Character::Instance()->getName(), "ling");
    EXPECT_TRUE(isLogged("setGuid:url=")) << "the device is registered";
    // The token is used while the device is registered, but mustn't appear in the log.
    EXPECT_FALSE(isLogged("s3cret"));
}

// Android may kill the game while the player pays on another page. The game then starts at the title screen.
TEST_F(TitleTest, WhoeverComesBackFromPayingToTheTitleCanLogIn)
{
    PLAY("logout");
    handleHostCall("ZQSendBuyInfoRefresh", {});
    PLAY("until member btn_enter; tap btn_enter; until view NoticeBoard");
}

// Follows a new player from the choice of a server through refused names to the first campaign
// map, and then logs in again with the new character.
TEST_F(TitleTest, ANewPlayerMakesACharacter)
{
    PLAY("tap btn_select; tap list_allserver.\"Kettle Hill\"; hurry; read; tap girlbtn");
    PLAY("until idle; not expect createInput \"\""); // waits until the server has suggested a name
    handleHostCall("ZQSendCGFinish", {}); // a late report that the opening video has ended; must be ignored
    PLAY("wait 1");
    EXPECT_EQ(game->CurViewID(), kCreateActorView) << "the first battle isn't fought again";

    // The second name is an incomplete UTF-8 sequence, the first two bytes of a character that
    // needs three. It must be refused in the same way as an empty name.
    for (auto [name, problem] : { std::pair { "", 371 }, { "\xE4\xBD", 371 }, { "seven77", 370 } }) {
        as<EditBox>(shown("createInput"))->setText(name);
        // The game itself must refuse these names: the tip appears, and no dialog opens that asks
        // for confirmation.
        PLAY("tap createbtn; until text $%d; not until member tipLabel", problem);
        ZQTipManager::Instance()->CloseCenterTip();
    }

    PLAY("fill createInput Aster");
    for (int attempt = 0; attempt < 2; ++attempt) // twice, because the button must work again after a refusal
        PLAY("tap createbtn; tap leftNode; until text Somebody has this name already.; until gone tipString");
    // These six characters take 18 bytes in UTF-8, more than the refused "seven77", so a limit
    // mustn't count bytes.
    PLAY("fill createInput 六个字的名字; tap createbtn; tap leftNode; read to \"Is that a spark?\"; read");
    EXPECT_EQ(Character::Instance()->getName(), "六个字的名字");
    EXPECT_EQ(Character::Instance()->getSex(), 0);
    PLAY("until view CampaignMap; server push guide progress=none; logout; login");
    // Closing is allowed again once the guide is over and the player has logged in anew.
    EXPECT_TRUE(game->isCloseEnable());
}

TEST_F(TitleTest, AFullServerLeadsBackToTheOthers)
{
    PLAY("tap btn_select; tap list_allserver.\"Old Orchard\"; expect tipLabel This server is full*; login");
}

TEST_F(TitleTest, AfterARefusalThePlayerCanGoOn)
{
    // The three requests follow one another during a login, and each is refused once with a reason
    // and once without.
    for (std::string command : { "LOGIN", "GSDISPATCH", "GSLOGIN" })
        for (std::string why : { "Not today!", "" }) {
            // The refusal must be planned before the taps, because the title screen may log in by itself.
            ASSERT_EQ(servers().order("refuse " + command + ' ' + why), "");
            // A refused LOGIN already ends the first tap's work. The other two requests are sent
            // only after the second tap.
            PLAY(command == "LOGIN" ? "tap btn_enter_kt" : "tap btn_enter_kt; tap btn_enter");
            if (!why.empty())
                PLAY("expect tipLabel %s", why);
            // After the refusal, a normal login must succeed. The logout returns to the title for
            // the next round.
            PLAY("login; logout");
        }
}

TEST_F(TitleTest, AConnectionMayBreakAtEachStep)
{
    for (std::string command : { "LOGIN", "PUBLICY", "GSDISPATCH", "GSLOGIN", "RANDNAME", "CREATECHAR" }) {
        // As a newcomer, the player has to make a character. Otherwise RANDNAME and CREATECHAR
        // would never be sent, and there would be nothing to cut. Each order answers with an empty
        // text if it was accepted.
        ASSERT_EQ(servers().order("newcomer") + servers().order("cut " + command), "");
        ASSERT_TRUE(play("login; logout")) << command;
    }
}

TEST_F(TitleTest, AWayToTheGameServerThatNeverComesTimesOut)
{
    // In the first round no answer comes at all, and in the second it's unusable. Both must lead
    // to the same timeout: the backdrop is still there after 25 seconds, and then the title
    // returns.
    for (auto* order : { "ignore GSDISPATCH", "damage GSDISPATCH" })
        PLAY("until member btn_enter; server %s; tap btn_enter; until view LoginBackdrop; wait 25; until view "
             "LoginBackdrop; until view TitleScreen",
            order);
    PLAY("login");
}

// The publisher first demands a new login and then reports one, only 0.05 seconds later. The two
// events mustn't mix, or a request would go out while the account is empty.
TEST_F(TitleTest, ALogoutThatOvertakesALoginSendsNoEmptyAccount)
{
    PLAY("until member btn_enter");
    clearRecentLog();
    handleHostCall("ZQSendNeedLogin", {});
    step(0.05);
    handleHostCall("ZQSendNuvotiLogin", { "ling", "sign", "1700000000" });
    step(0.05, 6);
    EXPECT_FALSE(isLogged("CMD[110]"));
}

// Another player may log in on the publisher's page at any time. The game must then return to the title screen, and
// mustn't repeat a purchase of the previous player.
TEST_F(TitleTest, SomebodyElseBeginsAtTheTitleWhereverTheLastOneWas)
{
    // The order decides how the draw fails: with "ignore" the game keeps waiting for an answer,
    // and with "cut" it loses the connection.
    const std::string draw = "login; tap button_shop; server %s CARDLOTTERY_DRAW; tap btn_draw_02; ";
    // Covers a pending purchase, the dialog about the lost connection, the reconnection, a battle,
    // the queue, and the creation of a character.
    for (auto& place : {
             format(draw, "ignore") + "wait 1",
             format(draw, "cut") + "until text $ConnectionLost",
             format(draw, "cut") + "until text $ConnectionLost; tap leftNode",
             std::string("login; tap button_tansuo; wait 2; tap \"1\"; until text \"Tatters' Field\"; wait 1;"
                         "tap \"Tatters' Field\"; tap point1.stagebtn; tap fightbtn; until view Battle"),
             std::string("server queue 5; tap btn_enter; until view Queue"),
             std::string("tap btn_select; tap list_allserver.\"Kettle Hill\"; hurry; read; until view CreateActor"),
         }) {
        SCOPED_TRACE(place);
        PLAY("%s", place);
        // The second event arrives before any frame has handled the first, and mustn't do harm.
        for (int times = 0; times < 2; ++times)
            handleHostCall("ZQSendNuvotiLogin", { "somebody else", "sign", "1700000000" });
        // No dialog about the old connection may follow to the title. The queue is emptied for the
        // next place in the list.
        PLAY("until view TitleScreen; not until text $ConnectionLost; server queue 0; until member btn_enter");
    }
}

TEST_F(TitleTest, ALoginCountsOnlyWhereTheGameWaitsForOne)
{
    auto logIn = [] { handleHostCall("ZQSendNuvotiLogin", { "somebody else", "sign", "1700000000" }); };
    PLAY("until member btn_enter; wait 1");
    // The title has already logged in by itself, so this account is a different one. The tap on
    // btn_enter then leads back to the title instead of into the game.
    logIn();
    PLAY("tap btn_enter; until view LoginBackdrop; until view TitleScreen; until member btn_enter; logout");

    clearRecentLog();
    game->ChangeView(kFirstStartScene, kFirstStartView);
    // On the first start's screen, the event must neither change the scene nor send a request.
    logIn();
    PLAY("wait 0.1");
    EXPECT_EQ(game->CurSceneID(), kFirstStartScene);
    EXPECT_FALSE(isLogged("CMD[110]"));
    PLAY("login");
}

TEST_F(PlayTest, WhoeverLogsInAgainPlaysOn)
{
    auto* user = UserManager::Instance();
    clearRecentLog();
    // The account is the same and only the sign is new, so the game goes on and just stores the
    // sign for later.
    handleHostCall("ZQSendNuvotiLogin", { user->getNuvotoAcccount(), "a new sign", "1700000001" });
    PLAY("wait 1; tap button_shejiao; until view Bag; until idle");
    EXPECT_FALSE(isLogged("CMD[110]"));
    EXPECT_EQ(user->getNuvotoSessionID(), "a new sign");
}

TEST_F(PlayTest, AfterATimeOutTheNextConnectionCountsItsFramesAnew)
{
    // The game requests the mails three seconds after a login. Waiting longer makes sure that the
    // rename is the only request left without an answer.
    PLAY("wait 4; until idle; server ignore RENAME");
    DataPacketFactory::SendReName("Zed");
    PLAY("until text $ConnectionLost; tap leftNode; wait 3");
    DataPacketFactory::SendReName("Zed");
    // The second rename goes over the new connection. If its frames were still counted from the
    // old one, it would fail as well.
    PLAY("until idle; not until text $ConnectionLost");
    EXPECT_EQ(Character::Instance()->getName(), "Zed");
}

TEST_F(TitleTest, NoServerAtAll)
{
    useSettings("{ \"loginServer\": \"127.0.0.1 1 0\" }");
    PLAY("tap btn_enter_kt; until text $ServerUnreachable; until text (1-1)");
    // Restores the real servers. The login must then work without a restart of the game.
    useSettings(servers().settings());
    PLAY("login");
}

TEST_F(TitleTest, TheQueueMovesOnAndCanBeLeft)
{
    // The player is fifth, so the label must show 4 players ahead. As the first, the player sees
    // 0.
    PLAY("server queue 5; tap btn_enter; expect tipLabel $PlayersAhead; expect tipLabel *: 4 *; shot queue.png");
    auto* queue = game->TopView();
    PLAY("server queue 1; expect tipLabel *: 0 *");
    // The label changes within the same screen; no second queue may open on top of it.
    EXPECT_EQ(game->TopView(), queue);
    PLAY("tap compareBtn; until member btn_enter; not until member tipLabel");

    // After leaving, the player can queue again, and enters without a tap as soon as the queue is
    // gone.
    PLAY("tap btn_enter; expect tipLabel *: 0 *; server queue 0; until view NoticeBoard");
}

TEST_F(PlayTest, AKickLeadsToTheTitle)
{
    PLAY("server kick Somebody else has logged in; expect tipLabel Somebody else has logged in");
    PLAY("tap compareBtn; until view TitleScreen; login");
}

TEST_F(PlayTest, NothingOfASessionIsSentAfterItsEnd)
{
    // The wait is longer than the three seconds after which the mails would be requested.
    PLAY("logout; wait 5"); // logs out before the game requests the mails
    EXPECT_FALSE(isLogged("CMD[800]"));
}

TEST_F(TitleTest, BackFromTheServersThePublishersLoginOpensAgain)
{
    PLAY("tap backbtn");
    // Only the publisher's button is there at first. The one that enters the game returns when the
    // login has succeeded again.
    EXPECT_TRUE(shown("btn_enter_kt"));
    EXPECT_FALSE(shown("btn_enter"));
    PLAY("until member btn_enter"); // the game connects by itself, without another tap
    // The second tap of the pair must not disturb the login that the first one has begun.
    PLAY("doubletap btn_enter; login");
}
