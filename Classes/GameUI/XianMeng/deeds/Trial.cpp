/*
 * Connects the trial to the rest of the game: its views are registered by id, the server's replies
 * go to XMBossManager, and hooks let other code ask for the trial's state.
 */
#include "Battle/WaysBack.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/XianMeng/deeds/TrialViews.h"
#include "GameUI/XianMeng/LeagueDeeds.h"
#include "network/commands/Replies.h"
#include "network/protocol/BattleRecordMessages.h"

void addLeagueTrial()
{
    ViewRegistry::add<XMBossEnterView>(kTrialEntryView);
    ViewRegistry::add<XMBossGuardView>(kTrialGuardsView);
    ViewRegistry::add<XMBossFinalView>(kTrialFinalView);
    addTrialPopups();

    onReply(&XMBossManager::parseTrialInfo);
    onReply(&XMBossManager::parseTrialLiveInfo);
    onReply(&XMBossManager::parseTrialIspire);
    onReply(&XMBossManager::parseTrialRestClear);

    leagueDeeds().askForTrial = [] { XMBossManager::Instance()->askForTrialInfo(true); };
    // Both kinds of boss battle ask for the state again on the way back, whatever the bool says.
    for (auto type : { CProto::eBattleType::leagueBoss, CProto::eBattleType::otherLeagueBoss })
        wayBack(type).tell = [](bool) { XMBossManager::Instance()->askForTrialInfo(true); };
}
