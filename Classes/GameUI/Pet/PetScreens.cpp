// Registers the screens about pets.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Pet/PetEnvolutionView.h"
#include "GameUI/Pet/PetListPop.h"
#include "GameUI/Pet/PetListView.h"
#include "GameUI/Pet/PetRebornView.h"
#include "GameUI/Pet/PetUpgradeView.h"

// Ties each view id to the class of its screen. This has to run before one of these ids is used to
// open a screen.
void addPetScreens()
{
    ViewRegistry::add<PetListView>(kPetsView);
    ViewRegistry::add<PetListPop>(kPetMenuView);
    ViewRegistry::add<PetUpgradeView>(kPetUpgradeView);
    ViewRegistry::add<PetEnvolutionView>(kPetEvolutionView);
    ViewRegistry::add<PetRebornView>(kPetRebirthView);
}
