/*
 * Shows the tower's cover and maze on behalf of VermoskaManager, which holds the state of the
 * climb and calls this panel while it is on screen. The cover is a child of the panel, whereas the
 * maze is a popup above it, so closing the maze brings the cover back. The maze is looked up
 * whenever it is needed and no pointer to it is stored. Replies from the server and results of
 * battles reach the manager through the handlers that addTower() installs, which must happen
 * before the tower is used.
 */
#include "GameUI/Youli/tower/VermoskaScene.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "Battle/BattleExits.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/Youli/tower/VmkCoverView.h"
#include "GameUI/Youli/tower/VmkMigongView.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/FeatureHooks.h"
#include "network/commands/Replies.h"
#include "network/protocol/ActivityRecords.h"

using namespace engine;

// Returns null while the maze isn't open. Callers look it up each time, since the popup can be
// closed without this panel being told.
static VmkMigongView* getMigongView()
{
    return as<VmkMigongView>(openView(kTowerMazeView));
}

bool VermoskaScene::init()
{
    m_music = "vermoskawaibu";
    return loadScene("publish/ui/youli/yl_vmk_view_bg.ccbi");
}

void VermoskaScene::onEnter()
{
    HubPanel::onEnter();
    // From here until onExit() the manager can call this panel. onExit() clears the pointer before
    // anything else, so no call reaches a panel that is leaving.
    VermoskaManager::Instance()->setScene(this);
}

void VermoskaScene::onExit()
{
    VermoskaManager::Instance()->setScene(nullptr);
    AudioManager::Instance()->StopAllEffect();
    HubPanel::onExit();
}

void VermoskaScene::SelectCallBackFunc()
{
    // After a reconnect, the open maze may be out of date. Closing the maze uncovers the VmkCoverView, which asks the
    // server how far the player has climbed. Then the maze opens again.
    if (getMigongView()) {
        CGame::Instance()->ClosePopup(kFormationCompareView); // its enemy is in the maze
        return closeMigongView();
    }
    auto* tower = VermoskaManager::Instance();
    // Without a climb under way, the cover is enough. In the other states the manager decides what
    // to show.
    if (tower->getState() == VermoskaManager::kIdle || tower->getState() == VermoskaManager::kEnded)
        showCoverView();
    else
        tower->recover();
}

void VermoskaScene::showCoverView()
{
    // Clears the panel first, so that covers don't pile up. The new cover asks the server for the
    // progress when it enters.
    removeAllChildren();
    if (auto* cover = make<VmkCoverView>())
        addChild(cover);
}

void VermoskaScene::returnToCover()
{
    // With the maze open, the cover is already beneath it and closing is enough. Otherwise the
    // cover is built anew.
    getMigongView() ? closeMigongView() : showCoverView();
}

void VermoskaScene::showRank()
{
    // A ranking that is already open is only refreshed, so a repeated answer doesn't open a second
    // popup.
    if (!refreshView(kTowerRankingView))
        CGame::Instance()->ShowPopup(kTowerRankingView);
}

VmkMigongView* VermoskaScene::stillMaze()
{
    auto* maze = getMigongView();
    // Uses the open maze if there is one, and opens it otherwise. The assignment inside the
    // condition keeps the new popup in `maze`.
    if (!maze && !(maze = as<VmkMigongView>(CGame::Instance()->ShowPopup(kTowerMazeView))))
        return nullptr;
    auto* tower = VermoskaManager::Instance();
    // Written on every call, because a maze opened just now knows nothing of the climb, and one
    // that was open may show an earlier floor or road.
    maze->setLevelMission(tower->getRecordLv(), tower->getProgress().fightsWon);
    maze->setRoadId(tower->getRecordLv(), tower->getCurrentRoad());
    maze->hideMoveLayer();
    return maze;
}

void VermoskaScene::showFloorStartAnimation(bool nextFloor)
{
    if (auto* maze = stillMaze())
        maze->showFloorStartAnimation(nextFloor);
}

void VermoskaScene::showFinishedFloor(int floor, int fightsWon, TowerRoad exit)
{
    if (auto* maze = stillMaze()) {
        // Must come after stillMaze(), which writes the manager's current floor and road. These
        // lines replace them with the floor that was just finished.
        maze->setLevelMission(floor, fightsWon);
        maze->setRoadId(floor, exit);
        maze->showMoveView(kRoadExit);
    }
}

void VermoskaScene::showLostView()
{
    showStillMaze();
    auto& run = VermoskaManager::Instance()->getProgress();
    // The only button closes the maze, which uncovers the cover.
    ask({ .text = StringManager::Format(kTextClimbEnds, run.floor, run.fightsWon),
        .type = kRichText,
        .center = { kTextOk, Callback(this, &VermoskaScene::closeMigongView) } });
}

void VermoskaScene::showRetryView()
{
    constexpr int kRevivals = 5;
    showStillMaze();
    auto* tower = VermoskaManager::Instance();
    // With 2 retries used, 3 of the 5 remain, and the cost is looked up for 2. A cost of 0 means
    // that no retry is on offer, so the climb is given up without a question.
    const int used = tower->getProgress().retriesUsed, cost = VmkManager::Instance()->getRetryCost(used);
    if (cost == 0)
        return tower->giveUpUnasked();
    ask({ .text = Cost::textWith(kTextGetUpAgain, { Cost::priceText(cost), kRevivals - used, kRevivals - used }),
        .type = kRichText,
        .left = { kTextOk, DataPacketFactory::SendVmkRevive },
        .right = { kTextCancel, DataPacketFactory::SendVmkGiveUp, {}, ButtonLook::Slate } });
}

void VermoskaScene::playMoveAnimation()
{
    // Unlike the functions that use stillMaze(), this one and the next two don't open the maze. If
    // it is closed, they do nothing.
    if (auto* maze = getMigongView())
        maze->playMoveAnimation(VermoskaManager::Instance()->getCurrentRoad());
}

void VermoskaScene::showMoveView()
{
    if (auto* maze = getMigongView())
        maze->showMoveView(VermoskaManager::Instance()->getCurrentRoad());
}

void VermoskaScene::showEvent(const VermoskaEvent& event, TowerPhase phase)
{
    if (auto* maze = getMigongView())
        maze->showEvent(event, phase);
}

void VermoskaScene::closeMigongView()
{
    CGame::Instance()->ClosePopup(kTowerMazeView);
}

// The handlers below capture the manager's pointer by value, so they keep working after this
// function has returned.
void addTower()
{
    auto* tower = VermoskaManager::Instance();
    ViewRegistry::add<VmkMigongView>(kTowerMazeView);
    ViewRegistry::add<VmkFloorDialog>(kTowerFloorView);
    adventureMode(kTowerAdventure) = { .panel = [] { return make<VermoskaScene>(); },
        .badge =
            [=] {
                return HubBadge { tower->getRemainTimes(), tower->hasExgOrAward() };
            },
        .marksButtonBar = true };

    onReply(&VermoskaManager::parseZQCMD_QUERY_PROGRESS);
    onReply(&VermoskaManager::parseZQCMD_LEVEL_START);
    onAnswersLost([=] {
        tower->Initialize(); // forgets the state of the climb, which the server will send again
        tower->clearInJump();
    });
    onReply(&VermoskaManager::parseZQCMD_LEVEL_NEXT);
    onReply(&VermoskaManager::parseZQCMD_PROCESS_EVENT);
    onReply(&VermoskaManager::parsePVPSyn);
    onReply(&VermoskaManager::parseVmkRetry);
    onReply(&VermoskaManager::parseVmkExchange);
    onReply(&VermoskaManager::parseVmkExgQuerry);
    onReply(&VermoskaManager::parseVmkRankReward);
    DataPacketHandler::Instance()->SetDataReceiveHandler(tower);
    RankManager::Instance()->setTowerListener(tower);

    // Both types of tower battle report to the same function, which learns only whether the player
    // won.
    for (auto type : { CProto::eBattleType::tower, CProto::eBattleType::otherTower })
        battleExit(type).tell = [=](bool won) { tower->battleComplete(won); };
    featureHooks().activityCounts[kTowerAdventure] = [=](auto& counts, int left) {
        tower->setTimes(counts.usedCount, left);
    };
    featureHooks().skipsFloors = [=] { return tower->isInJump(); };
}
