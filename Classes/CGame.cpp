/*
 * Holds the game's single central object, which starts the data managers, runs the periodic logic
 * and passes requests for views on to the current scene. Create must come before Init, and
 * Instance returns null until then. Init reads all data before it opens the login view, and from
 * then on the scheduler calls UpdateLogic. The lists of features and managers come from .def
 * files, which are included several times with different macro meanings.
 */
#include "CGame.h"

#include "AudioManager.h"
#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/app/host.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"
#include "GameSettings.h"
#include "GameSize.h"
#include "GameUI/Login/LoginManager.h"
#include "ModelManager/GuideManager.h"
#include "network/DataPacketCache.h"
#include "network/DataPacketFactory.h"
#include "NetworkScene.h"
#include "ViewIds.h"
#include "ZQPlatform.h"
#include "ZQScene.h"
#include "ZQSceneManager.h"
#include "ZQTipManager.h"
#include "ZQView.h"

#include <span>

using namespace engine;

// Declares one function for each entry of the list. Create includes the list again to call them.
#define FEATURE(add) void add();
#include "features.def"
#undef FEATURE

// Managers that aren't built yet have no such function.
#define START(manager) [[gnu::weak]] void read##manager();
// A weak function that no linked file defines has a null address. That's why callers test the
// function's name before they call it.
#define READ(manager) [[gnu::weak]] void read##manager();
#define RELEASE(manager) [[gnu::weak]] void release##manager();
#include "managers.def"
#undef START
#undef READ
#undef RELEASE

namespace {

// Seconds between two calls of UpdateLogic.
constexpr float kTick = 0.3f;

struct DataStep {
    const char* manager;
    // Null if the manager isn't part of the build.
    void (*run)();
};
// Stays empty for both tables: START entries are declared above, but runAll never gets them. An
// entry READ(X) becomes { "X", readX }.
#define START(manager)
#define READ(manager) { #manager, read##manager },
#define RELEASE(manager)
const DataStep kRead[] = {
#include "managers.def"
};
#undef READ
#undef RELEASE
// The roles are swapped for the second table: now READ yields nothing and RELEASE yields a row.
#define READ(manager)
#define RELEASE(manager) { #manager, release##manager },
const DataStep kRelease[] = {
#include "managers.def"
};
#undef START
#undef READ
#undef RELEASE

// Runs the steps in the order of the list and skips missing ones. Their names are collected, so
// that one log line covers them all.
void runAll(std::span<const DataStep> steps)
{
    std::string missing;
    for (auto& step : steps) {
        if (step.run)
            step.run();
        else
            missing += std::string(" ") + step.manager;
    }
    if (!missing.empty())
        logOnce("Without data, since they aren't in this build:%s", missing);
}

CGame* theGame = nullptr;

// May be null, so the methods below check it before use.
ZQScene* scene()
{
    return ZQSceneManager::Shared()->CurrScene();
}

}

void CGame::Create()
{
    if (theGame)
        return;
    // Assigned before the calls below, so that the connection and the features can already use
    // Instance().
    theGame = new CGame;
    theGame->prepareConnection();
#define FEATURE(add) add();
#include "features.def"
#undef FEATURE
}

CGame* CGame::Instance()
{
    return theGame;
}

CGame::CGame()
    : m_time(int64_t(Clock::seconds()))
{
}

bool CGame::Init()
{
    // Not left to InitData, because it has to run before the other managers read their data.
    if (readUserManager)
        readUserManager();
    AudioManager::Instance()->readMusicEffectConfig();
    Scheduler::get().schedule(Callback(this, &CGame::UpdateLogic), kTick);
    InitData();
    ChangeView(kLoginScene, kTitleView);
    return true;
}

void CGame::InitData()
{
    StringManager::Instance();
    runAll(kRead);
}

void CGame::ReleaseData()
{
    BattleMovie::Instance()->cancelLocalFight();
    Scheduler::get().unschedule(Callback(this, &CGame::onWaitMailRequestOver)); // else it would go to the login server
    runAll(kRelease);
}

void CGame::UpdateLogic(float)
{
    // The order matters: the time is renewed before the packets are handled, so their handlers see
    // the current m_time. The check of the sequence follows the handling, which may reveal an
    // error.
    tellForeground();
    m_time = int64_t(Clock::seconds());
    auto* packets = DataPacketCache::Instance();
    packets->HandleRecvDPs();
    if (CurSceneID() == kBattleScene)
        BattleMovie::Instance()->Update();
    auto* tips = ZQTipManager::Instance();
    tips->Update();
    tips->UpdateWaitingLayer();
    auto* login = LoginManager::Instance();
    // Counts ticks, not seconds: a value of 10 lasts about 3 seconds.
    if (int left = login->getClickCountDown(); left > 0)
        login->setClickCountDown(left - 1);
    if (packets->isSeqWrong()) {
        // Reset first, so that the next tick doesn't open the dialog again for the same error.
        packets->resetSeq();
        NetworkScene::Instance()->ShowErrorDialog();
    }
}

void CGame::tellForeground()
{
    // The exchange clears the flag even while the guide is shown. The view's notice is then
    // dropped, not postponed.
    if (!std::exchange(m_foregroundPending, false) || GuideManager::Instance()->isGuideShow())
        return;
    if (auto* view = TopView())
        view->onForGround();
}

// Screens

void CGame::ChangeView(int sceneId, unsigned viewId)
{
    // Within the same scene only the view is replaced. A different scene, or none yet, needs a
    // full change of scene.
    auto* current = scene();
    if (current && current->SceneID() == sceneId)
        current->ChangeView(viewId);
    else
        ZQSceneManager::Shared()->ChangeScene(sceneId, viewId);
}

void CGame::ClosePopupsAndChangeView(int sceneId, unsigned viewId)
{
    // Popups belong to their scene, so they are closed only if that scene stays.
    if (CurSceneID() == sceneId)
        ClosePopups();
    ChangeView(sceneId, viewId);
    log("ZQCCBNODE COUNT: %d", ZQCCBNode::getAllCount());
}

ZQView* CGame::ShowPopup(unsigned viewId, bool blur)
{
    return scene() ? scene()->ShowPopup(viewId, blur) : nullptr;
}

void CGame::ClosePopup(unsigned viewId)
{
    if (scene())
        scene()->ClosePopup(viewId);
}

void CGame::ClosePopups()
{
    if (scene())
        scene()->PopToRootView();
}

ZQView* CGame::TopView() const
{
    return scene() ? scene()->TopView() : nullptr;
}

ZQView* CGame::GetViewByID(unsigned viewId) const
{
    return scene() ? scene()->GetViewByID(viewId) : nullptr;
}

unsigned CGame::CurViewID() const
{
    auto* view = TopView();
    // 0 stands for "no view".
    return view ? view->viewID() : 0;
}

int CGame::CurSceneID() const
{
    return ZQSceneManager::Shared()->CurrSceneID();
}

bool CGame::hasScene() const
{
    return scene();
}

Object* openView(unsigned viewId)
{
    return theGame ? theGame->GetViewByID(viewId) : nullptr;
}

// Services of the host

void CGame::OpenUrl(const std::string& url)
{
    log("Open URL : %s", url);
    ZQPlatform::Instance()->ZQOpenUrl(url);
}

int CGame::GetFreeStorageSize()
{
    return hostService().call<int>("GetFreeStorangeSize");
}

int64_t CGame::GetFreeStorangeSizeByLong()
{
    return hostService().call<jlong>("GetFreeStorangeSizeByLong");
}

void CGame::Exit()
{
    Director::get().end();
}

Size CGame::GetGameSize()
{
    return kGameSize;
}

std::string CGame::getApiURL()
{
    return "http://" + gameSetting("apiHost") + "/api/2.0";
}

void CGame::startWaitMailRequest()
{
    // ReleaseData cancels this with an equal Callback, so object and method must be the same in
    // both places.
    Scheduler::get().schedule(Callback(this, &CGame::onWaitMailRequestOver), 0, 0, 3);
}

void CGame::onWaitMailRequestOver(float)
{
    DataPacketFactory::Instance()->SendZQCMD_CSC_MAIL_LIST();
}

void CGame::DoReConnect()
{
    DisConnect();
    NetworkScene::Instance()->ShowReConnect();
    if (readVermoskaManager) // the tower's state was the lost connection's
        readVermoskaManager();
}
