/*
 * Checks how the game connects, reconnects and gives up, using real sockets on the local machine.
 * A Port plays the server: it refuses connections, listens, or stays silent. The fixture writes
 * the address into settings.json, starts a connection and runs the game for a step, after which
 * the callback has the error code, 0 for success. Reconnecting is left to NetworkScene, which has
 * a parent node while it is trying. The game, the settings and SocketThread outlive a single test,
 * so changes to them are undone.
 */
#include "App/NetworkScene.h"
#include "engine/base/log.h"
#include "engine/text/label.h"
#include "network/ODSocket.h"
#include "network/SocketThread.h"
#include "tests/shell/game.h"

#include <arpa/inet.h>
#include <chrono>
#include <optional>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

using namespace engine;

namespace {

// A free local port, on which a test can listen.
class Port {
public:
    // Binding to port 0 lets the system choose a free port, and getsockname() tells which. The
    // bound socket keeps the port reserved, but connections are refused until listen() is called.
    Port()
    {
        sockaddr_in place {};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        bind(m_socket, reinterpret_cast<sockaddr*>(&place), size);
        getsockname(m_socket, reinterpret_cast<sockaddr*>(&place), &size);
        number = ntohs(place.sin_port);
    }
    ~Port() { close(m_socket); }
    void listen(int backlog = 4) { ::listen(m_socket, backlog); }
    void fallSilent() // fills the queue of connections, so that new ones get no reply
    {
        listen(0);
        // The guests are members, so they hold their places in the queue after this call. Nothing
        // ever accepts them.
        for (auto& guest : m_guests)
            guest.Create() && guest.Connect("127.0.0.1", uint16_t(number));
    }

    int number = 0;

private:
    int m_socket = socket(AF_INET, SOCK_STREAM, 0);
    ODSocket m_guests[4];
};

class ConnectionTest : public GameTest {
protected:
    // The members are destroyed after this body, so m_folder still exists while the settings are
    // turned away from it.
    ~ConnectionTest() override
    {
        game->DisConnect();
        Files::replace("settings.json", "");
    }
    void set(const std::string& settings)
    {
        m_folder.put("settings.json", settings);
        Files::replace("settings.json", m_folder.path() / "settings.json");
    }
    void setLoginServers(const std::string& usual, const std::string& other)
    {
        set("{ \"loginServer\": \"" + usual + "\", \"alternativeLoginServer\": \"" + other + "\" }");
    }
    // Returns the error code that connect passes to its callback. The answer must come by the end
    // of this step. Otherwise value() throws, and the test fails instead of going on with a
    // made-up result.
    int outcome(const std::function<void(CGame::Connected)>& connect)
    {
        std::optional<int> result;
        connect([&](int error) { result = error; });
        step();
        return result.value();
    }
    int outcomeOfLogin(bool alternative)
    {
        return outcome([&](auto then) { game->CreateConnect(alternative, then); });
    }

private:
    TestFolder m_folder;
};

}

TEST_F(ConnectionTest, TellsThePlayerOfAServerThatDoesNotAnswer)
{
    Port closed, open;
    open.listen();
    // The usual address leads to a port that refuses, the alternative one to a port that listens.
    // This way the flag of CreateConnect() decides between failure and success.
    setLoginServers(format("127.0.0.1 %d 0", closed.number), format("localhost %d 101", open.number));
    EXPECT_NE(outcomeOfLogin(false), 0);
    tick();
    auto* tip = as<Label>(findMember("tipString"));
    ASSERT_TRUE(tip);
    EXPECT_EQ(tip->getString(), format("CONN ERROR. 127.0.0.1 %d", closed.number));

    EXPECT_EQ(outcomeOfLogin(true), 0);
    game->DisConnect();
    // ReConnect() gets no address, so it has to remember the one of the last connection.
    EXPECT_EQ(outcome([&](auto then) { game->ReConnect(then); }), 0) << "to the same place";
    game->DoReConnect();
    step(0.7, 4);
    EXPECT_FALSE(NetworkScene::Instance()->getParent());
    EXPECT_FALSE(game->isInGame()) << "a connection alone lets nobody in";
    game->DisConnect();

    setLoginServers("", "only-a-host");
    // An empty address must also be answered through the callback, or outcome() would throw.
    EXPECT_NE(outcomeOfLogin(false), 0);
    EXPECT_EQ(outcome([&](auto then) { game->CreateConnectPlat(then); }), -1) << "no server list yet";
}

// The game sends payments and the device's token to a web service, whose address is in the settings.
TEST_F(ConnectionTest, TheWebServiceIsAskedAsTheSettingsSay)
{
    // A scheme is added where none is given, and recognized in capitals, too. A slash at the end
    // is dropped, as "/api/2.0" brings its own.
    for (auto [host, address] : { std::pair { "api.example:81", "http://api.example:81" },
             { "https://api.example", "https://api.example" }, { "https://api.example/", "https://api.example" },
             { "HTTPS://api.example", "HTTPS://api.example" }, { "http://api.example", "http://api.example" } }) {
        set(std::string("{ \"apiHost\": \"") + host + "\" }");
        EXPECT_EQ(CGame::getApiURL(), std::string(address) + "/api/2.0");
    }
}

// This test runs in real time, as on a phone. A call that waits for the server takes 20 s. A call that doesn't wait
// takes much less, even on a busy machine.
TEST_F(ConnectionTest, NoFrameWaitsForASilentServer)
{
    using namespace std::chrono;
    Port silent;
    silent.fallSilent();
    setLoginServers(format("localhost %d 101", silent.number), "");
    // This is a reference into the shared SocketThread, so the new value applies at once and must
    // be put back at the end.
    auto& patience = SocketThread::Instance()->connectPatience;
    const auto usual = std::exchange(patience, 20s);
    Director::get().setDrawing(false);

    const auto start = steady_clock::now();
    game->CreateConnect(false, [](int) { FAIL() << "nobody waits for it any more"; });
    EXPECT_TRUE(findMember("spinner"));
    for (int frame = 0; frame < 100; ++frame) {
        Director::get().drawFrame();
        std::this_thread::sleep_for(1ms);
    }
    // Going to the background, disconnecting and coming back happen while the attempt is still
    // open. None of them may wait for its end, and the disconnected callback must not run.
    Application::get()->onEnterBackground();
    game->DisConnect();
    Application::get()->onEnterForeground();
    EXPECT_LT(steady_clock::now() - start, patience);

    // Now the attempt may run out of time. The limit of 30 s ends the loop if no callback comes,
    // and told becomes true just for an error other than 0.
    patience = 100ms;
    bool told = false;
    game->CreateConnect(false, [&](int error) { told = error; });
    for (auto end = steady_clock::now() + 30s; !told && steady_clock::now() < end;) {
        Director::get().drawFrame();
        std::this_thread::sleep_for(1ms);
    }
    EXPECT_TRUE(told);
    Director::get().setDrawing(true);
    patience = usual;
    tick();
    EXPECT_FALSE(findMember("spinner"));
}

TEST_F(ConnectionTest, ConnectsAgainThreeTimesAndAnewInEachScene)
{
    Port closed;
    setLoginServers(format("127.0.0.1 %d 0", closed.number), "");
    outcomeOfLogin(false); // fails, but sets the address for reconnects
    auto isTrying = [] { return NetworkScene::Instance()->getParent() != nullptr; };
    for (bool inGame : { false, true }) {
        game->setInGame(inGame);
        game->DoReConnect();
        // After 1.9 + 2 * 2.1 = 6.1 s the game is still trying. At 8.2 s it has given up.
        step(1.9);
        step(2.1, 2);
        EXPECT_TRUE(isTrying());
        EXPECT_TRUE(findMember("spinner"));
        step(2.1);
        tick();
        EXPECT_FALSE(isTrying());
        EXPECT_FALSE(findMember("spinner"));
        EXPECT_EQ(findMember("leftNode") != nullptr, inGame) << "who is still in the game is asked again";
    }
    game->setInGame(false);

    // This single call has to survive two changes of scene. NetworkScene must move along with the
    // player, but stop at the title screen.
    game->DoReConnect();
    for (int scene : { kBattleScene, kGameScene }) {
        game->ChangeView(scene, kFeature);
        step(2.1);
        EXPECT_TRUE(isTrying()) << scene;
    }
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    EXPECT_FALSE(isTrying()) << "the player has left";
}

TEST_F(ConnectionTest, TheChoiceStaysWhateverGoesOnBehindIt)
{
    NetworkScene::Instance()->ShowErrorDialog();
    // The login scene is among these, but with another view. The dialog goes away when the title
    // screen itself is shown.
    for (int scene : { kBattleScene, kMiniGameScene, kLoginScene, kGameScene }) {
        game->ChangeView(scene, kFeature);
        step();
        EXPECT_TRUE(findMember("leftNode")) << scene;
    }
    game->ChangeView(kLoginScene, kTitleScreenView);
    step();
    EXPECT_FALSE(findMember("leftNode"));
}
