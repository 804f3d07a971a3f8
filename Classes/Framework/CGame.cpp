#include "Framework/CGame.h"

#include "App/Lists.h"
#include "App/NetworkScene.h"
#include "Base/AudioManager.h"
#include "Base/GameSettings.h"
#include "Base/GameSize.h"
#include "Base/ZQPlatform.h"
#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "engine/app/director.h"
#include "engine/app/host.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/ComingBack.h"
#include "Framework/CurrentScene.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "network/DataPacketCache.h"

using namespace engine;

namespace {

constexpr float kTick = 0.3f;

CGame* theGame = nullptr;

}

void CGame::Create()
{
    if (theGame)
        return;
    theGame = new CGame;
    theGame->prepareConnection();
    addFeatures();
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
    startManagers();
    AudioManager::Instance()->readMusicEffectConfig();
    Scheduler::get().schedule(Callback(this, &CGame::UpdateLogic), kTick);
    InitData();
    ChangeView(kLoginScene, kTitleView);
    return true;
}

void CGame::InitData()
{
    StringManager::Instance();
    readManagers();
}

void CGame::ReleaseData()
{
    BattleMovie::Instance()->ReleaseData();
    Scheduler::get().unschedule(Callback(this, &CGame::onWaitMailRequestOver)); // else it would go to the login server
    releaseManagers();
}

void CGame::UpdateLogic(float)
{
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
    if (int left = login->getClickCountDown(); left > 0)
        login->setClickCountDown(left - 1);
    if (packets->isSeqWrong()) {
        packets->resetSeq();
        NetworkScene::Instance()->ShowErrorDialog();
    }
}

void CGame::tellForeground()
{
    if (!std::exchange(m_foregroundPending, false) || GuideManager::Instance()->isGuideShow())
        return;
    if (auto* view = TopView())
        view->onForGround();
}

// Screens

void CGame::ChangeView(int sceneId, unsigned viewId)
{
    auto* current = scene();
    if (current && current->SceneID() == sceneId)
        current->ChangeView(viewId);
    else
        ZQSceneManager::Shared()->ChangeScene(sceneId, viewId);
}

void CGame::ClosePopupsAndChangeView(int sceneId, unsigned viewId)
{
    if (CurSceneID() == sceneId)
        scene()->PopToView(viewId);
    else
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

bool refreshView(unsigned viewId)
{
    return withView<ZQView>(viewId, [](auto& view) { view.refresh(); });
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
    Scheduler::get().schedule(Callback(this, &CGame::onWaitMailRequestOver), 0, 0, 3);
}

void CGame::onWaitMailRequestOver(float)
{
    DataPacketFactory::SendZQCMD_CSC_MAIL_LIST();
}

void CGame::DoReConnect()
{
    DisConnect();
    loseAnswers();
    NetworkScene::Instance()->ShowReConnect();
}
