/*
 * Passes each request to the host application as a method name followed by its arguments. The
 * functions return nothing and keep no state. Only web pages take another way, through the engine.
 */
#include "Base/ZQPlatform.h"

#include "engine/app/host.h"

using engine::hostService;

ZQPlatform* ZQPlatform::Instance()
{
    static ZQPlatform platform;
    return &platform;
}

void ZQPlatform::ZQInvokeNuvotiLogin()
{
    hostService().call("nuvotiLoginOn", "");
}

void ZQPlatform::ZQNuvotiLoginOut()
{
    hostService().call("nuvotiLoginOut", "");
}

void ZQPlatform::ZQInvokeGameBillingPage(const Purchase& p)
{
    // All arguments are strings, so the compiler wouldn't notice two that are swapped. The host
    // tells them apart by their order.
    hostService().call(
        "gameBillingPage", p.productId, p.price, p.serverId, p.guid, p.name, p.level, p.coins, p.orderId, p.version);
}

void ZQPlatform::ZQInvokeOlpaBillingPage(const std::string& first, const std::string& second)
{
    hostService().call("nuvotiBillingPage", first, second);
}

void ZQPlatform::ZQInvokeGameSharePhoto(const std::array<std::string, 5>& t)
{
    hostService().call("gameSharePhoto", t[0], t[1], t[2], t[3], t[4]);
}

void ZQPlatform::ZQInvokeGameInviteView(const std::string& page)
{
    // The page is the eighth argument; the seven before it are left empty.
    hostService().call("gameInviteView", "", "", "", "", "", "", "", page);
}

void ZQPlatform::ZQInvokeGameUserCenterView()
{
    hostService().call("gameUserCenterView");
}

void ZQPlatform::ZQInvokeGameSendSelectSever(int serverId)
{
    hostService().call("gameSendSelectSever", serverId);
}

void ZQPlatform::ZQOpenUrl(const std::string& url)
{
    engine::openUrl(url);
}
