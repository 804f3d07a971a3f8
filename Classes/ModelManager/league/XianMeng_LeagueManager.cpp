#include "ModelManager/league/XianMeng_LeagueManager.h"

#include "Framework/CGame.h"

XianMeng_LeagueManager* XianMeng_LeagueManager::Instance()
{
    static XianMeng_LeagueManager manager;
    return &manager;
}

void XianMeng_LeagueManager::saveLastBroadcastTime()
{
    m_lastBroadcast = CGame::Instance()->GetTime();
}

bool XianMeng_LeagueManager::isBroadcastInCDTime() const
{
    return CGame::Instance()->GetTime() - m_lastBroadcast <= 30;
}
