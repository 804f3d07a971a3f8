#include "ModelManager/league/XMTreeManager.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/league/LeagueRequests.h"

#include <algorithm>

XMTreeManager* XMTreeManager::Instance()
{
    static XMTreeManager manager;
    return &manager;
}

void XMTreeManager::askForTreeInfo()
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_MAGICTREE_INFO();
}

void XMTreeManager::parseTreeInfo(const CProto::ZQCMD_CSC_LEAGUE_MAGICTREE_INFOSC& reply)
{
    water = { reply.water_count, reply.water_limit, reply.water_seconds };
    pick = { reply.pick_count, reply.pick_limit, reply.pick_seconds };
    std::copy_n(reply.peaches.begin(), std::min(reply.peaches.size(), int(peaches.size())), peaches.begin());
    refreshView(kLeagueTreeView);
}

void XMTreeManager::take(Chore& chore, const CProto::TreeReply& reply)
{
    if (!reply.done)
        return;
    chore.count = reply.count;
    chore.seconds = reply.seconds;
    refreshView(kLeagueTreeView);
}

bool XMTreeManager::updateTime()
{
    auto countDown = [](uint32_t& seconds) { return seconds -= seconds > 0; };
    countDown(water.seconds);
    countDown(pick.seconds);
    for (auto& peach : peaches)
        if ((peach.state == kMonkey || peach.state == kRipening) && countDown(peach.seconds) == 0)
            return true;
    return false;
}
