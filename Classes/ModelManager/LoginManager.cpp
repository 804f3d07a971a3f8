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

// Calls `step` once, a moment later. If `soon` is called again before that, the wait starts anew.
void soon(LoginManager* manager, void (LoginManager::*step)(float))
{
    Callback call(manager, step);
    Scheduler::get().unschedule(call);
    Scheduler::get().schedule(call, 0, 0, kMoment);
}

// Escapes a text for use as a value in a URL. The characters of ordinary tokens don't change.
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
    static auto* manager = new LoginManager; // never destroyed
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
        // The request has no sequence number, so only the timeout of this waiting layer notices a missing reply.
        ZQTipManager::Instance()->ShowWaitingLayer();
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
        CGame::Instance()->startWaitMailRequest();
        registerDevice();
        break;
    }
    m_state = state;
}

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
    // If the player has changed accounts on the publisher's page, returns to the title screen, where they have to log
    // in again.
    const bool hasChosen = m_state > kPlatformLogin; // whether the player has already chosen a partition
    if (hasChosen && account != user->getNuvotoAcccount())
        return delayLogout();
    user->setNuvotoSessionID(sign);
    user->setNuvotoAcccount(account);
    user->setNuvotoTimeStamp(timeStamp);
    if (!hasChosen) // otherwise the session goes on as it is
        soon(this, &LoginManager::connectToLogin);
}

void LoginManager::connectToLogin(float)
{
    if (UserManager::Instance()->getNuvotoAcccount().empty())
        return; // the player has logged out in the meantime
    if (CGame::Instance()->CurSceneID() == kFirstStartScene)
        return; // resources are being updated; afterwards, the title screen starts the login again
    if (m_state > kPlatformLogin)
        return delayLogout(); // the player has already chosen a partition with the previous account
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
    // During a resource update, there's no need to open the title screen: it opens when the update ends.
    if (game->CurSceneID() != kFirstStartScene && game->TopView() && game->CurViewID() != kTitleScreenView)
        game->ClosePopupsAndChangeView(kLoginScene, kTitleScreenView);

    SocketThread::Instance()->stop();
    LoginServer::Instance()->setCurGameServerIndex(-1);
    DataPacketCache::Instance()->ClearCache();
    log("LoginManager::logout end");
}

void LoginManager::logon(bool toGameServer)
{
    m_redirected = false;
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

bool LoginManager::followRedirect()
{
    if (std::exchange(m_redirected, true))
        return false;
    SocketThread::Instance()->stop();
    LoginServer::Instance()->setCurGameServerIndex(-1);
    DataPacketCache::Instance()->ClearCache();
    CGame::Instance()->CreateConnect(true, [this](int error) { error ? logout() : setLoginState(kPlatformLogin); });
    return true;
}

void LoginManager::reSendGSVersion()
{
    auto* user = UserManager::Instance();
    if (user->getOpenId().empty() || user->getA2sig().empty())
        return; // this publisher provides neither value; the server recognises the session without them
    log("this's a reconnect dp");
    DataPacketFactory::SendLoginGSVersion(
        user->getOpenId(), user->getA2sig(), user->getPayToken(), user->getPf(), true);
    ZQTipManager::Instance()->ShowLoginWaitingLayer();
}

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

// Continues even if the story has failed. Otherwise a broken story would keep new players out of the game.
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
    if (!showNotices)
        return;
    if (RewardNoticeManager::Instance()->checkShowRewardNotice())
        game->ShowPopup(kRewardNoticeView);
    auto* notices = SysSettingManager::Instance();
    if (int count = notices->getNoticeInfoShownCount(); count > 0) {
        notices->setShowDetailDirectly(count == 1); // a single notice opens at once, without the list
        game->ShowPopup(kNoticeBoardView);
    }
}

// Registers this device for the publisher's push notifications. The reply is ignored.
void LoginManager::registerDevice()
{
    auto url = format("%s/setGuid/?Guid=%llu&device=%s&token=%s&Partition=%d", CGame::getApiURL(),
        UserManager::Instance()->getGuid(), "android", escaped(m_deviceToken), m_partition);
    log("setGuid:url=%s", CGame::getApiURL()); // logs no parameters, since the token is secret
    Http::send(HttpRequest::create(url, {}));
    ZQPlatform::Instance()->ZQInvokeGameSendSelectSever(m_partition);
}
