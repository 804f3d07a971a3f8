/*
 * Turns the server's replies about the tree into counts and running countdowns, then refreshes the
 * tree's screen. A full reply sets both chores and the peaches, while a reply to one chore goes
 * through take() and changes only that chore.
 */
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
    water = { reply.water_count, reply.water_limit, Countdown(reply.water_seconds) };
    pick = { reply.pick_count, reply.pick_limit, Countdown(reply.pick_seconds) };
    // Copies at most three peaches. If the reply has only two, the third slot keeps its old state.
    std::transform(reply.peaches.begin(), reply.peaches.begin() + std::min(reply.peaches.size(), int(peaches.size())),
        peaches.begin(), [](auto& peach) {
            return Peach { peach.state, Countdown(peach.seconds) };
        });
    refreshView(kLeagueTreeView);
}

void XMTreeManager::take(Chore& chore, const CProto::TreeReply& reply)
{
    // A refused chore keeps its count and its countdown, and the screen isn't refreshed.
    if (!reply.done)
        return;
    chore.count = reply.count;
    chore.wait = Countdown(reply.seconds);
    refreshView(kLeagueTreeView);
}

bool XMTreeManager::isPeachDue() const
{
    return std::ranges::any_of(peaches,
        [](auto& peach) { return (peach.state == kMonkey || peach.state == kRipening) && peach.wait.isOver(); });
}
