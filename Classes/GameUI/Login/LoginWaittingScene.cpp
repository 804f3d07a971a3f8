#include "GameUI/Login/LoginWaittingScene.h"

#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "ModelManager/LoginManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

namespace {
std::string playersAhead()
{
    return StringManager::Format(kTextPlayersAhead, std::max(LoginManager::Instance()->getWaittingCount(), 1) - 1);
}
}

LoginWaittingScene::~LoginWaittingScene()
{
    engine::log("Release LoginWaittingScene");
}

bool LoginWaittingScene::init()
{
    loadScene("publish/Login/Scene/Login_backdrop.ccbi");
    listen({ ZQCMD_SC_ENTER_WAITING }, [] { ZQTipManager::Instance()->SetDialogText(playersAhead(), kPlainText); });
    return true;
}

void LoginWaittingScene::onEnter()
{
    Screen::onEnter();
    ZQTipManager::Instance()->CloseWaitingLayer();
    auto leave = [] { LoginManager::Instance()->logout(); };
    ask({ .text = playersAhead(), .center = { .text = kTextOk, .action = leave, .look = ButtonLook::Slate } });
}

void LoginWaittingScene::onExit()
{
    ZQTipManager::Instance()->CloseDialog(); // closes any dialog, even one that the server has opened
    Screen::onExit();
}
