#include "App/NetworkScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/activities/ActivityRequests.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/things/ThingRequests.h"
#include "network/SocketThread.h"

using namespace engine;

namespace {
constexpr float kBetweenAttempts = 2;
constexpr int kAttempts = 3;
}

NetworkScene* NetworkScene::Instance()
{
    static auto* network = new NetworkScene; // never destroyed
    return network;
}

void NetworkScene::ShowErrorDialog()
{
    ZQTipManager::Instance()->ShowDialog({ .text = kTextConnectionLost,
        .left = { kTextReconnect, Callback(this, &NetworkScene::DoNetReconnect) },
        .right = { kTextTitleScreen, Callback(this, &NetworkScene::DoReturnLogin) },
        .outlastsScene = true });
}

void NetworkScene::DoNetReconnect()
{
    CGame::Instance()->DoReConnect();
}

void NetworkScene::DoReturnLogin()
{
    LoginManager::Instance()->logout();
}

void NetworkScene::ShowReConnect()
{
    auto* scene = ZQSceneManager::Shared()->CurrScene();
    if (getParent() || !scene || !SocketThread::Instance()->HasServerAttr())
        return;
    CGame::Instance()->DisConnect();
    ZQTipManager::Instance()->ShowLoginWaitingLayer();
    m_failures = 0;
    schedule(&NetworkScene::UpdateReconnect, kBetweenAttempts);
    scene->addChild(this);
}

void NetworkScene::UpdateReconnect(float)
{
    if (!SocketThread::Instance()->isConnecting()) // waits while the previous attempt is still running
        CGame::Instance()->ReConnect([this](int error) { error ? failed() : connected(); });
}

void NetworkScene::connected()
{
    auto* game = CGame::Instance();
    auto* login = LoginManager::Instance();
    login->reSendGSVersion();
    // After a reconnect, the server doesn't say whether the player is in the game. So the state from before the
    // reconnect counts.
    game->setInGame(login->getLoginState() == kEntered);
    // Shows the guide again if it was waiting for a reply, which won't come now.
    GuideManager::Instance()->setGuideVisible(true);
    if (game->isInGame()) { // repeats requests that may have been lost with the connection
        DataPacketFactory::SendChangeAvatar();
        DataPacketFactory::SendGoldRefresh();
        DataPacketFactory::SendZQCMD_CSC_MAIL_LIST();
        DataPacketFactory::SendFriendList();
        // Unlike the requests above, this one covers the screen until its reply arrives. By then, the client also knows
        // how much gold the player has left. Otherwise the player could try to spend the same gold twice.
        DataPacketFactory::SendDailyTaskQuery();
    }
    Close();
    reopenScreens();
}

void NetworkScene::failed()
{
    if (++m_failures < kAttempts)
        return;
    Close();
    if (CGame::Instance()->isInGame())
        ShowErrorDialog();
    else
        LoginManager::Instance()->logout();
}

void NetworkScene::Close()
{
    removeFromParent();
}

void NetworkScene::onExit()
{
    Node::onExit();
    if (SocketThread::Instance()->isConnecting()) // stops an attempt that is no longer needed
        CGame::Instance()->DisConnect();
    ZQTipManager::Instance()->CloseWaitingLayer();
}
