#pragma once

#include <array>
#include <string>

// The publisher's services, which the host application shows outside the game. Their results arrive later, as calls
// from the host (HostEvents.h). Without a host nothing happens.
class ZQPlatform {
public:
    static ZQPlatform* Instance();

    void ZQInvokeNuvotiLogin();
    void ZQNuvotiLoginOut();

    struct Purchase {
        std::string productId, price;
        std::string serverId, guid, name, level; // these describe the buyer
        std::string coins, orderId;
        std::string version; // "ver=1.1.23"
    };
    void ZQInvokeGameBillingPage(const Purchase& purchase);
    void ZQInvokeOlpaBillingPage(const std::string& first, const std::string& second);

    void ZQInvokeGameSharePhoto(const std::array<std::string, 5>& texts);
    void ZQInvokeGameInviteView(const std::string& page);
    void ZQInvokeGameUserCenterView();
    void ZQInvokeGameSendSelectSever(int serverId);
    void ZQOpenUrl(const std::string& url); // opens only web pages
};
