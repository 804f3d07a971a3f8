// What a new player passes on the way into the game and isn't built yet: the stories, the
// campaign's map and the notice board. Each has ended as soon as it has begun. The features take the place of these
// lines.

#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "story/StoryScene.h"

using namespace engine;

namespace {

struct {
    int scene = 0;
    STORY_COMPLETE_TYPE type {};
    WeakRef<IStoryListener> listener;
} story;

class ToldStory : public StoryScene {
public:
    void onEnter() override
    {
        StoryScene::onEnter();
        scheduleOnce(&ToldStory::end, 0);
    }

private:
    void end(float)
    {
        log("Story %d isn't built yet: it's told", story.scene);
        if (auto* listener = story.listener.get())
            listener->onStoryCompleted(story.type, false);
    }
};

class MapLeft : public ZQView {
public:
    void onEnter() override
    {
        ZQView::onEnter();
        scheduleOnce(&MapLeft::goHome, 0);
    }

private:
    void goHome(float)
    {
        log("The campaign's map isn't built yet: home");
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
    }
};

}

StoryScene* StoryScene::create()
{
    return make<ToldStory>();
}
void StoryScene::setGotoSceneID(int scene)
{
    story.scene = scene;
}
StoryScene* StoryScene::Instance()
{
    return as<StoryScene>(openView(kStoryView));
}
bool StoryScene::IsRunning()
{
    return Instance();
}
void StoryScene::setAutoClean(bool) { }
void StoryScene::setCanSkip(bool) { }
void StoryScene::setShowBlackBg(bool) { }
void StoryScene::setCurStepOver() { }
void StoryScene::setStoryListener(IStoryListener* listener, STORY_COMPLETE_TYPE type)
{
    story.listener = listener;
    story.type = type;
}

void addUnbuilt()
{
    ViewRegistry::add(kStoryView, StoryScene::create);
    ViewRegistry::add(kCampaignMapView, [] { return make<MapLeft>(); });
    ViewRegistry::add(kNoticeBoardView, []() -> ZQView* {
        log("The notice board isn't built yet");
        return nullptr;
    });
}
