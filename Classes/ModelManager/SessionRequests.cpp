// Requests about the login, the player's character, the newbie guides and titles.

#include "ModelManager/SessionRequests.h"

#include "Base/InstalledResources.h"
#include "Base/SysInfoUtils.h"
#include "engine/base/log.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"
#include "network/commands/Request.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/DialogMessages.h"
#include "network/protocol/GuideMessages.h"
#include "network/protocol/LoginMessages.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/TitleMessages.h"

using namespace CProto;
using engine::log;
using InstalledResources::kClientVersion;

namespace {

constexpr size_t kLongestCommand = 1024;

// Copies a text into a message's field. Texts from outside may be too long, so they're cut. They may be secret, so the
// log doesn't show them.
void set(auto& field, const std::string& text, const char* name)
{
    if (!field.assign(text.data(), text.size()))
        log("The login's %s is cut to %d bytes", name, field.size());
}

// Fills in the account that logs in, and the names of the publisher and its channel.
void fill(stLoginInfo& info, const std::string& account, const std::string& token)
{
    set(info.account, account, "account");
    set(info.token, token, "token");
    set(info.platform, LoginManager::Instance()->getLoginPlatform(), "platform");
    info.channel = "pervolanski";
    info.publisher = "hastrel";
}

std::string logged(const std::string& text)
{
    log("CreateLoginGSVersion %s", text);
    return text;
}

}

#include "network/commands/defined.def"

#include "ModelManager/SessionRequests.def"

void DataPacketFactory::SendLoginPlat(
    const std::string& account, const std::string& token, const std::string& timeStamp)
{
    request<ZQCMD_CSC_LOGINCS>([&](auto& body) {
        fill(body.login_info, account, token);
        set(body.login_info.timestamp, timeStamp, "time stamp");
        body.login_info.client_version = kClientVersion;
    });
}

void DataPacketFactory::SendGSDispatch(int16_t partition)
{
    request<ZQCMD_CSC_GSDISPATCHCS>([&](auto& body) { body.part_id = uint16_t(partition); }, Reply::None, true);
}

void DataPacketFactory::SendLoginGSVersion(const std::string& openId, const std::string& signature,
    const std::string& payToken, const std::string& pf, bool reconnect)
{
    request<ZQCMD_CSC_GSLOGINCS>(
        [&](auto& body) {
            fill(body.login_info, openId, signature);
            auto& info = body.gs_login_info;
            set(info.pf, pf, "pf value");
            set(info.pay_token, payToken, "payment token");
            set(info.sid, UserManager::Instance()->getSid(), "session id");
            // Reports version 0 for each data set, so that the server sends all of them.
            info.data_version.versions.setsize(info.data_version.versions.capacity);
            info.data_version.extra_versions.setsize(info.data_version.extra_versions.capacity);
            info.reconnect = reconnect;
            auto* device = SysInfoUtils::Instance();
            info.carrier = logged(device->getCarrierInfo());
            info.network_status = logged(device->getNetworkStatus());
            info.device_type = logged(device->getDeviceType());
            info.client_version = logged(kClientVersion);
            set(info.push_token, LoginManager::Instance()->getFKToken(), "push token");
            set(info.push_account, logged(LoginManager::Instance()->getFKAccount()), "push account");
        },
        Reply::None);
}
