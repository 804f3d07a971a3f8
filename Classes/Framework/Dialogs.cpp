// The dialogs and the waiting layer of ZQTipManager.

#include "App/DialogCommands.h"
#include "App/NetworkScene.h"
#include "Base/TextForLog.h"
#include "Base/TextIds.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/CurrentScene.h"
#include "Framework/ModalDialog.h"
#include "Framework/ZQScene.h"
#include "ModelManager/LoginManager.h"
#include "network/DataPacketCache.h"
#include "network/SocketThread.h"

using namespace engine;

namespace {
constexpr const char *kWheel = "publish/Common/UI/juhua.ccbi", *kHint = "publish/Common/UI/loading_quangping.ccbi";
constexpr int kWaitingTag = 1130;
constexpr int kWaitingZ = 1000;
constexpr int64_t kLongestWait = 30; // seconds

Callback<void()> exitGame()
{
    return [] { CGame::Instance()->Exit(); };
}

int half(int parts)
{
    return std::max(parts / 2, 1);
}
}

void ZQTipManager::ShowDialog(const Dialog& dialog)
{
    if (m_dialog && m_dialog->content().outlastsScene && !dialog.outlastsScene)
        return; // the open dialog says that the player was kicked or lost the connection, so it must stay
    CloseDialog();
    auto* layer = scene() ? ModalDialog::create(dialog, Callback(this, &ZQTipManager::pressed)) : nullptr;
    if (!layer)
        return;
    log("Dialog: %s", textForLog(dialog.text));
    dialogValue = dialog.value;
    m_dialog = layer;
    scene()->showModal(layer);
}

void ZQTipManager::CloseDialog()
{
    if (auto* dialog = std::exchange(m_dialog, nullptr).get())
        dialog->removeFromParent();
}

void ZQTipManager::pressed(Object* sender, int)
{
    Ref<ModalDialog> dialog = m_dialog.get();
    auto* button = dialog ? dialog->buttonOf(sender) : nullptr;
    if (!button)
        return;
    CloseDialog(); // first, because the button's action may open another dialog
    if (button->action)
        button->action();
    else
        runCommand(button->command);
}

void ZQTipManager::SetDialogText(const std::string& text, DIALOG_TEXT_TYPE type)
{
    if (m_dialog)
        m_dialog->setText(text, type);
}

void ZQTipManager::SetDialogPosition(Point position)
{
    if (m_dialog)
        m_dialog->panel()->setPosition(position);
}

// Ready-made dialogs

void ZQTipManager::ShowConfrimDialog(const DisplayText& text, DIALOG_TEXT_TYPE type, const Callback<void()>& action)
{
    ShowDialog({ .text = text, .type = type, .center = { kTextOk, action } });
}

void ZQTipManager::ShowKickOffConfirmDialog(const std::string& text)
{
    auto leave = [this] {
        SocketThread::Instance()->SetSocketUnEffect();
        CloseWaitingLayer();
        LoginManager::Instance()->logout();
    };
    ShowDialog({ .text = text, .center = { kTextLogInAgain, leave }, .outlastsScene = true });
}

void ZQTipManager::ShowUpdateDialog(int parts, const Callback<void()>& update, const Callback<void()>& cancel)
{
    ShowDialog({ .text = StringManager::Format(kTextReallyDownload, half(parts)),
        .left = { kTextOk, update },
        .right = { kTextCancel, cancel } });
}

void ZQTipManager::ShowNoStorangeError(int parts)
{
    ShowDialog(
        { .text = StringManager::Format(kTextNoRoomForUpdate, half(parts)), .center = { kTextExitGame, exitGame() } });
}

void ZQTipManager::ShowUpdateError(const DisplayText& text, const Callback<void()>& retry)
{
    ShowDialog({ .text = text, .center = { kTextTryAgain, retry } });
}

void ZQTipManager::ShowDownLoadNewClient(const std::string& address)
{
    auto download = [this, address] {
        CGame::Instance()->OpenUrl(address);
        ShowDownLoadNewClient(address); // for players who return without having installed the new version
    };
    ShowDialog(
        { .text = kTextGameTooOld, .left = { kTextExitGame, exitGame() }, .right = { kTextDownload, download } });
}

// Waiting for the server

static void coverScene(const char* file)
{
    auto* place = scene() ? scene()->getNetWaitingLayer() : nullptr;
    if (!place || place->getChildByTag(kWaitingTag))
        return;
    auto* animation = ZQCCBNode::create(file);
    if (!animation)
        return;
    if (animation->hasMember("loadingtip"))
        animation->setLableTTF("loadingtip", ZQTipManager::GetLoadingTip());
    auto* layer = UntouchLayer::create();
    layer->setPosition(Point {} - place->getPosition()); // at the display's corner, to cover the whole display
    animation->setPosition(layer->getContentSize().width / 2, layer->getContentSize().height / 2);
    layer->addChild(animation);
    place->addChild(layer, kWaitingZ, kWaitingTag);
}

void ZQTipManager::ShowWaitingLayer()
{
    wait(kWheel);
}

void ZQTipManager::ShowLoginWaitingLayer()
{
    wait(kHint);
}

void ZQTipManager::wait(const char* file)
{
    if (!CGame::Instance())
        return;
    ++m_pending;
    m_waitingSince = Clock::steady();
    m_waiting = true;
    coverScene(file);
}

void ZQTipManager::CloseWaitingLayer()
{
    int pending = m_pending;
    while (pending > 0 && !m_pending.compare_exchange_weak(pending, pending - 1)) { }
}

void ZQTipManager::UpdateWaitingLayer()
{
    auto* game = CGame::Instance();
    if (!m_waiting || !game)
        return;
    if (m_pending > 0 && int64_t(Clock::steady()) - int64_t(m_waitingSince) > kLongestWait) {
        log("No answer for %d s", kLongestWait);
        StopWaiting();
        NetworkScene::Instance()->removeFromParent(); // ends the attempts to reconnect
        if (game->isInGame()) {
            NetworkScene::Instance()->ShowErrorDialog();
        } else if (!m_dialog || !m_dialog->content().outlastsScene) {
            // Logs the player out, unless a dialog that outlasts the scene is open. Such a dialog has a button for
            // logging out.
            LoginManager::Instance()->logout();
            ShowCenterTip(kTextServerHungUp, 3);
        }
    }
    if (m_pending > 0)
        return coverScene(kWheel); // the scene may have changed, so the new one must be covered, too
    m_waiting = false;
    if (!scene())
        return;
    scene()->getNetWaitingLayer()->removeAllChildren();
    // If the reply was late, the player may have tapped on, and may now hit something that the reply has changed.
    if (Clock::steady() - m_waitingSince > 1 && isTappingOn())
        debounceTaps(*scene());
}
