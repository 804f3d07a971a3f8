// Registers the screens that improve generals, and the one that announces the player's new level.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Cultivation/GeneralPractiseView.h"
#include "GameUI/Cultivation/GeneralTrainView.h"
#include "GameUI/Cultivation/GeneralTransmitView.h"
#include "GameUI/Cultivation/GeneralYuanView.h"
#include "GameUI/Cultivation/LevelUpgradeView.h"
#include "GameUI/Cultivation/LevelUpItemView.h"
#include "GameUI/Cultivation/YuanResultView.h"

// Pairs view ids with the classes built for them, so that callers can open a screen without
// including its header. The shared base CultivationView has no id, because only concrete screens
// such as GeneralPractiseView are listed. The order of the lines carries no meaning.
void addCultivation()
{
    ViewRegistry::add<GeneralPractiseView>(kPracticeView);
    ViewRegistry::add<GeneralTransmitView>(kTeachingView);
    ViewRegistry::add<LevelUpItemView>(kLevelUpItemView);
    ViewRegistry::add<GeneralTrainView>(kTrainingView);
    ViewRegistry::add<GeneralYuanView>(kFateView);
    ViewRegistry::add<YuanResultView>(kFateResultView);
    ViewRegistry::add<LevelUpgradeView>(kLevelUpView);
}
