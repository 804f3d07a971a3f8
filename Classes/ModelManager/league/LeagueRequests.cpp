// Requests about leagues, their buildings and their trial.

#include "ModelManager/league/LeagueRequests.h"

#include "engine/base/log.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "network/commands/Request.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"
#include "network/protocol/LeagueTrialMessages.h"

using namespace CProto;

static uint64_t ownLeague()
{
    return XianMengDPManager::Instance()->getXianmengGuid();
}

#include "network/commands/defined.def"

#include "ModelManager/league/LeagueRequests.def"

// Expelling a member and handing over the leadership can't be undone. So these two requests are protected like
// payments: they're only sent right after the player has tapped a button.
void DataPacketFactory::SendZQCMD_CSC_LEAGUE_MEMBER_OPT(uint64_t league, uint64_t member, eLeagueMemberOptType option)
{
    using enum eLeagueMemberOptType;
    pay<ZQCMD_CSC_LEAGUE_MEMBER_OPTCS>(
        [&](auto& body) {
            body.league = league;
            body.member = member;
            body.option = option;
        },
        option == expel || option == makeLeader);
}

void DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_STORE_EXCHANGE(eLeagueStoreType store, int entry)
{
    engine::log("store exchange: %d %d", int(store), entry);
    pay<ZQCMD_CSC_LEAGUE_STORE_EXCHANGECS>([&](auto& body) {
        body.league = ownLeague();
        body.type = store;
        body.gridid = uint32_t(entry);
    });
}

void DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_INFO(bool wait)
{
    request<ZQCMD_CSC_LEAGUE_TRIAL_INFOCS>([](auto&) {}, wait ? Reply::Awaited : Reply::None);
}

void DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFO(uint32_t sequence, bool wait)
{
    request<ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOCS>(
        [&](auto& body) { body.sequence = sequence; }, wait ? Reply::Awaited : Reply::None);
}
