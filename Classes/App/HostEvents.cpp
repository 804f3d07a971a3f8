#include "App/HostEvents.h"

#include "Framework/CGame.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/trade/ShopManager.h"

#include <functional>
#include <map>

namespace {

using Texts = std::vector<std::string>;

// The game ignores calls that aren't listed here.
const std::map<std::string, std::function<void(const Texts&)>> kEffects {
    { "ZQSendNuvotiLogin",
        [](auto& texts) { // `texts`: account, signature, time stamp
            LoginManager::Instance()->loginOnNuvoti(texts[1], texts[0], texts[2]);
        } },
    { "ZQSendNeedLogin", [](auto&) { LoginManager::Instance()->delayLogout(); } },
    { "ZQSendCGFinish", [](auto&) { LoginManager::Instance()->delayInvokeLocalFight(); } },
    { "ZQSendBuyInfoRefresh",
        [](auto&) { // only in the game, since the next login brings this information anyway
            if (CGame::Instance()->isInGame())
                ShopManager::Instance()->requestShopBuyInfo();
        } },
    { "ZQSetDeviceToken", [](auto& texts) { LoginManager::Instance()->setDeviceToken(texts[0]); } },
};

}

void handleHostCall(const std::string& call, const Texts& texts)
{
    if (auto effect = kEffects.find(call); effect != kEffects.end())
        effect->second(texts);
}
