#include "App/NetworkScene.h"
#include "engine/base/log.h"
#include "engine/text/label.h"
#include "network/SocketThread.h"
#include "tests/shell/game.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace engine;

namespace {

// A port of this machine, on which somebody may listen.
class Port {
public:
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
    void listen() { ::listen(m_socket, 4); }

    int number = 0;

private:
    int m_socket = socket(AF_INET, SOCK_STREAM, 0);
};

class ConnectionTest : public GameTest {
protected:
    ~ConnectionTest() override
    {
        game->DisConnect();
        Files::replace("settings.json", "");
    }
    void setLoginServers(const std::string& usual, const std::string& other)
    {
        m_folder.put(
            "settings.json", "{ \"loginServer\": \"" + usual + "\", \"alternativeLoginServer\": \"" + other + "\" }");
        Files::replace("settings.json", m_folder.path() / "settings.json");
    }

private:
    TestFolder m_folder;
};

}

TEST_F(ConnectionTest, TellsThePlayerOfAServerThatDoesNotAnswer)
{
    Port closed, open;
    open.listen();
    setLoginServers(format("127.0.0.1 %d 0", closed.number), format("localhost %d 101", open.number));
    EXPECT_NE(game->CreateConnect(false), 0);
    tick();
    auto* tip = as<Label>(findMember("tipString"));
    ASSERT_TRUE(tip);
    EXPECT_EQ(tip->getString(), format("CONN ERROR. 127.0.0.1 %d", closed.number));

    EXPECT_EQ(game->CreateConnect(true), 0);
    game->DisConnect();
    EXPECT_EQ(game->ReConnect(), 0) << "to the same place";
    game->DoReConnect();
    step(0.7, 4);
    EXPECT_FALSE(NetworkScene::Instance()->getParent());
    EXPECT_FALSE(game->isInGame()) << "a connection alone lets nobody in";
    game->DisConnect();

    setLoginServers("", "only-a-host");
    EXPECT_NE(game->CreateConnect(false), 0);
    EXPECT_EQ(game->CreateConnectPlat(), -1) << "no server list yet";
}

TEST_F(ConnectionTest, ConnectsAgainThreeTimesAlsoWhenABattleEndsMeanwhile)
{
    Port closed;
    setLoginServers(format("127.0.0.1 %d 0", closed.number), "");
    game->CreateConnect(false); // from now on there is an address
    auto isTrying = [] { return NetworkScene::Instance()->getParent() != nullptr; };
    for (bool inGame : { false, true }) {
        game->setInGame(inGame);
        game->DoReConnect();
        step(1.9);
        step(2.1, 2);
        EXPECT_TRUE(isTrying());
        EXPECT_TRUE(findMember("spinner"));
        step(2.1);
        EXPECT_FALSE(isTrying());
        tick();
        EXPECT_FALSE(findMember("spinner"));
        EXPECT_EQ(findMember("leftNode") != nullptr, inGame) << "who is still in the game is asked again";
    }
    game->setInGame(false);

    game->DoReConnect();
    game->ChangeView(kBattleScene, kFeature);
    step(2.1);
    EXPECT_FALSE(isTrying());
    game->DoReConnect();
    EXPECT_TRUE(isTrying());
    game->ChangeView(kGameScene, kFeature);
    step(2.1);
    EXPECT_TRUE(isTrying());
    NetworkScene::Instance()->Close();

    game->ChangeView(kBattleScene, kFeature);
    NetworkScene::Instance()->ShowErrorDialog();
    game->ChangeView(kGameScene, kFeature);
    step();
    EXPECT_TRUE(findMember("leftNode")) << "the choice is still there";
}
