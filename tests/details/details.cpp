/*
 * Prepares the tests of detail screens, with plain views in place of the features that buttons
 * lead to, and passes commands to the open screen.
 */
#include "tests/details/details.h"

#include "Framework/Screen.h"
#include "Framework/ViewRegistry.h"

void DetailTest::SetUp()
{
    PlayTest::SetUp();
    for (auto view : { kGeneralsView, kBagView, kFateView, kTrainingView, kSummonedView, kPracticeView, kStrengthenView,
             kRefineView, kLevelUpItemView, kSkillUpgradeView, kTeachingView, kCardDrawView, kPetUpgradeView,
             kPetEvolutionView, kPetRebirthView })
        ViewRegistry::add<ZQView>(view);
}

void DetailTest::announce(unsigned command)
{
    // The command reaches the top view alone, so the screen under test has to be on top.
    engine::as<Screen>(game->TopView())->HandelDataReceive(command);
}
