// Registers the league's screens.

#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/Rank/RankingHooks.h"
#include "GameUI/XianMeng/LeagueHooks.h"
#include "GameUI/XianMeng/LeagueLists.h"
#include "GameUI/XianMeng/XianMeng_BuildingUpgradePop.h"
#include "GameUI/XianMeng/XianMeng_CreateView.h"
#include "GameUI/XianMeng/XianMeng_EventListView.h"
#include "GameUI/XianMeng/XianMeng_FamilyListView.h"
#include "GameUI/XianMeng/XianMeng_MainView.h"
#include "GameUI/XianMeng/XianMeng_ManagerListView.h"
#include "GameUI/XianMeng/XianMeng_MemberListView.h"
#include "GameUI/XianMeng/XianMeng_MemberOptPop.h"
#include "GameUI/XianMeng/XianMeng_NoticeModifyPop.h"
#include "GameUI/XianMeng/XMSystemTipView.h"
#include "ModelManager/league/XianMengDPManager.h"

LeagueHooks& leagueHooks()
{
    // Created by the first call, so the functions that fill the hooks and the screens that use
    // them can call this in any order and share one object.
    static LeagueHooks hooks;
    return hooks;
}

void addLeagueScreens()
{
    // Each view id is tied to its class here, so opening a league screen by its id depends on this
    // function having run.
    ViewRegistry::add<XianMeng_FamilyListView>(kLeagueListView);
    ViewRegistry::add<XianMeng_RankListDialog>(kLeagueRankingView);
    ViewRegistry::add<XianMeng_CreateView>(kLeagueCreateView);
    ViewRegistry::add<XianMeng_MainView>(kLeagueView);
    ViewRegistry::add<XianMeng_NoticeModifyPop>(kLeagueNoticeView);
    ViewRegistry::add<XianMeng_EventListView>(kLeagueEventsView);
    ViewRegistry::add<XianMeng_MemberListView>(kLeagueMembersView);
    ViewRegistry::add<XianMeng_MemberOptPop>(kLeagueMemberOptionsView);
    ViewRegistry::add<XianMeng_ManagerListView>(kLeagueManageView);
    ViewRegistry::add<XianMeng_BuildingUpgradePop>(kLeagueBuildingView);
    ViewRegistry::add<XMSystemTipView>(kLeagueLostView);

    // The ranking reaches the league's rows and request through these two hooks, without including
    // the league's headers. They belong together: askLeagues requests the data that showLeagues
    // draws from the XianMengDPManager.
    rankingHooks().showLeagues = LeagueLists::showRanking;
    rankingHooks().askLeagues = [] { XianMengDPManager::Instance()->requestLeagueRank(); };
}
