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
    static auto* network = new NetworkScene; // its reference is never released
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
    if (!SocketThread::Instance()->isConnecting()) // otherwise the last attempt is still running
        CGame::Instance()->ReConnect([this](int error) { error ? failed() : connected(); });
}

void NetworkScene::connected()
{
    auto* game = CGame::Instance();
    auto* login = LoginManager::Instance();
    login->reSendGSVersion();
    game->setInGame(login->getLoginState() == kEntered); // the server recognises the player, but doesn't say so
    GuideManager::Instance()->setGuideVisible(true); // it may be hidden until a reply that won't come now
    if (game->isInGame()) { // requests without a reply may have been lost as well
        DataPacketFactory::SendChangeAvatar();
        DataPacketFactory::SendGoldRefresh();
        DataPacketFactory::SendZQCMD_CSC_MAIL_LIST();
        DataPacketFactory::SendFriendList();
        // Until this reply comes, players may see gold that they have spent, and would spend it again.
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
    if (SocketThread::Instance()->isConnecting()) // the connection is no longer needed
        CGame::Instance()->DisConnect();
    ZQTipManager::Instance()->CloseWaitingLayer();
}
