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
#include "ViewRegistry.h"
#include "ZQPlatform.h"
#include "ZQTipManager.h"
#include "ZQView.h"

using namespace engine;

template <class T>
static T* only()
{
    static T& object = *new T;
    return &object;
}

// Logging in
LoginManager* LoginManager::Instance()
{
    return only<LoginManager>();
}
void LoginManager::loginOnNuvoti(const std::string& sign, const std::string& account, const std::string& timeStamp)
{
    if (!sign.empty() && !account.empty() && !timeStamp.empty())
        log("Would log the player in");
}
void LoginManager::setLoginState(int state)
{
    log("LoginManager::setLoginState state = %d", state);
    m_state = state;
}
void LoginManager::logon(bool) { }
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
    Scheduler::get().schedule(Callback(this, &LoginManager::backToTitle), 0, 0, 0.1f);
}
void LoginManager::backToTitle(float)
{
    ZQTipManager::Instance()->CloseWaitingLayer();
    auto* game = CGame::Instance();
    game->setInGame(false);
    game->ChangeView(kLoginScene, 3);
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
    ViewRegistry::add(3, EmptyTitle::create);
}
