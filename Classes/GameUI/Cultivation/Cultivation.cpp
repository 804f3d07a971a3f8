// The screens on which generals grow stronger, and the one that tells when the player has.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Cultivation/LevelUpgradeView.h"

void addCultivation()
{
    ViewRegistry::add<LevelUpgradeView>(kLevelUpView);
}
