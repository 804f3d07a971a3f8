// The part of VermoskaManager that handles a run through the tower.

#include "ModelManager/adventures/VermoskaManager.h"

#include "engine/action/scheduler.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "story/StoryScene.h"

using namespace CProto;

namespace {

// The server's replies share these codes, so one code can mean something in several handlers.
// `kNoFloorAbove`, for instance, answers both the request for the next floor and a won fight
// against the last guardian.
enum TowerResult {
    kTowerDone = 0,
    kNoFloorAbove = 4,
    kRunLost = 10,
    kWrongGuess = 13,
    kFightLost = 18,
    kRivalSkipped = 21,
    kRivalPassed = 23,
    kRunEnded = 26,
    kRunLostToo = 28,
};

// These values go to the server as they are, as 0, 1 and 2, so their order has to stay.
enum RivalChoice { kAvoidRival, kFightRival, kNoRivalThere };

}

VermoskaManager* VermoskaManager::Instance()
{
    // Never destroyed, since timers may refer to it until the process ends.
    static auto* const manager = new VermoskaManager;
    return manager;
}

VermoskaManager::VermoskaManager() = default;
VermoskaManager::~VermoskaManager() = default;

int VermoskaManager::readLocalData()
{
    Initialize();
    return 0;
}

void VermoskaManager::ReleaseData()
{
    // The timers go first. One that fired after the reset would change the data of whoever logs in
    // next. `m_panel` lies outside `m` and keeps its value.
    engine::Scheduler::get().unscheduleAll(this);
    m = {};
}

void VermoskaManager::setScene(TowerPanel* panel)
{
    m_panel = panel;
}

int VermoskaManager::HandelDataReceive(unsigned command)
{
    constexpr unsigned kBattleRecord = 401;
    // `pveBattle` and `pvpBattle` clear this flag. `takeFightResult` and `lostBattle` read it to
    // tell whether there was a battle to watch.
    if (command == kBattleRecord)
        m.battleSeen = true;
    return 1;
}

void VermoskaManager::setTimes(int used, int left)
{
    m.progress.usedTimes = used;
    m.progress.remainTimes = left;
}

void VermoskaManager::queryProgress()
{
    DataPacketFactory::SendZQCMD_QUERY_PROGRESSCS();
}

void VermoskaManager::parseZQCMD_QUERY_PROGRESS(const ZQCMD_QUERY_PROGRESSSC& reply)
{
    auto& run = m.progress;
    // Fields that aren't named here fall back to their defaults, so without a run the floor is 0
    // and the event index -1. `storyFirst` isn't part of the reply and is carried over. With 3
    // runs allowed and 1 left, `usedTimes` becomes 2.
    run = { .storyFirst = run.storyFirst,
        .remainTimes = reply.runs_left,
        .usedTimes = reply.runs_allowed - reply.runs_left,
        .inRun = reply.running == 1,
        .infoValue1 = reply.shown_value,
        .infoValue2 = reply.shown_value2,
        .jumpFloors = reply.skip,
        .jumpStartFights = reply.skip_fights };
    m.jumpCost = int(reply.skip_cost);
    m.topCleared = false;
    if (run.inRun) {
        run.floor = reply.progress.floor;
        run.fightsWon = reply.progress.fights_won;
        // The server counts positions from 1. Position 3 is index 2, and position 0 gives -1,
        // which is before the first event.
        run.eventIndex = reply.progress.position - 1;
        run.retryPending = reply.revival_pending;
        run.retriesUsed = reply.revivals_used;
    }
    if (!run.inRun || run.retryPending) // when the run goes on, the player is asked about the revival
        m.state = kIdle;
    if (run.remainTimes <= 2)
        markExchangeAtMidnight();
}

void VermoskaManager::play(int floorsToSkip)
{
    // `inRun` tells the server whether to resume a run or start a new one. `inJump` then stays set
    // until `onJumpOver`, or until the reply reports a failure.
    DataPacketFactory::SendZQCMD_LEVEL_STARTCS(m.progress.inRun, floorsToSkip);
    if (floorsToSkip > 0)
        m.inJump = true;
}

void VermoskaManager::parseZQCMD_LEVEL_START(const ZQCMD_LEVEL_STARTSC& reply)
{
    if (reply.result != kTowerDone)
        return clearInJump();
    auto& run = m.progress;
    m.state = kIdle; // the server has just sent the player's position, so no fight's outcome is pending
    run.floor = std::max<int>(reply.events.floor, 1);
    // Only a new run that doesn't begin at the floor's start takes its place from this reply. A
    // resumed run already got its index and its won fights from the progress reply.
    if (!run.inRun && reply.position != 0) {
        run.eventIndex = reply.position - 1;
        run.fightsWon = run.jumpStartFights;
    }
    m.ring.parseVmkEvSeq(reply.events);
    // This comes after the new events are parsed. A resumed run skips it if the ring still has its
    // roads.
    if (!run.inRun || !m.ring.hasRoad())
        m.ring.initMigong();
    // An index beyond the last event counts as being before the first. With 10 events, index 10
    // becomes -1, and the next `move` leads to event 0.
    if (run.eventIndex >= m.ring.getEventCount())
        run.eventIndex = -1;
    if (!m_panel)
        return;

    const bool fallen = awaitsRevival(); // stored here, because showRetryView may end the run at once
    if (fallen)
        m_panel->showRetryView();
    // A story takes precedence over the result of a sweep. The plain start animation is left out
    // after a lost fight, because the retry view is already up.
    if (reply.story) {
        tellStory(reply.events.floor, false);
    } else if (ResultManager::Instance()->getBattleType() == eBattleType::towerSweep) {
        m_panel->showStillMaze();
        CGame::Instance()->ShowPopup(kSweepResultView);
    } else if (!fallen) {
        m_panel->showFloorStartAnimation(false);
    }
}

void VermoskaManager::onJumpOver()
{
    clearInJump();
    eventComplete();
}

void VermoskaManager::parseZQCMD_LEVEL_NEXT(const ZQCMD_LEVEL_NEXTSC& reply)
{
    // Without a higher floor, the run's data stays as it is and only the view changes.
    if (reply.result == kNoFloorAbove && m_panel)
        m_panel->returnToCover();
    if (reply.result != kTowerDone)
        return;
    auto& run = m.progress;
    // The exit has to be read now, because parsing the new floor's events replaces those of the
    // finished one.
    const auto exit = m.ring.getRoad(m.ring.getEventCount() - 1);
    m.ring.parseVmkEvSeq(reply.events);
    m.ring.initMigong();
    run.floor = reply.events.floor;
    run.eventIndex = -1;
    run.fightsWon = 0;
    run.inRun = false;
    // Kept for `nextFloor`, which runs after the finished floor has been shown and decides by this
    // flag whether a story comes first.
    run.storyFirst = reply.story;
    // `run.floor` is already the new floor, so a reply for floor 8 shows floor 7 as finished.
    if (m_panel)
        m_panel->showFinishedFloor(run.floor - 1, m.ring.getPveCnt(), exit);
}

void VermoskaManager::nextFloor()
{
    m.progress.storyFirst ? tellStory(m.progress.floor, true) : storyCompleted(true);
}

void VermoskaManager::tellStory(int floor, bool nextFloor)
{
    const int story = VmkManager::Instance()->getStoryByLevel(floor);
    // A floor without a story goes straight on, as if its story had just ended.
    if (story == 0)
        return storyCompleted(nextFloor);
    StoryScene::setGotoSceneID(story);
    // The type carries `nextFloor` through the story. `onStoryCompleted` gets it back and turns it
    // into the flag again.
    StoryScene::setStoryListener(this, nextFloor ? kNextTowerFloor : kTowerFloor);
    CGame::Instance()->ShowPopup(kStoryView);
}

// The second argument is ignored, so the floor begins even if the story is reported as failed.
void VermoskaManager::onStoryCompleted(STORY_COMPLETE_TYPE type, bool)
{
    CGame::Instance()->ClosePopup(kStoryView);
    storyCompleted(type == kNextTowerFloor);
}

void VermoskaManager::storyCompleted(bool nextFloor)
{
    if (m_panel)
        m_panel->showFloorStartAnimation(nextFloor);
}

void VermoskaManager::move(bool animate)
{
    // The index wraps around: with 10 events, -1 leads to 0 and 9 leads back to 0. An empty ring
    // leaves it alone, which also avoids a division by zero.
    if (int count = m.ring.getEventCount())
        m.progress.eventIndex = (m.progress.eventIndex + 1) % count;
    // Without an animation, the arrival is handled within this call. Otherwise `moveComplete` has
    // to be called once the animation has ended.
    if (!animate)
        moveComplete();
    else if (m_panel)
        m_panel->playMoveAnimation();
}

void VermoskaManager::moveComplete()
{
    const int index = m.progress.eventIndex;
    if (index < 0)
        return;
    // Events that need the player's decision are only shown here, and the request follows from the
    // player's action. An award, or a rival's place with no rival (`guid` 0), asks the server at
    // once. Its answer arrives in `parseZQCMD_PROCESS_EVENT`.
    switch (m.ring.getEventType(index)) {
    case TowerEventType::empty: return eventComplete();
    case TowerEventType::boss: return showEvent(TowerPhase::guardianComes);
    case TowerEventType::fight: return showEvent(TowerPhase::enemyComes);
    case TowerEventType::adventure: return showEvent(TowerPhase::strangerAsks);
    case TowerEventType::chest: return showEvent(TowerPhase::chestFound);
    case TowerEventType::award: DataPacketFactory::SendVMK_EVENT_NEXT(index); return;
    case TowerEventType::player:
        if (currentEvent()->player.guid != 0)
            return showEvent(TowerPhase::rivalComes);
        DataPacketFactory::SendVMK_PVP(kNoRivalThere, index);
    }
}

void VermoskaManager::showEvent(TowerPhase phase)
{
    if (auto* event = currentEvent(); event && m_panel)
        m_panel->showEvent(*event, phase);
}

void VermoskaManager::showOutcome(TowerPhase phase)
{
    // The maze has to be open first, since the panel ignores `showEvent` while it's closed, as it
    // is after a battle.
    if (m_panel)
        m_panel->showStillMaze();
    showEvent(phase);
}

void VermoskaManager::eventComplete()
{
    if (m_panel)
        m_panel->showMoveView();
}

void VermoskaManager::showCoverView()
{
    if (m_panel)
        m_panel->showCoverView();
}

void VermoskaManager::showAwardDetail(int chest)
{
    const int stage = m.ring.getAwardStage(chest);
    if (stage <= 0)
        return;
    auto* campaign = PveManager::Instance();
    campaign->setAwardStageId(stage);
    campaign->setAwardStageType(1);
    campaign->setAwardTipType(kExtraAwardTip);
    CGame::Instance()->ShowPopup(kPrizeView);
}

void VermoskaManager::pveBattle()
{
    // Cleared before the request, so that the record of an earlier fight isn't taken for this
    // one's.
    m.battleSeen = false;
    DataPacketFactory::SendVMK_EVENT_NEXT(m.progress.eventIndex);
}

void VermoskaManager::pvpBattle()
{
    m.battleSeen = false;
    DataPacketFactory::SendVMK_PVP(kFightRival, m.progress.eventIndex);
}

void VermoskaManager::pvpAvoid()
{
    DataPacketFactory::SendVMK_PVP(kAvoidRival, m.progress.eventIndex);
}

void VermoskaManager::openBox()
{
    DataPacketFactory::SendVMK_EVENT_NEXT(m.progress.eventIndex);
}

void VermoskaManager::qiyuSelectItem(int option)
{
    // The choice is stored with the event, since the reply handler only adds whether it was right.
    if (auto* event = currentEvent())
        event->chosenOption = option;
    DataPacketFactory::SendQIYU_EVENT_REQUEST(option, m.progress.eventIndex);
}

void VermoskaManager::parsePVPSyn(const ZQCMD_PVPDATA_SYNSC& push)
{
    m.ring.parsePVPSyn(push.opponents);
}

void VermoskaManager::parseZQCMD_PROCESS_EVENT(const ZQCMD_PROCESS_EVENTSC& reply)
{
    auto* event = m.ring.getEvent(reply.event);
    if (!event)
        return;
    // The server's index becomes the current one. `showEvent`, `move` and `recover` below all work
    // on the current event, so this has to come first.
    m.progress.eventIndex = reply.event;
    const int result = reply.result;
    const bool done = result == kTowerDone;
    switch (event->type) {
    case TowerEventType::empty: break;
    case TowerEventType::boss:
    case TowerEventType::fight: takeFightResult(result); break;
    case TowerEventType::player:
        // A fought battle waits in `kPlayerFightWaits` until `recover` shows who won. A skipped
        // rival leaves nothing to wait for, and a passed one sends the player on to the next
        // event.
        if (done || result == kRivalSkipped) {
            m.fightWon = !lostBattle();
            m.state = done ? kPlayerFightWaits : kIdle;
        }
        if (result == kRivalSkipped)
            showOutcome(TowerPhase::rivalSkipped);
        else if (result == kRivalPassed)
            move(false);
        break;
    case TowerEventType::adventure:
        // Other results keep the outcome that the event already has, and that outcome is shown
        // again.
        if (done || result == kWrongGuess)
            event->success = done;
        showEvent(event->success ? TowerPhase::guessedRight : TowerPhase::guessedWrong);
        break;
    case TowerEventType::chest:
        // A guarded chest involves a fight, so its outcome is only stored here and `recover` shows
        // it. An unguarded chest opens at once.
        if (event->isGuarded() && (done || result == kFightLost)) {
            m.fightWon = done;
            m.state = kOutcomeWaits;
        } else if (done) {
            showEvent(TowerPhase::chestOpens);
        }
        break;
    case TowerEventType::award:
        if (done)
            showEvent(TowerPhase::somethingFound);
    }
}

// Replies about fights against other players don't say who won. The battle's result, which arrives first, does.
bool VermoskaManager::lostBattle() const
{
    auto* battle = ResultManager::Instance();
    // If no record or result has arrived, this returns false and the fight counts as won.
    return m.battleSeen && battle->getHasReceived() && battle->getResultFlag() <= 0;
}

void VermoskaManager::takeFightResult(int result)
{
    if (result != kTowerDone && result != kNoFloorAbove && result != kFightLost)
        return;
    m.state = kOutcomeWaits;
    // `kNoFloorAbove` is a victory too: the guardian has fallen, but no floor follows.
    m.fightWon = result != kFightLost;
    if (result == kNoFloorAbove)
        m.topCleared = true;
    // Both flags are needed for `awaitsRevival`, which makes `recover` offer a revival.
    if (result == kFightLost)
        m.progress.inRun = m.progress.retryPending = true;
    if (!m.battleSeen) // there's no battle to watch, so the fight's result is shown at once
        recover();
}

void VermoskaManager::battleComplete(bool won)
{
    // The battle's own outcome overrides the one from the reply. The change of view leads to a new
    // panel, which calls `recover`.
    m.fightWon = won;
    CGame::Instance()->ChangeView(kGameScene, kAdventureView);
}

void VermoskaManager::recover()
{
    // Reset first, because `recoverFromFight` may set the state again. Losing to a chest's guard
    // or a rival only shows a scene, while other lost fights can end the run.
    m.state = kIdle;
    const auto type = m.ring.getEventType(m.progress.eventIndex);
    if (type == TowerEventType::chest)
        showOutcome(m.fightWon ? TowerPhase::guardBeaten : TowerPhase::guardGloats);
    else if (type == TowerEventType::player)
        showOutcome(m.fightWon ? TowerPhase::rivalBeaten : TowerPhase::rivalGloats);
    else
        recoverFromFight(type == TowerEventType::boss);
}

void VermoskaManager::recoverFromFight(bool guardian)
{
    if (guardian && m.fightWon) {
        if (m_panel)
            m.topCleared ? m_panel->returnToCover() : m_panel->showStillMaze();
        // `parseZQCMD_LEVEL_NEXT` continues from here with the next floor. After the top floor
        // there's nothing to request.
        if (!m.topCleared)
            DataPacketFactory::SendVMK_LEVEL_NEXT();
    } else if (awaitsRevival()) {
        // The state stays open until the player decides. `parseVmkRetry` recognises by it that the
        // fight was lost just now and not in a resumed run.
        m.state = kOutcomeWaits;
        if (m_panel)
            m_panel->showRetryView();
    } else if (guardian) {
        if (m_panel)
            m_panel->showLostView();
    } else {
        // Only a won ordinary fight gets here. Guardians are handled above and don't count.
        ++m.progress.fightsWon;
        if (m_panel)
            m_panel->showStillMaze();
        eventComplete();
    }
}

void VermoskaManager::giveUpUnasked()
{
    // The flags change without waiting for the server, so `awaitsRevival` is false as soon as this
    // returns.
    m.progress.retryPending = m.progress.inRun = false;
    DataPacketFactory::SendVmkGiveUp();
}

void VermoskaManager::parseVmkRetry(const ZQCMD_RESUSCITATESC& reply)
{
    if (reply.result == kTowerDone) {
        ++m.progress.retriesUsed;
        m.progress.retryPending = false;
        // `move` below goes on to the next event. The player has to repeat the lost fight, so this first steps back to
        // the event before the fight. In a resumed run, the player is there already.
        if (m.state == kOutcomeWaits)
            --m.progress.eventIndex;
        m.state = kIdle;
        // If the fight at index 4 was lost, the index is now 3, and this call returns to 4 and
        // shows the enemy again.
        return move(false);
    }
    if (reply.result == kRunEnded)
        m.state = kEnded;
    // Two codes mean that the run is lost and show that view. After any other failure, `kRunEnded`
    // included, the maze just closes.
    if (m_panel)
        reply.result == kRunLost || reply.result == kRunLostToo ? m_panel->showLostView() : m_panel->closeMigongView();
}
