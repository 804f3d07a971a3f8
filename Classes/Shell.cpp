// The screens that belong to no feature.

#include "GameUI/common/ZQInfoPop.h"
#include "ViewRegistry.h"

void addShell()
{
    ViewRegistry::add(167, ZQInfoPop::create);
}
