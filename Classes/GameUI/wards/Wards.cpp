// Registers the screen of the wards and the screen for melting. Melting yields yuanqi, which the player needs to
// improve wards.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/wards/ArtificeScene.h"
#include "GameUI/wards/WardsScene.h"

void addWards()
{
    ViewRegistry::add<WardsScene>(kWardsView);
    ViewRegistry::add<ArtificeScene>(kMeltingView);
}
