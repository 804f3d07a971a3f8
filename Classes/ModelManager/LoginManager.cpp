#include "ModelManager/LoginManager.h"

#include "Base/TextIds.h"
#include "Base/ZQPlatform.h"
#include "Battle/BattleMovie.h"
#include "engine/action/scheduler.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/http/http.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/activities/RewardNoticeManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginServer.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/UserManager.h"
#include "network/DataPacketCache.h"
#include "network/protocol/LoginMessages.h"
#include "network/SocketThread.h"
#include "story/StoryScene.h"

#include <algorithm>

using namespace engine;
using CProto::stPartInfo;

namespace {

constexpr float kMoment = 0.1f; // seconds between a call from the host and the game's reaction

// Calls `step` once, a moment later. Another call before that restarts the wait.
void soon(LoginManager* manager, void (LoginManager::*step)(float))
{
    Callback call(manager, step);
    Scheduler::get().unschedule(call);
    Scheduler::get().schedule(call, 0, 0, kMoment);
}

// For use as a value in an address. Characters of ordinary tokens stay as they are.
std::string escaped(const std::string& text)
{
    constexpr std::string_view kPlain = "-_.~:";
    std::string result;
    for (unsigned char c : text)
        if ((c < 0x80 && std::isalnum(c)) || kPlain.find(char(c)) != kPlain.npos)
            result += char(c);
        else
            result += format("%%%02X", c);
    return result;
}

}

LoginManager* LoginManager::Instance()
{
    static auto* manager = new LoginManager; // its one reference is never released
    return manager;
}

LoginManager::LoginManager() = default;
LoginManager::~LoginManager() = default;

void LoginManager::setLoginState(int state)
{
    log("LoginManager::setLoginState state = %d", state);
    auto* user = UserManager::Instance();
    auto& account = user->getNuvotoAcccount();
    namespace requests = DataPacketFactory;
    switch (state) {
    case kLoggedOut: m_newCharacter = false; break;
    case kPlatformLogin:
        requests::SendLoginPlat(account, user->getNuvotoSessionID(), user->getNuvotoTimeStamp());
        break;
    case kDispatch:
        requests::SendGSDispatch(m_partition);
        ZQTipManager::Instance()->ShowWaitingLayer(); // the request has no number, so nothing else would time out
        break;
    case kGameServerLogin:
        CGame::Instance()->InitData(); // reads the player's files, since the player is known now
        m_firstBattle = false;
        requests::SendLoginGSVersion(account, "hastrel", "hastrel", "hastrel", false);
        ZQTipManager::Instance()->ShowLoginWaitingLayer();
        break;
    case kOpeningStory:
        m_newCharacter = true;
        tellOpeningStory();
        break;
    case kEntered:
        user->saveLocalData();
        if (m_newCharacter) {
            CGame::Instance()->ClosePopup(kCreateActorView);
            tellStory(m_gender == 1 ? 2 : 5, kCharacterStory);
        } else {
            enterGame();
        }
        registerDevice();
        break;
    }
    m_state = state;
}

// The publisher's login and logout

void LoginManager::nuvotiLogin()
{
    log("LoginManager::nuvotiLogin");
    ZQPlatform::Instance()->ZQInvokeNuvotiLogin();
}

void LoginManager::loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp)
{
    log("Logged in with the publisher: %s, %s", account, timeStamp);
    if (sign.empty() || account.empty() || timeStamp.empty())
        return;
    auto* user = UserManager::Instance();
    // The player may have changed accounts on the publisher's page. The title screen then asks them to log in again.
    const bool hasChosen = m_state > kPlatformLogin; // the player has chosen a partition
    if (hasChosen && account != user->getNuvotoAcccount())
        return delayLogout();
    user->setNuvotoSessionID(sign);
    user->setNuvotoAcccount(account);
    user->setNuvotoTimeStamp(timeStamp);
    if (!hasChosen) // else the session goes on as it is
        soon(this, &LoginManager::connectToLogin);
}

void LoginManager::connectToLogin(float)
{
    if (UserManager::Instance()->getNuvotoAcccount().empty())
        return; // the player has logged out since
    if (CGame::Instance()->CurSceneID() == kFirstStartScene)
        return; // resources are being updated; the title screen asks again
    if (m_state > kPlatformLogin)
        return delayLogout(); // meanwhile a partition was chosen with another account
    logon(false);
}

std::string LoginManager::getLoginPlatform() const
{
    constexpr int kGuest = 2;
    return UserManager::Instance()->getLoginType() == kGuest ? "guest" : "oz";
}

void LoginManager::logout()
{
    log("LoginManager::logout");
    ZQPlatform::Instance()->ZQNuvotiLoginOut();
}

void LoginManager::delayLogout()
{
    soon(this, &LoginManager::backToTitle);
}

void LoginManager::backToTitle(float)
{
    auto* user = UserManager::Instance();
    for (auto forget : { &UserManager::setOpenId, &UserManager::setA2sig, &UserManager::setPaytoken,
             &UserManager::setPf, &UserManager::setPfkey, &UserManager::setNuvotoAcccount,
             &UserManager::setNuvotoSessionID, &UserManager::setNuvotoTimeStamp })
        (user->*forget)({});
    ZQTipManager::Instance()->StopWaiting();
    setClickCountDown(0);
    auto* game = CGame::Instance();
    game->setInGame(false);
    setLoginState(kLoggedOut);
    withView<LoginManagerDelegate>(kTitleScreenView, [](auto& title) { title.onLoggedOut(); });
    // During a resource update, the title screen opens by itself afterwards.
    if (game->CurSceneID() != kFirstStartScene && game->TopView() && game->CurViewID() != kTitleScreenView)
        game->ClosePopupsAndChangeView(kLoginScene, kTitleScreenView);

    SocketThread::Instance()->stop();
    LoginServer::Instance()->setCurGameServerIndex(-1);
    DataPacketCache::Instance()->ClearCache();
    log("LoginManager::logout end");
}

// The connections

void LoginManager::logon(bool toGameServer)
{
    auto finished = [=, this](int error) {
        if (error == 0)
            return setLoginState(toGameServer ? kGameServerLogin : kPlatformLogin);
        ZQTipManager::Instance()->ShowCenterTip(
            StringManager::Format(kTextServerUnreachable, toGameServer ? 2 : 1, 1), 3);
        logout();
    };
    auto* game = CGame::Instance();
    toGameServer ? game->CreateConnectPlat(finished) : game->CreateConnect(false, finished);
}

void LoginManager::reSendGSVersion()
{
    auto* user = UserManager::Instance();
    if (user->getOpenId().empty() || user->getA2sig().empty())
        return; // the server knows the session
    log("this's a reconnect dp");
    DataPacketFactory::SendLoginGSVersion(
        user->getOpenId(), user->getA2sig(), user->getPayToken(), user->getPf(), true);
    ZQTipManager::Instance()->ShowLoginWaitingLayer();
}

// Partitions

void LoginManager::handlePartlist_publisY(const CProto::ZQCMD_CSC_PUBLICYSC& reply)
{
    auto& [sid, partitions, last] = reply.login_ret;
    m_partitions.assign(partitions.begin(), partitions.end());
    m_lastPartitions.assign(last.begin(), last.end());
    if (auto* delegate = m_listDelegate.get())
        delegate->onServerList(getPartInfo(0), getPartInfoSize());
}

int LoginManager::getPartInfoSize() const
{
    return int(m_partitions.size());
}

const stPartInfo* LoginManager::getPartInfo(int index) const
{
    return index >= 0 && index < getPartInfoSize() ? &m_partitions[size_t(index)] : nullptr;
}

const stPartInfo* LoginManager::partitionWithId(int id) const
{
    auto found = std::ranges::find(m_partitions, id, &stPartInfo::part_id);
    return found == m_partitions.end() ? nullptr : &*found;
}

int LoginManager::getLastPartInfo(int index) const
{
    return index >= 0 && index < getLastPartInfoSize() ? m_lastPartitions[size_t(index)] : -1;
}

void LoginManager::setPartInfoFind(const stPartInfo* partition)
{
    m_offered = partition ? partition->part_id : -1;
}

void LoginManager::dispatchPart(int16_t partition)
{
    CGame::Instance()->ClosePopupsAndChangeView(kLoginScene, kLoginBackdropView);
    m_partition = partition;
    setLoginState(kDispatch);
}

// A new account

void LoginManager::delayInvokeLocalFight()
{
    soon(this, &LoginManager::startFirstBattle);
}

void LoginManager::delayInvokeJiesuanActionAgain()
{
    soon(this, &LoginManager::continueSettlement);
}

void LoginManager::continueSettlement(float)
{
    if (CGame::Instance()->CurViewID() == kSettlementView)
        withView<SharedSettlement>(kSettlementView, [](auto& settlement) { settlement.actionAgain(); });
}

void LoginManager::startFirstBattle(float)
{
    if (m_state == kGameServerLogin && !std::exchange(m_firstBattle, true))
        BattleMovie::Instance()->LocalFightDelay(kMoment);
}

void LoginManager::tellOpeningStory()
{
    withView<LoginBackdrop>(kLoginBackdropView, [this](auto& backdrop) {
        CGame::Instance()->ClosePopups();
        backdrop.setBg("publish/story/bg/kezhan_yuan.ccbi");
        tellStory(1, kOpening);
    });
}

void LoginManager::tellStory(int scene, STORY_COMPLETE_TYPE type)
{
    if (openView(kStoryView))
        return;
    StoryScene::setShowBlackBg(false);
    StoryScene::setGotoSceneID(scene);
    StoryScene::setStoryListener(this, type);
    CGame::Instance()->ShowPopup(kStoryView);
}

// Goes on even if the story has failed, so that it can't hold the player up.
void LoginManager::onStoryCompleted(STORY_COMPLETE_TYPE type, bool)
{
    auto* game = CGame::Instance();
    game->ClosePopup(kStoryView);
    if (type == kOpening) {
        game->ShowPopup(kCreateActorView);
    } else if (type == kCharacterStory) {
        m_newCharacter = false;
        game->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
    }
}

// Into the game

void LoginManager::enterGame()
{
    auto* guide = GuideManager::Instance();
    auto* game = CGame::Instance();
    bool showNotices = std::exchange(m_showNotices, false);
    guide->setGuideVisible(true);
    if (guide->isGuideShow())
        return;
    if (guide->ForceGuideProgress() <= kLastForcedGuide)
        return guide->changeViewByGuideProgress();
    log("LoginManager::enterGame 04");
    game->ClosePopupsAndChangeView(kGameScene, kHomeView);
    game->startWaitMailRequest();
    if (!showNotices)
        return;
    if (RewardNoticeManager::Instance()->checkShowRewardNotice())
        game->ShowPopup(kRewardNoticeView);
    auto* notices = SysSettingManager::Instance();
    if (int count = notices->getNoticeInfoShownCount(); count > 0) {
        if (count == 1)
            notices->setShowDetailDirectly(true); // read when the board opens
        game->ShowPopup(kNoticeBoardView);
    }
}

// Registers this device for the publisher's notices. The reply is ignored.
void LoginManager::registerDevice()
{
    auto url = format("%s/setGuid/?Guid=%llu&device=%s&token=%s&Partition=%d", CGame::getApiURL(),
        UserManager::Instance()->getGuid(), "android", escaped(m_deviceToken), m_partition);
    log("setGuid:url=%s", CGame::getApiURL()); // the token is the device's secret
    Http::send(HttpRequest::create(url, {}));
    ZQPlatform::Instance()->ZQInvokeGameSendSelectSever(m_partition);
}
