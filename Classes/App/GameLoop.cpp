// The part of CGame that starts the game, runs its ticks, and loads and releases the player's data.

#include "App/Lists.h"
#include "App/NetworkScene.h"
#include "Base/AudioManager.h"
#include "Base/FailedStarts.h"
#include "Base/StringManager.h"
#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/PendingPushes.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/News.h"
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
    ChangeView(kLoginScene, kTitleScreenView);
    Scheduler::get().schedule(
        Callback<void(float)>([](float) { FailedStarts::forget(); }), kTick, 0); // the start has succeeded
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
    // Stops the timer that requests mails and friends. After the logout, its requests would go to the login server.
    Scheduler::get().unschedule(Callback(this, &CGame::onWaitMailRequestOver));
    releaseManagers();
}

void CGame::UpdateLogic(float)
{
    tellForeground();
    m_time = int64_t(Clock::seconds());
    auto* packets = DataPacketCache::Instance();
    packets->HandleRecvDPs();
    showPendingPushes();
    auto* tips = ZQTipManager::Instance();
    if (CurSceneID() == kBattleScene && !tips->isWaiting()) // the battle pauses while the player has to wait
        BattleMovie::Instance()->Update();
    showNews();
    tips->Update();
    tips->UpdateWaitingLayer();
    auto* login = LoginManager::Instance();
    if (int left = login->getClickCountDown(); left > 0)
        login->setClickCountDown(left - 1);
    if (packets->isSeqWrong()) {
        log("The server's frames are out of sequence");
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

void CGame::startWaitMailRequest()
{
    Scheduler::get().schedule(Callback(this, &CGame::onWaitMailRequestOver), 0, 0, 3);
}

void CGame::onWaitMailRequestOver(float)
{
    DataPacketFactory::SendZQCMD_CSC_MAIL_LIST();
    DataPacketFactory::SendFriendList(); // most screens that show players need this list to recognise friends
}

void CGame::DoReConnect()
{
    DisConnect();
    dropUnansweredRequests();
    NetworkScene::Instance()->ShowReConnect();
}
