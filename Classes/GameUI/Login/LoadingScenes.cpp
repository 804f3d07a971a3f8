/*
 * Covers three moments of waiting before the game: loading resources, waiting for the network and
 * downloading an update. ResLoadingScene receives progress as the LoginManager's delegate, but its
 * bar also advances by itself, and it moves on to the title screen from update. UpdateDlgScene
 * gets no calls about its download; it reads the byte counts from UserManager in each update.
 * NetLoadingScene just shows a picture.
 */
#include "GameUI/Login/LoadingScenes.h"

#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"

#include <algorithm>

using namespace engine;

bool ResLoadingScene::init()
{
    m_music = "dlbeijing";
    // If loadScene returns false, there is no opening animation to wait for, and the bar alone
    // decides when the title screen follows.
    m_opening = loadScene("Login/Scene/Login_loading.ccbi");
    scene()->setAnimationCompletedCallback(Callback(this, &ResLoadingScene::onAnimationCompleted));
    return true;
}

void ResLoadingScene::onEnter()
{
    Screen::onEnter();
    // The delegate is a plain pointer to this screen, so onExit has to clear it again.
    LoginManager::Instance()->setResDelegate(this);
    scheduleUpdate();
    scene()->runAnimationByName("Default Timeline");
}

void ResLoadingScene::onExit()
{
    unscheduleUpdate();
    LoginManager::Instance()->setResDelegate(nullptr);
    Screen::onExit();
}

void ResLoadingScene::update(float)
{
    // Draws the value before raising it, so the full bar is seen: at 99 the frame shows 99 and
    // stores 100, and the next one shows 100 and may leave. A call of onProgress can set the value
    // forwards or backwards in between.
    scene()->setProgress("progress", m_percent);
    if (m_percent < 100) {
        ++m_percent;
    } else if (!m_opening) {
        // Without this, later frames could request the change of view again.
        unscheduleUpdate();
        CGame::Instance()->ClosePopupsAndChangeView(kLoginScene, kTitleScreenView);
    }
}

void ResLoadingScene::onAnimationCompleted(ZQCCBNode* node, const std::string&)
{
    m_opening = false;
    node->runAnimationByName("Untitled Timeline");
}

void ResLoadingScene::onProgress(int percent)
{
    m_percent = std::clamp(percent, 0, 100);
}

bool NetLoadingScene::init()
{
    loadScene("publish/Common/UI/loading_quangping.ccbi");
    scene()->setZOrder(1001);
    return true;
}

namespace {
std::string packageText(const UserManager& user)
{
    // The division drops the remainder: 5,767,168 bytes, which is 5.5 MB, appear as 5, and a
    // package below 1 MB appears as 0. If both sizes are set, only the new application is
    // mentioned, not the patch.
    constexpr int kMegabyte = 1 << 20;
    if (user.getNewApkSize() > 0)
        return StringManager::Format(kTextNewVersionReady, user.getNewApkSize() / kMegabyte);
    if (user.getPatchSize() > 0)
        return StringManager::Format(kTextPatchReady, user.getPatchSize() / kMegabyte);
    return {};
}
}

UpdateDlgScene::~UpdateDlgScene()
{
    log("Release UpdateDlgScene");
}

bool UpdateDlgScene::init()
{
    auto* user = UserManager::Instance();
    log("UpdateDlgScene checkUpdateFinish %d newApkSize %ld  patchSize %ld", user->getCheckUpdateFinish(),
        user->getNewApkSize(), user->getPatchSize());
    loadScene("publish/Login/UI/pervolanst_xz.ccbi");
    bind("closebtn", &UpdateDlgScene::onClose);
    scene()->setLableTTF("btn_content", packageText(*user));
    scene()->setChildVisible("progressview", false);
    scheduleUpdate();
    return true;
}

void UpdateDlgScene::update(float)
{
    auto* user = UserManager::Instance();
    // As doubles, the product with 100 below can't overflow an integer, and the percentage keeps
    // its fraction.
    double received = user->getReceiveDataLen(), total = user->getTotalDataLen();
    scene()->setChildVisible("progressview", total > 0);
    // Guards the division below, and leaves the update button as it is while the size of the
    // download is unknown.
    if (total <= 0)
        return;
    scene()->setBtnEnable("update_btn", received >= total);
    if (received < total)
        node<ZQProgressView>("progressview").setPercentage(float(received * 100 / total));
}

void UpdateDlgScene::onClose()
{
    UserManager::Instance()->setCheckUpdateFinish(2);
    close();
}
