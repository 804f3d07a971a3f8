#include "Base/FileManager.h"
#include "Base/TextIds.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/LoginServer.h"
#include "ModelManager/SessionRequests.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/LoginMessages.h"
#include "network/SocketThread.h"
#include "standin/servers.h"
#include "tests/command/server.h"
#include "tests/paths.h"

#include <thread>

using namespace engine;

namespace {

constexpr unsigned kVideo = 106, kQueue = 116, kUpdate = 156;
constexpr unsigned kMails = 800;

bool isLogged(std::string_view text)
{
    return std::ranges::any_of(recentLog(), [&](auto& line) { return line.find(text) != line.npos; });
}

// Logs in and out, with real development servers. The game leaves the end of a logout to the host application. These
// tests have no host, so they call hangUp() instead.
class RoadTest : public GameTest, public MDataReceiveHandler {
protected:
    RoadTest()
    {
        auto* files = FileManager::Instance();
        files->SaveFile("settings.json", servers.settings());
        Files::replace("settings.json", files->GetWriteablePath() + "/settings.json");
        for (unsigned id : { kVideo, kQueue })
            ViewRegistry::add(id, TestView::create);
        handler->SetDataReceiveHandler(this);
        game->setInGame(false);
        game->ChangeView(kLoginScene, kTitleScreenView);
        clearRecentLog();
    }
    ~RoadTest() override
    {
        hangUp();
        game->ReleaseData(); // stops a timer, which would otherwise request mails during the next test
        game->InitData();
        handler->RemoveDataReceiveHandler(this);
        Files::replace("settings.json", "");
        Files::remove(FileManager::Instance()->GetWriteablePath() + "/settings.json");
    }
    int HandelDataReceive(unsigned command) override
    {
        if (command != kMails) // replies with mails are left out, because a timer requests them at any time
            heard += std::to_string(command) + ' ';
        return 0;
    }

    // Closes the dialog and the connection, as a logout does.
    void hangUp()
    {
        tips->CloseDialog();
        game->DisConnect();
        LoginManager::Instance()->setLoginState(kLoggedOut);
        LoginServer::Instance()->setCurGameServerIndex(-1);
        DataPacketCache::Instance()->ClearCache();
        tips->StopWaiting();
        clearRecentLog();
        heard.clear();
    }
    // Plays until `what` returns true. The servers run in real time, so this can take longer on a busy machine.
    bool until(const std::function<bool()>& what, int ticks = 60)
    {
        for (int i = 0; i < ticks && !what(); ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(i));
            servers.order(""); // returns when the servers have handled all requests
            tick();
        }
        return what();
    }
    void order(const std::string& text) { ASSERT_EQ(servers.order(text), ""); }
    void logIn()
    {
        LoginManager::Instance()->loginOnNuvoti("sign", "ling", "1700000000");
        until([&] { return heard.find("113 ") != heard.npos || isLoggedOut(); });
    }
    void enterGame()
    {
        logIn();
        LoginManager::Instance()->dispatchPart(1);
        ASSERT_TRUE(until([&] { return game->isInGame(); }));
    }
    void press(const char* slot) // presses a button of the open dialog
    {
        tap(as<ZQCCBNode>(findMember(slot)->getFirstChild())->FindNodeByName("compareBtn"));
    }
    static bool isLoggedOut() { return isLogged("LoginManager::logout"); }

    standin::Servers servers { bundlePath() };
    DataPacketHandler* handler = DataPacketHandler::Instance();
    std::string heard;
};

}

TEST_F(RoadTest, LeadsIntoTheGame)
{
    enterGame();
    EXPECT_TRUE(heard.starts_with("110 113 112 111 201 151 ") && heard.ends_with(" 106 ")) << heard;
    EXPECT_EQ(Character::Instance()->getName(), "ling");
    order("push player gold=5");
    EXPECT_TRUE(until([&] { return heard.ends_with("106 201 "); }));
    EXPECT_EQ(Character::Instance()->getGold(), 5);
}

TEST_F(RoadTest, MayLeadToAnotherServerFirst)
{
    order("redirect");
    enterGame();
    EXPECT_TRUE(heard.starts_with("110 110 113 112 111 201 151 ") && heard.ends_with(" 106 ")) << heard;
    EXPECT_FALSE(isLoggedOut());
}

TEST_F(RoadTest, EndlessRedirectsEndTheLogin)
{
    for (int server = 0; server < 3; ++server)
        order("redirect");
    logIn();
    EXPECT_TRUE(isLoggedOut());
    EXPECT_EQ(heard, "110 110 ");
    EXPECT_EQ(dialogText(), StringManager::Format(kTextServerUnreachable, 1, 1));

    // The player cancels a login that was redirected. The next login must still be able to follow a redirect.
    hangUp();
    LoginManager::Instance()->loginOnNuvoti("sign", "ling", "1700000000");
    ASSERT_TRUE(until([&] { return heard == "110 "; }));
    hangUp();
    order("redirect");
    enterGame();
    EXPECT_TRUE(heard.starts_with("110 110 113 ")) << heard;
}

TEST_F(RoadTest, MayPassAVideoOrAQueue)
{
    order("newcomer");
    logIn();
    LoginManager::Instance()->dispatchPart(1);
    EXPECT_TRUE(until([&] { return game->CurViewID() == kVideo; }));

    hangUp();
    order("queue 5");
    logIn();
    LoginManager::Instance()->dispatchPart(1);
    EXPECT_TRUE(until([&] { return game->CurViewID() == kQueue; }));
    EXPECT_EQ(LoginManager::Instance()->getWaittingCount(), 5);
    auto* queue = view(kQueue);
    order("queue 4");
    EXPECT_TRUE(until([] { return LoginManager::Instance()->getWaittingCount() == 4; }));
    EXPECT_EQ(view(kQueue), queue) << "it's the same one";
}

TEST_F(RoadTest, TheServerMaySayNo)
{
    for (auto* command : { "110", "112", "111", "106" })
        for (std::string why : { "Not today, 100%s!", "" }) {
            order("refuse " + std::string(command) + ' ' + why);
            logIn();
            if (!isLoggedOut())
                LoginManager::Instance()->dispatchPart(1);
            EXPECT_TRUE(until(isLoggedOut)) << command;
            EXPECT_TRUE(heard.ends_with(command + std::string(" "))) << heard;
            if (command == std::string("106")) // this message has no room for a reason
                EXPECT_EQ(dialogText(), StringManager::GetString(kTextServerHungUp));
            else
                EXPECT_EQ(dialogText(), why.empty() ? "(none)" : why);
            EXPECT_FALSE(game->isInGame());
            tick();
            EXPECT_FALSE(findMember("spinner"));
            hangUp();
        }
}

// After a kick, the server closes the connection immediately. The player must still see the reason for the kick before
// the title screen opens.
TEST_F(RoadTest, AKickIsExplained)
{
    for (std::string why : { "Somebody else has logged in", "" }) {
        enterGame();
        order("kick " + why);
        ASSERT_TRUE(until([&] { return !game->isInGame(); }));
        order("cutafter 0");
        order("push player gold=7");
        EXPECT_FALSE(until(isLoggedOut, 10));
        EXPECT_EQ(dialogText(), why.empty() ? StringManager::GetString(kTextServerHungUp) : why);
        order("calm");
        hangUp();
    }
}

TEST_F(RoadTest, ALostConnectionIsToldInTheGameAndEndsTheLoginBefore)
{
    enterGame();
    order("cut TITLE_USE");
    for (int i = 0; i < 3; ++i)
        DataPacketFactory::SendUseTitle(1, 0);
    EXPECT_TRUE(until([&] { return !game->isInGame(); }));
    EXPECT_EQ(dialogText(), StringManager::GetString(kTextConnectionLost));
    EXPECT_FALSE(isLoggedOut());
    tick();
    EXPECT_FALSE(findMember("spinner")) << "no answer will come";

    hangUp();
    order("cut GSDISPATCH");
    logIn();
    LoginManager::Instance()->dispatchPart(1);
    EXPECT_TRUE(until(isLoggedOut));
    EXPECT_EQ(dialogText(), "(none)");
}

TEST_F(RoadTest, AConnectionThatIsFoundAgainGoesOn)
{
    enterGame();
    for (int gold : { 3, 4 }) {
        order("cut TITLE_USE");
        DataPacketFactory::SendUseTitle(1, 0);
        ASSERT_TRUE(until([&] { return !game->isInGame(); }));
        heard.clear(); // before the reconnect, during which the server sends the changes that the game has missed
        press("leftNode");
        ASSERT_TRUE(until([&] { return game->isInGame(); }));
        DataPacketFactory::SendUseTitle(1, 0);
        EXPECT_TRUE(until([&] { return heard.find(" 910 ") != heard.npos; }));
        EXPECT_LT(heard.find(" 158 "), heard.find(" 910 ")) << "first he's told what he may have missed: " << heard;
        order("push player gold=" + std::to_string(gold));
        EXPECT_TRUE(until([&] { return Character::Instance()->getGold() == gold; }));
        tick();
        EXPECT_EQ(dialogText(), "(none)");
        EXPECT_FALSE(findMember("spinner"));
    }
}

TEST_F(RoadTest, ALostFrameIsALostConnection)
{
    enterGame();
    order("skip USERINFO_SYN");
    order("push player gold=9");
    EXPECT_TRUE(until([] { return dialogText() == StringManager::GetString(kTextConnectionLost); }));
    EXPECT_EQ(Character::Instance()->getGold(), 9);
    tips->CloseDialog();
    tick();
    EXPECT_EQ(dialogText(), "(none)") << "told once";
}

// At the login, the server reports which version of the resources the game needs.
class VersionTest : public CommandTest { };
TEST_F(VersionTest, OldResourcesAreBroughtUpToDateBeforeTheLogin)
{
    for (bool old : { false, true }) {
        clearRecentLog();
        CProto::ZQCMD_CSC_LOGINSC reply;
        reply.min_res_version = old ? 32'999 : 193;
        hear(reply);
        tick();
        EXPECT_EQ(game->CurSceneID() == kFirstStartScene, old);
        EXPECT_EQ(isLogged("LoginManager::logout"), old);
        std::vector<unsigned char> frame;
        packets->NextFrame(frame);
        EXPECT_EQ(frame.empty(), old) << "the agreement on a key goes on, though the server's half made no sense";
        packets->FrameSent();
    }
}
