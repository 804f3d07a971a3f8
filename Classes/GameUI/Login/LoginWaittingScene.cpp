/*
 * Keeps a dialog with the player's place in the queue open over the login picture. onEnter opens
 * it, and each ZQCMD_SC_ENTER_WAITING message leads to updatePlace, which reads the count from the
 * LoginManager.
 */
#include "GameUI/Login/LoginWaittingScene.h"

#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Framework/ModalDialog.h"
#include "ModelManager/LoginManager.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

namespace {
std::string playersAhead()
{
    // The count includes this player, so place 5 means 4 ahead. A count of -1 or 0 is raised to 1
    // and gives 0, never a negative number.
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
    listen({ ZQCMD_SC_ENTER_WAITING }, &LoginWaittingScene::updatePlace);
    return true;
}

void LoginWaittingScene::onEnter()
{
    Screen::onEnter();
    ZQTipManager::Instance()->CloseWaitingLayer();
    showPlace();
}

void LoginWaittingScene::showPlace()
{
    auto leave = [] { LoginManager::Instance()->logout(); };
    ask({ .text = playersAhead(), .center = { .text = kTextOk, .action = leave, .look = ButtonLook::Slate } });
    m_place = ZQTipManager::Instance()->getDialog();
}

void LoginWaittingScene::updatePlace()
{
    auto* tips = ZQTipManager::Instance();
    // If a different dialog is open, neither branch applies: its text stays untouched, and the
    // place is shown again with a later message, once that dialog is closed.
    if (auto* open = tips->getDialog(); !open)
        showPlace(); // the player has closed a dialog of the server, which had replaced this screen's dialog
    else if (open == m_place.get())
        tips->SetDialogText(playersAhead(), kPlainText);
}
