/*
 * Runs a story from the opening of its view to the call that tells the listener it has ended.
 * onEnter loads a script into a stage and starts a timer; on each tick updateStep either advances
 * the stage or, when the script is done, moves on to the next script or ends the story. The end
 * can come from the script, the skip button, a failed load or the view's closing, so m_ended
 * guards against ending twice. The settings, the listener and the running flag are static and
 * outlive the scene, so cleanup must check whether a newer scene already uses them.
 */
#include "story/StoryScene.h"

#include "Base/AudioManager.h"
#include "Base/GameSize.h"
#include "Base/TextIds.h"
#include "engine/app/director.h"
#include "engine/ui/button.h"
#include "Extensions/AniLabelButton.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "story/StoryStage.h"

using namespace engine;

void StoryScene::setStoryListener(IStoryListener* listener, STORY_COMPLETE_TYPE type)
{
    s_pStoryListener = listener;
    s_eCompleteType = type;
}

StoryScene::StoryScene()
    : m_sheets { kStorySheet }
{
}

StoryScene::~StoryScene()
{
    stopRunning(); // in case the scene was never on the stage, so that onExit wasn't called
    if (s_pInstance == this)
        s_pInstance = nullptr;
}

bool StoryScene::init()
{
    if (!ZQView::init())
        return false;
    removeChildByTag(kMaskLayerTag);
    auto* game = CGame::Instance();
    // Closing stays disabled until stopRunning enables it again.
    game->setCloseEnable(false);
    s_pInstance = this;
    s_bIsRunning = true;

    addChild(m_content = Node::create());
    auto* anywhere = Button::create();
    anywhere->setPreferredSize(kGameSize);
    anywhere->setPosition(kGameMiddle);
    anywhere->addTarget([this](Object*, int) { showSkipButton(); }, kTouchDown);
    m_content->addChild(anywhere);
    if (s_bBlackBg) {
        auto* dimming = ColorLayer::create(0, 0, 0, 125);
        dimming->setPosition(Point {} - game->getScreenScale()); // in the window's corner, to cover the whole window
        m_content->addChild(dimming);
    }

    // Unless skipping is allowed, m_skipButton stays null, so its users test it first.
    if (s_bCanSkip)
        m_skipButton = AniLabelButton::bindBtnCallBack(
            "publish/story/jq_btn_skip.ccbi", this, kTextSkip, [this] { onStoryOver(false); });
    if (m_skipButton) {
        m_skipButton->setPosition(Director::get().getWinSize().width * 0.1f, kGameSize.height * 0.05f);
        m_skipButton->setTouchPriority(-128);
        m_skipButton->setVisible(false);
        addChild(m_skipButton, 100);
    }
    return true;
}

static void showButtonBar(bool shown)
{
    if (auto* stage = ZQSceneManager::Shared()->CurrScene())
        stage->setVisibleButtonBar(shown);
}

void StoryScene::onEnter()
{
    ZQView::onEnter();
    // The content is gone if this scene has already been cleared, and then there is nothing left
    // to play.
    if (!m_content)
        return;
    showButtonBar(false); // the story's text is shown in its place
    int sceneId = s_uGotoSceneID;
    if (!loadFromXML(sceneId)) {
        ZQTipManager::Instance()->ShowCenterTip(
            format("%sid=%d", StringManager::GetString(kTextStoryNotFound), sceneId), 3);
        return onStoryOver(true);
    }
    ShopManager::Instance()->setStoryId(unsigned(sceneId));
    m_stage->run();
    // Steps are checked ten times a second, so a step can last up to about 0.1 seconds longer than
    // its duration.
    schedule(&StoryScene::updateStep, 0.1f);
}

bool StoryScene::loadFromXML(int sceneId)
{
    // The old stage goes first, so if the new script can't be loaded, m_stage is null and the
    // content has no stage.
    if (m_stage)
        m_stage->removeFromParent();
    m_stage = StoryStage::create(sceneId);
    if (m_stage)
        m_content->addChild(m_stage, 10);
    return m_stage;
}

// The player's choice can end the story in the middle of a step. That step then gets no more updates.
void StoryScene::updateStep(float dt)
{
    // onSceneCompleted may replace m_stage or end the story, so m_ended is tested afterwards.
    // After a change of script, the new stage gets its first update in this same tick.
    if (m_stage->isDone())
        onSceneCompleted();
    if (!m_ended)
        m_stage->updateStep(dt);
}

void StoryScene::onSceneCompleted()
{
    // This is a copy, because loadFromXML removes the stage that holds the original.
    auto next = m_stage->nextScene();
    if (next)
        s_uGotoSceneID = 0;
    // If the next script can't be loaded, the story ends as if it had been completed, with
    // `failed` false.
    if (next && loadFromXML(*next))
        m_stage->run();
    else
        onStoryOver(false);
}

void StoryScene::setCurStepOver()
{
    if (m_stage)
        m_stage->setCurStepOver();
}

void StoryScene::showSkipButton()
{
    if (m_skipButton && !m_ended)
        m_skipButton->setVisible(true);
}

// The end of the story

void StoryScene::onStoryOver(bool failed)
{
    // Only the first call gets through, for example when the player skips a story that has just
    // ended.
    if (std::exchange(m_ended, true))
        return;
    unschedule(&StoryScene::updateStep);
    AudioManager::Instance()->StopAllEffect();
    if (m_skipButton)
        m_skipButton->setVisible(false);
    if (m_stage)
        m_stage->removeSpeaker();
    if (s_bAutoClean)
        clearStoryScene();

    if (!s_pStoryListener)
        return CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
    s_pStoryListener->onStoryCompleted(s_eCompleteType, failed);
    s_pStoryListener = nullptr;
}

void StoryScene::onExit()
{
    ZQView::onExit();
    // If a newer story has taken over, the bar must stay hidden for it.
    if (s_pInstance == this)
        showButtonBar(true);
    m_ended = true;
    unschedule(&StoryScene::updateStep);
    clearStoryScene();
    stopRunning();
}

// Also resets the settings for the next story, unless a newer story is already running with them.
void StoryScene::clearStoryScene()
{
    // Both onStoryOver and onExit come here, and the second call finds nothing to clear.
    if (!m_content)
        return;
    std::exchange(m_content, nullptr)->removeFromParent();
    // The stage was a child of the content, so this pointer must not outlive it.
    m_stage = nullptr;
    if (s_pInstance != this && s_bIsRunning)
        return;
    s_bCanSkip = false;
    s_bBlackBg = s_bAutoClean = true;
}

void StoryScene::stopRunning()
{
    // An older scene must not end the running state of a newer one. The exchange also keeps the
    // destructor from repeating what onExit has done.
    if (s_pInstance == this && std::exchange(s_bIsRunning, false))
        CGame::Instance()->setCloseEnable(true);
}

void addStories()
{
    ViewRegistry::add(kStoryView, StoryScene::create);
}
