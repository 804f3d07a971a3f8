#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/StoryListener.h"

class AniLabelButton;
class StoryStage;

// Why a story was started. Its listener gets this back at the end.
enum STORY_COMPLETE_TYPE : int {
    kBeforeBattle = 1,
    kAfterBattle = 2,
    kFirstMapVisit = 3,
    kOpening = 4, // of a new account
    kCharacterStory = 5, // once its character is made
    kAffectionChat = 6,
    kDate = 7,
    kJealousy = 8,
    kTowerFloor = 9,
    kNextTowerFloor = 10,
    kWithinBattle = 11,
    kAffectionGame = 12,
};

// Plays one of the game's stories over the current view. Set which one, then show it:
//
//     StoryScene::setGotoSceneID(2);
//     StoryScene::setStoryListener(this, kCharacterStory);
//     CGame::Instance()->ShowPopup(kStoryView);
//
// The listener is notified once, at the end, and closes the view; without one the story ends at the home screen. A
// story that can't be loaded has ended before `ShowPopup` returns. To play another story from `onStoryCompleted`, start
// it a tick later: a listener that is set during that call is lost.
class StoryScene : public ZQView {
public:
    static StoryScene* create() { return engine::make<StoryScene>(); }
    static StoryScene* Instance() { return s_pInstance; } // the newest one that lives, or null
    static bool IsRunning() { return s_bIsRunning; } // from its creation until it leaves the stage

    static void setGotoSceneID(int scene) { s_uGotoSceneID = scene; }
    static void setStoryListener(IStoryListener* listener, STORY_COMPLETE_TYPE type);
    // For the next story only
    static void setCanSkip(bool can) { s_bCanSkip = can; } // the skip button shows at the first touch
    static void setShowBlackBg(bool show) { s_bBlackBg = show; } // false: what lies behind isn't dimmed
    static void setAutoClean(bool clean) { s_bAutoClean = clean; } // false: its last picture stays until it's closed

    virtual void setCurStepOver(); // the server has replied to the choice at which the story waits
    void showSkipButton();

    StoryScene();
    ~StoryScene() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    bool loadFromXML(int sceneId);
    void updateStep(float dt);
    void onSceneCompleted();
    void onStoryOver(bool failed);
    void clearStoryScene();
    void stopRunning();

    static inline int s_uGotoSceneID = 0;
    static inline engine::WeakRef<IStoryListener> s_pStoryListener;
    static inline STORY_COMPLETE_TYPE s_eCompleteType {};
    static inline bool s_bCanSkip = false, s_bBlackBg = true, s_bAutoClean = true;
    static inline bool s_bIsRunning = false;
    static inline StoryScene* s_pInstance = nullptr;

    LoadedSheets m_sheets;
    engine::Node* m_content = nullptr; // all but the skip button; null once it's cleaned
    StoryStage* m_stage = nullptr; // a child of m_content
    AniLabelButton* m_skipButton = nullptr;
    bool m_ended = false;
};
