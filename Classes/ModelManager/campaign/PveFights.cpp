// Starting fights and sweeps in the campaign, and opening chests.

#include "Base/TextIds.h"
#include "Battle/BattleMovie.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/explore.pb.h"
#include "Model/stage.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/campaign/CampaignRequests.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/GuideManager.h"
#include "network/commands/Request.h"
#include "network/DataPacketCache.h"
#include "network/protocol/PveMessages.h"
#include "story/StoryScene.h"

// Stores what's known about the stage in ResultManager, and then either asks the server for the
// fight or just plays the story again.
void PveManager::onFight()
{
    auto* row = getStageById(m_curFightStageId);
    if (here().stage < 0 || !row)
        return;
    auto* stage = currentStage();
    // A stage without a state counts as unfinished.
    bool finished = stage && stage->m_state == kStageFinished;

    auto* result = ResultManager::Instance();
    result->setBattleType(CProto::eBattleType::story); // provisional; the server's result will set the actual type
    result->setStageID(m_curFightStageId);
    result->setCurStageFinished(finished);
    result->setFightStageFinished(finished);
    result->setStoryIDAfterBattle(row->story_id_after_battle());
    result->setStoryIDBeforeBattle(row->story_id());
    // onStoryCompleted reads this type and the finished flag later to decide what follows the
    // story, so both have to be set before anything starts.
    result->setStageLogicType(row->stage_type());
    result->setStoryInBattle(row->story_round(), row->story_id_during_battle());

    // Only a story stage that's already finished is played without asking the server. The first
    // time, it needs a request like any fight.
    if (row->stage_type() != kStoryStage || !finished)
        return requestPveChallengeAgain();
    GuideManager::Instance()->removeGuideLayer();
    CGame::Instance()->ClosePopups();
    BattleMovie::Instance()->playDrama(here().stage);
}

// Sweeping needs the open feature, a finished stage and all three stars, checked in this order, so
// the player sees the tip for the first condition that isn't met.
void PveManager::onSearch(int times)
{
    constexpr int kAllStars = 3;
    if (!ButtonManager::Instance()->isOpened(kSweepFeature, true))
        return;
    auto* row = getStageById(m_curFightStageId);
    auto* stage = currentStage();
    if (!row || !stage)
        return;
    if (stage->m_state != kStageFinished)
        return ZQTipManager::Instance()->ShowCenterTip(kTextWinBeforeSweep, 3);
    if (stage->m_stars < kAllStars)
        return ZQTipManager::Instance()->ShowCenterTip(kTextThreeStarsToSweep, 3);

    auto* result = ResultManager::Instance();
    result->setCurStageFinished(true);
    // Overwrites the story that an earlier onFight may have left, so that none follows the sweep.
    result->setStoryIDAfterBattle(-1);
    result->setStageLogicType(row->stage_type());
    result->setSweepTimes(times);
    requestPveChallengeBat(here().stage);
}

void PveManager::requestPveChallenge(int stage)
{
    // The level is taken before the request goes out, so it's the one from before the fight.
    BattleMovie::Instance()->setCachePveCharacterLevel(int16_t(Character::Instance()->getLevel()));
    DataPacketFactory::SendPveChallenge(here().chapter, here().map, stage);
}

bool PveManager::isFightAwaited() const
{
    // This looks at the stage of the last request, not at the one that's chosen now, because the
    // player may have moved on since.
    const auto request = lastRequest<CProto::ZQCMD_CSC_USEREXPLORE_CHALLENGECS>();
    auto* row = getStageInfoStatic(request.chapter, request.map, request.stage);
    // Requests for award stages use the same command but aren't fights, so waiting for one of them
    // doesn't count.
    return row && row->stage_type() != kAwardStage && DataPacketCache::Instance()->isAwaited(request.CommandID());
}

void PveManager::requestPveChallengeBat(int stage)
{
    auto* info = getStageInfo(here().chapter, here().map, stage);
    auto* row = getStageInfoStatic(here().chapter, here().map, stage);
    // The record for deplete_id only has to exist; its values aren't used here.
    if (!info || !row || !getDepleteById(row->deplete_id()))
        return;
    // Other types of stages send nothing, and the player gets no tip.
    if (info->m_type == kPlainStage || info->m_type == kEliteStage || info->m_type == kBossStage)
        DataPacketFactory::SendPveChallengeBat(here().chapter, here().map, stage);
}

void PveManager::onStoryCompleted(STORY_COMPLETE_TYPE type, bool skipped)
{
    auto* result = ResultManager::Instance();
    // True for the replay that onFight starts without a request. In that case the drama follows
    // the story instead of a fight.
    bool onlyStory = result->getStageLogicType() == kStoryStage && result->isCurStageFinished();
    // An unskipped story before such a replay keeps its view open, and so does one after a battle.
    // Before a real fight, the view is closed first.
    if (skipped || type == kFirstMapVisit || (type == kBeforeBattle && !onlyStory))
        CGame::Instance()->ClosePopup(kStoryView);

    // At most one step follows. After a story of another type, such as one after a battle, nothing
    // more is started here.
    if (type == kFirstMapVisit)
        withView<PveMapListener>(kCampaignMapView, [](auto& view) { view.notifyNewMapFinish(); });
    else if (type == kBeforeBattle && onlyStory)
        BattleMovie::Instance()->playDrama(here().stage);
    else if (type == kBeforeBattle)
        requestPveChallengeAgain();
}

void PveManager::showMapChest()
{
    auto* map = fetchMapStatic(here().chapter, here().map);
    // kChestStage is a position in the map's list of stages, not a stage id. A map whose list is
    // too short has no chest, and nothing opens.
    auto* chest = map ? atIndex(map->stage_id(), kChestStage) : nullptr;
    if (!chest)
        return;
    // These fields describe the prize and have to be set before the popup opens.
    m_awardStageId = *chest;
    m_awardStageType = 0;
    m_awardTipType = kStageAwardTip;
    CGame::Instance()->ShowPopup(kPrizeView);
}

void PveManager::parseChallengeReward(const CProto::ZQCMD_CSC_USEREXPLORE_CHALLENGE_REWARDSC& reply)
{
    // Here 0 means success, unlike in the replies for mini-games, where it's 1. The chest shown is
    // that of the map chosen now, since nothing else is taken from the reply.
    if (reply.result == 0)
        showMapChest();
}
