/*
 * Turns a button's command into an action: the text is split at its commas, the first number picks
 * what to do, and the second says which button or item it is for. Codes above 100 make no use of
 * the second field, since the server gets the whole text back.
 */
#include "App/DialogCommands.h"

#include "Base/GameSettings.h"
#include "Base/ZQStringTool.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/trade/ShopManager.h"

#include <cstdlib>

namespace {
constexpr int kHome = 0, kBuyCoins = 1, kShop = 2, kCommunity = 3, kLastOwn = 100;
}

void runCommand(std::string_view command)
{
    std::vector<std::string> fields;
    for (auto& field : ZQStringTool::Split(command, ","))
        if (!field.empty())
            fields.push_back(field);
    if (fields.empty())
        return;
    int code = std::atoi(fields[0].c_str());
    // -1 marks a missing argument. So "0" only goes home, while "2" alone opens no item, because
    // its branch needs 0 or more.
    int argument = fields.size() > 1 ? std::atoi(fields[1].c_str()) : -1;

    auto* game = CGame::Instance();
    if (code > kLastOwn) {
        DataPacketFactory::SendRecycleCheck(std::string(command));
    } else if (code == kHome) {
        if (argument < 0)
            return game->ClosePopupsAndChangeView(kGameScene, kHomeView);
        GuideManager::Instance()->passThrough(kHomeView, [=] { ButtonManager::Instance()->onClickBtn(argument); });
    } else if (code == kBuyCoins) {
        // The recharge popup opens only if checkGuestInchargeTips returns false.
        if (!LoginManager::Instance()->checkGuestInchargeTips())
            game->ShowPopup(kRechargeView);
    } else if (code == kShop) {
        if (argument >= 0) {
            ShopManager::Instance()->setSelectedStoreItem(argument);
            game->ShowPopup(kShopItemView);
        }
    } else if (code == kCommunity) {
        game->OpenUrl(gameSetting("communityPage"));
    }
}
