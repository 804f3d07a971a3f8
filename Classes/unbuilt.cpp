// What the shell calls of features that aren't built yet, with the least that lets it run. A feature that comes takes
// its lines out of here.

#include "Battle/BattleMovie.h"
#include "CGame.h"
#include "engine/action/scheduler.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/text/label.h"
#include "GameUI/Login/LoginManager.h"
#include "ModelManager/ShopManager.h"
#include "ModelManager/UserManager.h"
#include "network/DataPacketFactory.h"
#include "ViewRegistry.h"
#include "ZQPlatform.h"
#include "ZQTipManager.h"
#include "ZQView.h"

using namespace engine;

// Carries the login from one state to the next: a connection is opened, the request that belongs
// to the new state is sent, and the state is stored. The account, the session and the time stamp
// travel through UserManager, so they must be set before the platform login is sent. When
// connecting fails, control passes to the platform's logout. The shop and the battle answer with a
// log line or do nothing, and a plain picture serves as the title screen to which a delayed logout
// returns.
template <class T>
static T* only()
{
    // Each type gets an object of its own, made at the first call. It's never deleted, so code
    // that runs while the program exits can still use it.
    static T& object = *new T;
    return &object;
}

// Logging in
LoginManager* LoginManager::Instance()
{
    return only<LoginManager>();
}
// The three values are stored before logon, because setLoginState reads them back from UserManager
// to build the platform login.
void LoginManager::loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp)
{
    auto* user = UserManager::Instance();
    user->setNuvotoSessionID(sign);
    user->setNuvotoAcccount(account);
    user->setNuvotoTimeStamp(timeStamp);
    logon(false);
}
void LoginManager::logon(bool toGameServer)
{
    auto* game = CGame::Instance();
    // A result of 0 means that the connection could be opened. Anything else ends in logout, and
    // the state stays as it was.
    if ((toGameServer ? game->CreateConnectPlat() : game->CreateConnect(false)) == 0)
        setLoginState(toGameServer ? kGameServerLogin : kPlatformLogin);
    else
        logout();
}
// A state without a request in the chain below is only logged and stored.
void LoginManager::setLoginState(int state)
{
    log("LoginManager::setLoginState state = %d", state);
    auto* user = UserManager::Instance();
    auto& account = user->getNuvotoAcccount();
    auto* factory = DataPacketFactory::Instance();
    if (state == kPlatformLogin)
        factory->SendLoginPlat(account, user->getNuvotoSessionID(), user->getNuvotoTimeStamp());
    else if (state == kDispatch)
        factory->SendGSDispatch(m_partition);
    else if (state == kGameServerLogin)
        factory->SendLoginGSVersion(account, "hastrel", "hastrel", "hastrel", false);
    m_state = state;
}
void LoginManager::dispatchPart(int16_t partition)
{
    // Must be stored first, since setLoginState sends m_partition with the dispatch request.
    m_partition = partition;
    setLoginState(kDispatch);
}
std::string LoginManager::getLoginPlatform() const
{
    return "oz";
}
void LoginManager::handlePartlist_publisY(const CProto::ZQCMD_CSC_PUBLICYSC&) { }
void LoginManager::reSendGSVersion() { }
void LoginManager::logout()
{
    log("LoginManager::logout");
    ZQPlatform::Instance()->ZQNuvotiLoginOut();
}
void LoginManager::delayLogout()
{
    // The scheduler makes the call later, so the caller returns before the view changes and the
    // connection closes.
    Scheduler::get().schedule(Callback(this, &LoginManager::backToTitle), 0, 0, 0.1f);
}
void LoginManager::backToTitle(float)
{
    ZQTipManager::Instance()->CloseWaitingLayer();
    auto* game = CGame::Instance();
    game->setInGame(false);
    if (game->CurSceneID() != kFirstStartScene) // which leads to the title screen by itself
        game->ChangeView(kLoginScene, 3);
    // Disconnects in both cases, even when the view was left alone.
    game->DisConnect();
}
void LoginManager::delayInvokeLocalFight()
{
    BattleMovie::Instance()->LocalFightDelay(0.1f);
}
void LoginManager::setDeviceToken(const std::string&) { }
bool LoginManager::checkGuestInchargeTips()
{
    return false;
}

ShopManager* ShopManager::Instance()
{
    return only<ShopManager>();
}
void ShopManager::setSelectedStoreItem(int) { }
void ShopManager::requestShopBuyInfo()
{
    log("Would ask for the player's gold");
}

BattleMovie* BattleMovie::Instance()
{
    return only<BattleMovie>();
}
void BattleMovie::Update() { }
void BattleMovie::LocalFightDelay(float)
{
    log("Would start the first battle");
}
void BattleMovie::cancelLocalFight() { }

// The first screen
namespace {
class EmptyTitle : public ZQView {
public:
    static EmptyTitle* create() { return make<EmptyTitle>(); }
    bool init() override
    {
        if (!ZQView::init())
            return false;
        m_music = "dlbeijing";
        // If the picture can't be loaded, the screen still opens, but without it.
        if (auto* sky = Sprite::create("publish/Common/UI/loading.png")) {
            sky->setPosition(320, 480);
            addChild(sky);
        }
        return true;
    }
};
}

void addUnbuilt()
{
    // The number must match the one that backToTitle passes to ChangeView, or the way back finds
    // no such screen here.
    ViewRegistry::add(3, EmptyTitle::create);
}
