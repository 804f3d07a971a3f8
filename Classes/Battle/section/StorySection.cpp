#include "Battle/section/StorySection.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "story/StoryScene.h"

StorySection::StorySection(int storyId)
    : m_storyId(storyId)
{
}

void StorySection::Prepare()
{
    m_finished = m_storyId <= 0;
    if (m_finished)
        return;
    StoryScene::setShowBlackBg(true);
    StoryScene::setCanSkip(false);
    StoryScene::setAutoClean(true);
    StoryScene::setGotoSceneID(m_storyId);
    StoryScene::setStoryListener(this, kWithinBattle);
    CGame::Instance()->ShowPopup(kStoryView);
}

// The section also ends if the story's view isn't open. A story that didn't open, or was closed by other code, never
// reports its end.
bool StorySection::Update()
{
    return m_finished = m_finished || !openView(kStoryView);
}

void StorySection::DoEnd()
{
    if (!std::exchange(m_finished, true)) // true if the player skips the battle during the story
        CGame::Instance()->ClosePopup(kStoryView);
}

void StorySection::onStoryCompleted(STORY_COMPLETE_TYPE, bool)
{
    m_finished = true;
    m_storyId = -1;
    CGame::Instance()->ClosePopup(kStoryView);
}
