#include "GameUI/Login/LoginWaittingScene.h"

#include "engine/base/log.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/Login/LoginManager.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/SessionMessages.h"

#include <algorithm>

using namespace engine;

namespace {
std::string playersAhead()
{
    return StringManager::Format(STR_CONST(33), std::max(LoginManager::Instance()->getWaittingCount() - 1, 0));
}
}

LoginWaittingScene::~LoginWaittingScene()
{
    log("Release LoginWaittingScene");
}

bool LoginWaittingScene::init()
{
    if (!Base::init())
        return false;
    loadScene("publish/Login/Scene/Login_backdrop.ccbi");
    return true;
}

void LoginWaittingScene::onEnter()
{
    Base::onEnter();
    DataPacketHandler::Instance()->SetDataReceiveHandler(this);
    auto* tips = ZQTipManager::Instance();
    tips->CloseWaitingLayer();
    tips->ShowDialog(
        { .text = playersAhead(), .center = { kTextOk, Callback(this, &LoginWaittingScene::CloseDialog) } });
}

void LoginWaittingScene::onExit()
{
    ZQTipManager::Instance()->CloseDialog();
    DataPacketHandler::Instance()->RemoveDataReceiveHandler(this);
    Base::onExit();
}

int LoginWaittingScene::HandelDataReceive(unsigned command)
{
    if (command == unsigned(CProto::ZQCMD_SC_ENTER_WAITINGSC::GetCommandID()))
        ZQTipManager::Instance()->SetDialogText(playersAhead(), kPlainText);
    return 1;
}

void LoginWaittingScene::CloseDialog()
{
    LoginManager::Instance()->logout();
}
