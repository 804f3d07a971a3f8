// Registers the screens for the wards, and for melting, which yields the yuanqi that wards cost.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/wards/ArtificeScene.h"
#include "GameUI/wards/WardsScene.h"

void addWards()
{
    ViewRegistry::add<WardsScene>(kWardsView);
    ViewRegistry::add<ArtificeScene>(kMeltingView);
}
