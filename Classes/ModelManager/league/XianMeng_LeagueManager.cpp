/*
 * Creates the single shared object on first use.
 */
#include "ModelManager/league/XianMeng_LeagueManager.h"

XianMeng_LeagueManager* XianMeng_LeagueManager::Instance()
{
    static XianMeng_LeagueManager manager;
    return &manager;
}
