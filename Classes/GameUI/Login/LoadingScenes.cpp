#include "GameUI/Login/LoadingScenes.h"

#include "engine/base/log.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Login/LoginManager.h"
#include "ModelManager/UserManager.h"

#include <algorithm>

using namespace engine;

bool ResLoadingScene::init()
{
    m_music = "dlbeijing";
    if (!Base::init())
        return false;
    if (loadScene("Login/Scene/Login_loading.ccbi"))
        scene()->setAnimationCompletedCallback(Callback(this, &ResLoadingScene::onAnimationCompleted));
    else
        m_opening = false;
    return true;
}

void ResLoadingScene::onEnter()
{
    Base::onEnter();
    LoginManager::Instance()->setResDelegate(this);
    scheduleUpdate();
    if (scene())
        scene()->runAnimationByName("Default Timeline");
}

void ResLoadingScene::onExit()
{
    unscheduleUpdate();
    LoginManager::Instance()->setResDelegate(nullptr);
    Base::onExit();
}

void ResLoadingScene::update(float)
{
    if (scene())
        scene()->setProgress("progress", m_percent);
    if (m_percent < 100) {
        ++m_percent;
    } else if (!m_opening) {
        unscheduleUpdate();
        CGame::Instance()->ClosePopupsAndChangeView(kLoginScene, kTitleView);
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
    if (!Base::init())
        return false;
    if (loadScene("publish/Common/UI/loading_quangping.ccbi"))
        scene()->setZOrder(1001);
    return true;
}

namespace {
std::string packageText(const UserManager& user)
{
    constexpr int kMegabyte = 1 << 20;
    if (user.getNewApkSize() > 0)
        return StringManager::Format(STR_CONST(757), user.getNewApkSize() / kMegabyte);
    if (user.getPatchSize() > 0)
        return StringManager::Format(STR_CONST(756), user.getPatchSize() / kMegabyte);
    return {};
}
}

UpdateDlgScene::~UpdateDlgScene()
{
    log("Release UpdateDlgScene");
}

bool UpdateDlgScene::init()
{
    if (!Base::init())
        return false;
    auto* user = UserManager::Instance();
    log("UpdateDlgScene checkUpdateFinish %d newApkSize %ld  patchSize %ld", user->getCheckUpdateFinish(),
        user->getNewApkSize(), user->getPatchSize());
    if (!loadScene("publish/Login/UI/pervolanst_xz.ccbi"))
        return true;
    bind({ { "closebtn", &UpdateDlgScene::onClose } });
    scene()->setLableTTF("btn_content", packageText(*user));
    scene()->setChildVisible("progressview", false);
    return true;
}

void UpdateDlgScene::onEnter()
{
    Base::onEnter();
    scheduleUpdate();
}

void UpdateDlgScene::onExit()
{
    unscheduleUpdate();
    Base::onExit();
}

void UpdateDlgScene::update(float)
{
    if (!scene())
        return;
    auto* user = UserManager::Instance();
    double received = user->getReceiveDataLen(), total = user->getTotalDataLen();
    scene()->setChildVisible("progressview", total > 0);
    if (total <= 0)
        return;
    scene()->setBtnEnable("update_btn", received >= total);
    if (received < total)
        scene()->with<ZQProgressView>(
            "progressview", [&](auto& bar) { bar.setPercentage(float(received * 100 / total)); });
}

void UpdateDlgScene::onClose()
{
    UserManager::Instance()->setCheckUpdateFinish(2);
    CGame::Instance()->ClosePopup(kUpdateDialogView);
}
