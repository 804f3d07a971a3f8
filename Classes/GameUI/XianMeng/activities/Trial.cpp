/*
 * Registers the views of the league's trial, passes the server's replies to XMBossManager, and
 * connects the trial to the league's hooks and the end of battles.
 */
#include "Battle/BattleExits.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/XianMeng/activities/TrialViews.h"
#include "GameUI/XianMeng/LeagueHooks.h"
#include "network/commands/Replies.h"
#include "network/protocol/BattleRecordMessages.h"

void addLeagueTrial()
{
    ViewRegistry::add<XMBossEnterView>(kTrialEntryView);
    ViewRegistry::add<XMBossGuardView>(kTrialGuardsView);
    ViewRegistry::add<XMBossFinalView>(kTrialFinalView);
    addTrialPopups();

    onReply(&XMBossManager::parseTrialInfo);
    // Otherwise the manager would go on waiting for an answer that can't come any more.
    onAnswersLost([] { XMBossManager::Instance()->stopAwaitingInfo(); });
    onReply(&XMBossManager::parseTrialLiveInfo);
    onReply(&XMBossManager::parseTrialIspire);
    onReply(&XMBossManager::parseTrialRestClear);

    leagueHooks().askForTrial = [] { XMBossManager::Instance()->askForTrialInfo(true); };
    // The result of the fight is ignored, because the trial's state is requested after either
    // outcome.
    for (auto type : { CProto::eBattleType::leagueBoss, CProto::eBattleType::otherLeagueBoss })
        battleExit(type).tell = [](bool) { XMBossManager::Instance()->askForTrialInfo(true); };
}
