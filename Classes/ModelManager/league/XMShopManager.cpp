/*
 * Creates the one shared store on first use and refreshes its popup on request.
 */
#include "ModelManager/league/XMShopManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

XMShopManager* XMShopManager::Instance()
{
    static XMShopManager manager;
    return &manager;
}

void XMShopManager::refresh()
{
    refreshView(kSelectionView);
}
