/*
 * Stores the server's last list of prayers and compares its counts with the limits for the
 * league's level. parseSacrificeInfo replaces the whole list and then refreshes the prayer screen.
 * Sending a prayer doesn't change the counts, so canPray uses the old ones until the next list
 * arrives.
 */
#include "ModelManager/league/SacrificeManager.h"

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/league.pb.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"

// Null if the table has no row for the league's current level.
static const league::leagueLevelConfig* prayerLimits()
{
    auto* own = XianMengDPManager::Instance();
    return own->getLevelConf(own->getXianmengLevel());
}

SacrificeManager* SacrificeManager::Instance()
{
    static SacrificeManager manager;
    return &manager;
}

// With a limit of 3, two prayers allow another and three don't.
bool SacrificeManager::canPray() const
{
    auto* limits = prayerLimits();
    return limits && int64_t(prayers.own_prayers) < limits->user_pray_time_limit();
}

int SacrificeManager::leagueLimit() const
{
    auto* limits = prayerLimits();
    return limits ? limits->league_pray_time_limit() : -1;
}

void SacrificeManager::askForSacrificeInfo()
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_PRAY_LIST();
}

void SacrificeManager::SendSacrifice(int prayer)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_PRAY(prayer);
}

void SacrificeManager::parseSacrificeInfo(const CProto::ZQCMD_CSC_LEAGUE_PRAY_LISTSC& reply)
{
    prayers = reply;
    engine::log("prayers: %d own, %d of the league", prayers.own_prayers, prayers.league_prayers);
    refreshView(kLeaguePrayerView);
}
