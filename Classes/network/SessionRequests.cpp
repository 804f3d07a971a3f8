// Logging in, the player's character, guide and titles.

#include "engine/base/log.h"
#include "GameUI/Login/LoginManager.h"
#include "InstalledResources.h"
#include "ModelManager/Character.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/TitleMessages.h"
#include "network/Request.h"
#include "SysInfoUtils.h"

using namespace CProto;
using engine::log;
using InstalledResources::kClientVersion;

namespace {

constexpr size_t kLongestCommand = 1024;

// Who logs in, and from which publisher's client
void fill(stLoginInfo& info, const std::string& account, const std::string& token)
{
    // Shared by both logins: SendLoginPlat passes an account and its token, SendLoginGSVersion an
    // open ID and a signature. The timestamp and the client version are left to the callers,
    // because the two logins differ there.
    info.account = account;
    info.token = token;
    info.platform = LoginManager::Instance()->getLoginPlatform();
    info.channel = "pervolanski";
    info.publisher = "hastrel";
}

// Returns its argument, so that a value can be logged within the assignment that stores it.
std::string logged(const std::string& text)
{
    log("CreateLoginGSVersion %s", text);
    return text;
}

}

#include "network/SessionRequests.def"

void DataPacketFactory::SendLoginPlat(
    const std::string& account, const std::string& token, const std::string& timeStamp)
{
    log("Login of %s", account);
    // The lambda captures the parameters by reference, so it must not be kept beyond this call.
    request<ZQCMD_CSC_LOGINCS>([&](auto& body) {
        fill(body.login_info, account, token);
        body.login_info.timestamp = timeStamp;
        body.login_info.client_version = kClientVersion;
    });
}

void DataPacketFactory::SendGSDispatch(int16_t partition)
{
    // The conversion restores partitions above 32767, which are negative as int16_t: -25536 is
    // sent as 40000.
    request<ZQCMD_CSC_GSDISPATCHCS>([&](auto& body) { body.part_id = uint16_t(partition); }, Reply::None, true);
}

void DataPacketFactory::SendLoginGSVersion(const std::string& openId, const std::string& signature,
    const std::string& payToken, const std::string& pf, bool reconnect)
{
    request<ZQCMD_CSC_GSLOGINCS>(
        [&](auto& body) {
            fill(body.login_info, openId, signature);
            auto& info = body.gs_login_info;
            info.pf = pf;
            info.pay_token = payToken;
            info.sid = UserManager::Instance()->getSid();
            // Version 0 of everything: the server sends it all.
            info.data_version.versions.setsize(info.data_version.versions.capacity);
            // Only the size is set here, so the versions are 0 only as long as the elements of a
            // new body start at zero.
            info.data_version.extra_versions.setsize(info.data_version.extra_versions.capacity);
            // The flag doesn't affect the version lists above, so a reconnection asks for all data
            // too.
            info.reconnect = reconnect;
            auto* device = SysInfoUtils::Instance();
            info.carrier = logged(device->getCarrierInfo());
            info.network_status = logged(device->getNetworkStatus());
            info.device_type = logged(device->getDeviceType());
            // This login carries the client version in gs_login_info, whereas SendLoginPlat puts
            // it in login_info.
            info.client_version = logged(kClientVersion);
            // Assigned without `logged`, which keeps the push token out of the log. The same holds
            // for the pay token, the signature and the sid above.
            info.push_token = LoginManager::Instance()->getFKToken();
            info.push_account = logged(LoginManager::Instance()->getFKAccount());
        },
        Reply::None);
}
