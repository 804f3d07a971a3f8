/*
 * Keeps the state of the trial, sends its requests and leads the player to the screen for its
 * phase. parseTrialInfo copies the server's reply into m.trial, and screenOfTrial picks the screen
 * from that. The feed of hits is separate: each request for it sends the sequence number from the
 * last reply.
 */
#include "ModelManager/league/XMBossManager.h"

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

using namespace CProto;

static constexpr int kMostFeedRows = 100; // the most entries in the list of hits, and in the ranking

// A beaten boss is checked first, because its anger can still be full, which would otherwise lead
// to the final fight. With 600 seconds left, an anger of 40 out of 100 gives the guards' screen,
// and 100 gives the boss.
static ViewId screenOfTrial(const XMBossManager::Trial& trial)
{
    if (trial.isBossBeaten() || trial.time() < 0)
        return kTrialEntryView;
    return trial.isBossOut() ? kTrialFinalView : kTrialGuardsView;
}

XMBossManager* XMBossManager::Instance()
{
    static XMBossManager manager;
    return &manager;
}

void XMBossManager::askForTrialInfo(bool wait)
{
    // A request that doesn't wait mustn't cancel an earlier one that does, so the flag is only
    // ever added here.
    m.isInfoAwaited |= wait;
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_INFO(wait);
}

void XMBossManager::parseTrialInfo(const ZQCMD_CSC_LEAGUE_TRIAL_INFOSC& reply)
{
    auto* game = CGame::Instance();
    // The exchange has to come first: after an open screen, `||` would skip it, and the flag would
    // stay set for a later reply. It also resets the flag before the early returns below.
    const bool leadsOn = std::exchange(m.isInfoAwaited, false) || openView(kTrialEntryView)
        || openView(kTrialGuardsView) || openView(kTrialFinalView);
    // On the login screen or in a battle, the reply is dropped and the stored trial stays as it
    // was.
    if (game->CurSceneID() == kLoginScene || featureHooks().inBattle())
        return;
    engine::log("trial level: %d", XianMengDPManager::Instance()->getMyBuildingLevel(eLeagueTrial));
    if (reply.result != 0) {
        if (leadsOn)
            game->ChangeView(kGameScene, kHomeView);
        return;
    }

    // The sign tells the phase: -600 means that the trial starts in 600 seconds, 600 that it ends
    // in 600 seconds. Widening the number first keeps abs from overflowing.
    m.trial.clock = Countdown(std::abs(int64_t(reply.trial_time)));
    m.trial.hasBegun = reply.trial_time > 0;
    m.trial.level = int(reply.level);
    m.trial.notice = reply.notice;
    m.trial.boss = reply.boss;
    m.trial.guardFightLimit = reply.guard_fight_limit;
    m.trial.player = reply.player;
    m.trial.inspireWait = Countdown(reply.player.inspire_wait);
    m.trial.recoveryWait = Countdown(reply.player.recovery_wait);
    // Copies at most four guards. If the reply has fewer, the remaining places keep their earlier
    // entries.
    std::copy_n(reply.guards.begin(), std::min(reply.guards.size(), kGuards), m.trial.guards.begin());

    const auto screen = screenOfTrial(m.trial);
    // If the right screen is already open, it's only told about the data. Otherwise the view
    // changes, but only if this reply may lead the player on.
    if (leadsOn && !withView<TrialListener>(screen, [](auto& view) { view.trialInfoCame(); }))
        game->ChangeView(kGameScene, screen);
}

void XMBossManager::rewindFeed()
{
    m.feed.sequence = 0;
    m.feed.hits.clear(); // the old hits may be from an earlier trial
}

void XMBossManager::askForTrialLiveInfo(bool wait)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFO(m.feed.sequence, wait);
}

void XMBossManager::parseTrialLiveInfo(const ZQCMD_CSC_LEAGUE_TRIAL_LIVE_INFOSC& reply)
{
    // Keeps the first rows up to the limit, so 250 rows become 100 and 30 stay 30.
    auto first = [](auto& rows) {
        return std::vector(rows.begin(), rows.begin() + std::min(rows.size(), kMostFeedRows));
    };
    m.feed = { reply.sequence, first(reply.hits), first(reply.ranking), int(reply.own_rank), reply.own_damage };
    for (auto& hit : m.feed.hits)
        engine::log("trial item: %d", hit.life_after);
    refresh();
}

// After 300, a late 400 leaves the life at 300. The next parseTrialInfo replaces the boss and can
// raise it again.
void XMBossManager::lowerBossLife(int life)
{
    m.trial.boss.life = std::min(m.trial.boss.life, life);
}

void XMBossManager::askForTrialBattle(int target)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_BATTAL(target);
}

void XMBossManager::askForTrialIspire(eIspireType type)
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_ISPIRE(type);
}

void XMBossManager::askForTrialNotice(const std::string& notice)
{
    // The notice is stored without waiting for a reply. The next parseTrialInfo overwrites it with
    // the server's text.
    m.trial.notice = notice;
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_NOTICE(notice);
}

void XMBossManager::askForTrialRestClear()
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEAR();
}

void XMBossManager::askForTrialReward()
{
    DataPacketFactory::Send_ZQCMD_CSC_LEAGUE_TRIAL_GET_REWARD();
}

void XMBossManager::parseTrialIspire(const ZQCMD_CSC_LEAGUE_TRIAL_ISPIRESC& reply)
{
    // The wait is taken over even if the request failed, the skill only if it succeeded.
    m.trial.inspireWait = Countdown(reply.inspire_wait);
    if (reply.result == 0)
        m.trial.player.inspire_skill = reply.inspire_skill;
    refresh();
}

void XMBossManager::parseTrialRestClear(const ZQCMD_CSC_LEAGUE_TRIAL_REST_CLEARSC& reply)
{
    if (reply.result == 0)
        m.trial.recoveryWait = {};
}

// The guards' screen isn't refreshed here; parseTrialInfo reaches it through trialInfoCame.
void XMBossManager::refresh()
{
    refreshView(kTrialEntryView);
    refreshView(kTrialFinalView);
}
