// Registers the screens with rewards for levels and logins, and the preview of a gift bag.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/gift/CommonGiftScene.h"
#include "GameUI/gift/GiftBagPreviewScene.h"
#include "GameUI/gift/LoginGiftScene.h"
#include "network/protocol/RewardMessages.h"

void addRewards()
{
    using enum CProto::USER_REWARD_TYPE;
    for (auto [view, menu] : { std::pair { kOpeningGiftView, login }, { kLimitedGiftView, limitedLogin },
             { kRewardsView, levelUp }, { kMonthlyCardView, monthlyCard } })
        ViewRegistry::add(view, [menu = menu] { return engine::make<CommonGiftScene>(menu); });
    ViewRegistry::add<LoginGiftScene>(kLoginGiftView);
    ViewRegistry::add<GiftBagPreviewScene>(kGiftPreviewView);
}
