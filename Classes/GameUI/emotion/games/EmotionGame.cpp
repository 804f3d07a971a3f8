/*
 * Runs the rounds of a game as a series of phases. The start buttons lead to startWait, which
 * resets the score and, after a pause, to start, where play begins. A round ends in kOver, either
 * directly or by way of the end story. A derived game calls setUp from its init and reacts to
 * phase changes in onPhase.
 */
#include "GameUI/emotion/games/EmotionGame.h"

#include "Base/AudioManager.h"
#include "engine/base/format.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"
#include "story/StoryScene.h"

using namespace engine;

bool EmotionGame::setUp(const Setup& setup)
{
    if (!loadScene(setup.file))
        return false;
    m_music = setup.music;
    m_secondsToGetReady = setup.secondsToGetReady;
    loadGameConfig();
    EmotionManager::Instance()->setCurGameType(setup.type);
    bind({ { "btn_start", &EmotionGame::startWait }, { "btn_again", &EmotionGame::startWait },
        { "btn_share", [this] { EmotionManager::Instance()->onShareGameResult(m_best); } },
        { "btn_skip", [this] { EmotionManager::Instance()->onGameOver(m_best); } } });
    // If sharing is turned off, the skip button moves over to x = -160.
    if (!Character::Instance()->getShare()) {
        scene()->setChildVisible("grp_share", false);
        scene()->setChildPosX("grp_skip", -160);
    }
    return true;
}

void EmotionGame::loadGameConfig()
{
    auto* general = EmotionManager::Instance()->getCurEmotionAdmireInfo();
    // Without a general or data for the game, m_maxScore stays 0, so the round has no upper limit
    // and no story.
    if (auto* game = general ? general->getGameInfo() : nullptr) {
        m_maxScore = game->maxgamescore();
        m_endStory = game->maxgamestoryid();
    }
}

void EmotionGame::onEnter()
{
    Screen::onEnter();
    scheduleUpdate();
}

void EmotionGame::enter(Phase phase)
{
    // Entering the current phase again does nothing, so onPhase runs once for each change. m_phase
    // already has its new value by then.
    if (std::exchange(m_phase, phase) == phase)
        return;
    scene()->setChildVisible("grp_start", phase == kAtStart);
    scene()->setChildVisible("grp_endbtn", phase == kOver);
    // The player may still be steering with two thumbs, and mustn't leave the game by that.
    if (auto* buttons = scene()->optionalMember<Node>("grp_endbtn"); buttons && phase == kOver)
        holdTaps(*buttons);
    onPhase(phase);
}

void EmotionGame::startWait()
{
    srand48(time(nullptr));
    m_score = 0;
    scene()->setLableBMFont("score", m_score);
    enter(kGettingReady);
    scheduleOnce(&EmotionGame::start, m_secondsToGetReady);
}

void EmotionGame::start(float)
{
    enter(kPlaying);
}

void EmotionGame::addScore(int points)
{
    m_score += points;
    m_best = std::max(m_best, m_score);
    scene()->setLableBMFont("score", m_score);
    // Points can come in steps of more than one, so the score may pass the limit: 9 + 2 ends a
    // round with a limit of 10. Points that arrive after the end don't start the story again.
    if (isPlaying() && m_maxScore >= 1 && m_score >= m_maxScore)
        showEndDrama();
}

void EmotionGame::showEndDrama()
{
    // The phase kEndStory must begin before the call of ShowPopup. If the story can't be loaded, onStoryCompleted
    // begins the next phase, kOver, during that call.
    enter(kEndStory);
    StoryScene::setGotoSceneID(m_endStory);
    StoryScene::setStoryListener(this, kAffectionGame);
    CGame::Instance()->ShowPopup(kStoryView);
}

void EmotionGame::onStoryCompleted(STORY_COMPLETE_TYPE, bool)
{
    CGame::Instance()->ClosePopup(kStoryView);
    enter(kOver);
}

void EmotionGame::restoreLives()
{
    // The loop counter is the member itself, so m_lives equals kLives at the end.
    for (m_lives = 0; m_lives < kLives; ++m_lives)
        scene()->setChildVisible(format("life%d", m_lives), true);
}

void EmotionGame::loseLife()
{
    // Lives are numbered from 0, so the count after the loss is the number of the one to hide:
    // going from 3 to 2 hides "life2".
    scene()->setChildVisible(format("life%d", --m_lives), false);
    if (m_lives <= 0)
        enter(kOver);
}

void EmotionGame::sound(const char* name)
{
    AudioManager::Instance()->PlayEffect(name);
}
