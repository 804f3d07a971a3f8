// What comes before and after the fighting: stories, the wait for the result, the result screens, and the way back to
// the feature that started the battle.

#include "Base/AudioManager.h"
#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleExits.h"
#include "Battle/BattleMovie.h"
#include "Battle/GainGeneralPopup.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "engine/action/scheduler.h"
#include "engine/draw/texture.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "story/StoryScene.h"

using namespace engine;
using CProto::eBattleType;

static void leaveBattle(eBattleType type)
{
    auto* results = ResultManager::Instance();
    auto& way = battleExit(type);
    way.leave();
    if (way.tell)
        way.tell(results->getHasReceived() && results->getResultFlag() > 0);
}

static bool isOnStage(int stage) // whether the player is on this stage of the campaign's first map
{
    auto place = PveManager::Instance()->getCurrentLocation();
    return place.chapter == 0 && place.map == 0 && place.stage == stage;
}

void BattleMovie::SkipBattle(float)
{
    Scheduler::get().setTimeScale(1);
    if (!checkDropSkip())
        return;
    if (m_scene)
        m_scene->clearDrop();
    m_petActor = nullptr;
    m_state = kFinished;
    AudioManager::Instance()->UnloadAllEffect();
    DoClearParticles();

    auto type = m_record.type;
    if (isDefence(type) || type == eBattleType::treasureBowl)
        returnBackward(type);
    else if (type == eBattleType::firstFight)
        DreamCallback();
    else if (type != eBattleType::story && !ResultManager::Instance()->getHasReceived())
        StartWaitForResult();
    else if (!playStoryAfterBattle())
        onScore();
}

// If drops are left on the field, gives the player one more second to pick them up, and returns false until then.
bool BattleMovie::checkDropSkip()
{
    if (m_dropCue.pending())
        return false;
    auto* results = ResultManager::Instance();
    bool dropsLeft = results->getDropUnpicked() > 0;
    results->clearDrop();
    if (!dropsLeft || m_record.type == eBattleType::arena)
        return true;
    m_dropCue.after(1, [this] { SkipBattle(1); });
    return false;
}

void BattleMovie::StartWaitForResult()
{
    if (!m_resultCue.pending())
        m_resultCue.after(5, [this] { returnBackward(m_record.type); });
}

void BattleMovie::CancleWaitForResult()
{
    m_state = kIdle;
    m_resultCue.cancel();
}

void BattleMovie::setStory(int story, STORY_COMPLETE_TYPE type, bool canSkip)
{
    StoryScene::setCanSkip(canSkip);
    StoryScene::setGotoSceneID(story);
    StoryScene::setStoryListener(this, type);
}

bool BattleMovie::CheckPlayStoryBeforeBattle()
{
    auto* results = ResultManager::Instance();
    int story = results->getStoryIDBeforeBattle();
    if (m_record.type != eBattleType::stage || results->isCurStageFinished() || story <= 0)
        return false;
    CGame::Instance()->ClosePopups();
    GuideManager::Instance()->removeGuideLayer();
    withView<PveMapListener>(kCampaignMapView, [](auto& map) { map.setPveMapViewAllowTouch(false); });
    setStory(story, kBeforeBattle, true);
    return CGame::Instance()->ShowPopup(kStoryView);
}

bool BattleMovie::playStoryAfterBattle()
{
    auto* results = ResultManager::Instance();
    int story = results->getStoryIDAfterBattle();
    bool onlyStory = m_record.type == eBattleType::story;
    bool firstWin =
        m_record.type == eBattleType::stage && results->getResultFlag() > 0 && !results->isCurStageFinished();
    if (story <= 0 || !(onlyStory || firstWin))
        return false;

    setStory(story, kAfterBattle, !onlyStory);
    if (!onlyStory)
        return CGame::Instance()->ShowPopup(kStoryView);
    StoryScene::setAutoClean(false);
    if (!StoryScene::IsRunning())
        CGame::Instance()->ClosePopupsAndChangeView(kBattleScene, kStoryView);
    return true;
}

void BattleMovie::onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed)
{
    auto* results = ResultManager::Instance();
    if (failed || (type == kAfterBattle && m_record.type != eBattleType::story))
        CGame::Instance()->ClosePopup(kStoryView);
    if (type == kBeforeBattle) {
        results->setStoryIDBeforeBattle(0);
        StartBattle();
    } else if (type == kAfterBattle) {
        results->setStoryIDAfterBattle(0);
        if (results->getFightStageFinished())
            results->setResultFlag(3);
        else if (!results->getHasReceived())
            return StartWaitForResult(); // happens only if the stage is only a story
        else if (isOnStage(1))
            m_gainedGenerals = { 1, 3 }; // the first two generals who join the player
        ShowGainGeneral();
    }
}

void BattleMovie::ShowGainGeneral()
{
    static struct : MGainGeneralObserver {
        void OnCloseGainGeneralPopup(unsigned) override { Instance()->ShowGainGeneral(); }
    } next;

    auto* game = CGame::Instance();
    game->ClosePopup(kGainGeneralView);
    if (!m_gainedGenerals.empty()) {
        GeneralManager::Instance()->SetGainGeneralID(m_gainedGenerals.front());
        m_gainedGenerals.pop_front();
        if (auto* popup = as<GainGeneralPopup>(game->ShowPopup(kGainGeneralView)))
            return popup->setObserver(&next);
    }
    m_gainedGenerals.clear();
    onScore();
}

void BattleMovie::onScore()
{
    TextureCache::dropUnused();
    AudioManager::Instance()->StopMusic(true);
    auto* game = CGame::Instance();
    // The settlement screen may be open already, because this function is called twice for a stage that is only a
    // story. The second call comes when the result arrives.
    if (openView(kSettlementView) || game->ShowPopup(kSettlementView))
        BattleUIManager::Instance()->ShowScore(false);
    else if (game->CurSceneID() == kBattleScene)
        game->ClosePopupsAndChangeView(kBattleScene, kBattleResultView);
}

// Returns whether this battle is a replay, opened from a mail, of an attack on the player.
bool BattleMovie::isDefence(eBattleType type) const
{
    return (type == eBattleType::arena || type == eBattleType::robbery) && !m_ownSide;
}

void BattleMovie::returnBackward(eBattleType type)
{
    m_inBattle = false;
    if (isDefence(type))
        CGame::Instance()->ChangeView(kGameScene, kMailView);
    else
        leaveBattle(type);
}

void BattleMovie::onResultClose()
{
    reset(true);
    auto type = ResultManager::Instance()->getBattleType();
    if (CGame::Instance()->CurSceneID() == kBattleScene || type == eBattleType::date)
        returnBackward(type);
}

void BattleMovie::onAgain()
{
    auto& way = battleExit(m_record.type);
    const bool isOnField = CGame::Instance()->CurSceneID() == kBattleScene;
    if (isOnField && !way.again)
        return onResultClose(); // returns to the screen where the player can start the fight again
    if (isOnField) {
        way.leave();
        way.again();
    }
    reset(true);
}

void BattleMovie::onNext()
{
    constexpr int kLastStage = 9;
    auto* campaign = PveManager::Instance();
    if (campaign->getCurrentStageIndex() == kLastStage) {
        ZQTipManager::Instance()->ShowCenterTip(kTextLastStageWon, 3);
    } else if (!isOnStage(0) && ResultManager::Instance()->getStageLogicType() != kBossStage
        && campaign->setCurrentStageToNext()) {
        campaign->requestPveChallengeNext();
    }
    // Even after the map's last stage, the map is opened. It then offers its chest and the way to the next map.
    leaveFor(kCampaignMapView);
}

void BattleMovie::onReplay()
{
    CGame::Instance()->ClosePopup(kBattleResultView);
    CGame::Instance()->ClosePopup(kDefeatView);
    Replay();
}

void BattleMovie::onPartten()
{
    leaveFor(kFormationView);
}

void BattleMovie::onEquipOpt()
{
    InventoryManager::Instance()->setBagListData({});
    leaveFor(kBagView);
}

void BattleMovie::onXiulian()
{
    ButtonManager::Instance()->openOrTellWhyNot(kPracticeFeature);
}

void BattleMovie::onJiejie()
{
    ButtonManager::Instance()->openOrTellWhyNot(kWardsFeature);
}

void BattleMovie::leaveFor(unsigned view)
{
    reset(true);
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view);
}

// Battles that aren't shown.

void BattleMovie::playDrama(int)
{
    m_record.type = eBattleType::story;
    SkipBattle(0);
}

void BattleMovie::setBatState()
{
    m_keepFinished = true;
    m_state = kFinished;
}

void BattleMovie::BatchBattle()
{
    m_state = kFinished;
    if (ResultManager::Instance()->getHasReceived()) {
        CGame::Instance()->ClosePopups();
        CGame::Instance()->ShowPopup(kSweepResultView);
    }
    AudioManager::Instance()->StopMusic(true);
}
