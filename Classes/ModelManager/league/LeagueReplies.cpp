// Handlers for replies about leagues and their members. Replies about the wishing tree, the store, the prayers and the
// trial are passed on to their own managers.

#include "engine/action/scheduler.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Model/league.pb.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/things/ContentKinds.h"
#include "network/commands/Replies.h"
#include "network/protocol/LeagueBuildingMessages.h"
#include "network/protocol/LeagueManagementMessages.h"

using namespace CProto;

namespace {

void leagueValuesCame(const ZQCMD_CSC_LEAGUE_ATTR_SYNCSC& message)
{
    XianMengDPManager::Instance()->parseXianmengAttSync(message);
    XMShopManager::Instance()->refresh();
    // Only players without a league see the list of leagues. As soon as a league has admitted the player, it opens.
    if (openView(kLeagueListView) && !XianMengDPManager::Instance()->getXianmengName().empty())
        XianMengDPManager::Instance()->enterLeague();
}

// Opens the popup that says that the player is no longer in a league. During a fight or a minigame, this function tries
// again every second instead. If the server's message arrives several times, there's still only one popup.
void tellOfLostLeague(float = 0)
{
    static const engine::Callback<void(float)> later(&tellOfLostLeague);
    auto* game = CGame::Instance();
    engine::Scheduler::get().unschedule(later);
    const bool isOver = game->CurSceneID() == kLoginScene || !XianMengDPManager::Instance()->getXianmengName().empty();
    if (isOver || refreshView(kLeagueLostView))
        return;
    if (isPlayerBusy())
        engine::Scheduler::get().schedule(later, 0, 0, 1);
    else
        game->ShowPopup(kLeagueLostView);
}

void leagueLost(const ZQCMD_CSC_LEAGUE_NO_LEAGUESC& message)
{
    XianMengDPManager::Instance()->forgetLeague();
    XianMeng_LeagueManager::Instance()->setSystemTip(message.text);
    tellOfLostLeague();
}

// Called after a reconnect. If the player has founded or left a league but the reply was lost, the wrong screen is
// still open. So the player's league, or the list of leagues to join, is requested again. The reply opens the right
// screen.
void goWhereLeagueIs()
{
    const bool isMember = !XianMengDPManager::Instance()->getXianmengName().empty();
    if (openView(isMember ? kLeagueListView : kLeagueView))
        DataPacketFactory::SendZQCMD_CS_LEAGUE_ENTER();
}

std::optional<Content> findLeagueBuilding(int id)
{
    auto* building = XianMengDPManager::Instance()->getBuildingInfoById(id);
    if (!building)
        return {};
    return Content { building->building_name(), building->icon() + ".png" };
}

}

void addLeagueReplies()
{
    onReply(&XianMengDPManager::parseZQCMD_CSC_LEAGUE_LIST);
    onReply(&XianMengDPManager::parseZQCMD_CSC_LEAGUE_RANKLIST);
    onReply(&XianMengDPManager::parseZQCMD_CSC_LEAGUE_APPLY);
    onReply(&XianMengDPManager::parseXianmengCreateResult);
    onReply(&XianMengDPManager::parseXianmengDismissResult);
    onReply(&XianMengDPManager::parseXianmengQuitResult);
    onReply(leagueLost);
    onResynced(goWhereLeagueIs);

    onReply(&XianMengDPManager::parseZQCMD_SC_LEAGUE_INFO);
    onReply(leagueValuesCame);
    onReply(&XianMengDPManager::parseBuildingUpgrade);
    onReply(&XianMengDPManager::parseModifyNoticeResult);
    onReply(&XianMengDPManager::parseBroadcastResult);
    onReply(&XianMengDPManager::parseZQCMD_CSC_LEAGUE_MONSTER_LIST);
    onReply(&XianMengDPManager::parseZQCMD_CSC_LEAGUE_MONSTER_ZHULING);

    onReply(&XianMengDPManager::parseMemberListData);
    onReply(&XianMengDPManager::parseMemberOptResult);
    onReply(&XianMengDPManager::parseApplicantListData);
    onReply(&XianMengDPManager::parseApplicantOptResult);

    addContentKind({ kIconBuilding }, { findLeagueBuilding });
}
