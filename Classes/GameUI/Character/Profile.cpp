// Registers the screens about the player: the profile, titles, VIP levels and memberships.

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Character/CharacterInfo.h"
#include "GameUI/Character/CharacterTitle_ListView.h"
#include "GameUI/Character/CharacterTitle_TipBox.h"
#include "GameUI/Character/CharacterVip_DetailView.h"
#include "GameUI/Character/OZHuiyuanDetailView.h"
#include "ModelManager/FeatureHooks.h"

// Other code can then open these screens by id, without including their headers.
void addProfile()
{
    ViewRegistry::add<CharacterInfo>(kPlayerView);
    ViewRegistry::add<CharacterTitle_ListView>(kTitlesView);
    ViewRegistry::add<CharacterTitle_TipBox>(kNewTitleView);
    ViewRegistry::add<CharacterVip_DetailView>(kVipView);
    ViewRegistry::add<OZHuiyuanDetailView>(kMembershipView);
    // Whoever calls this hook needs to know no screen. A change of titles refreshes the title list
    // as a whole, but on the profile it only calls updateTitleName().
    featureHooks().titlesChanged = [] {
        refreshView(kTitlesView);
        withView<CharacterInfo>(kPlayerView, [](auto& profile) { profile.updateTitleName(); });
    };
}
