#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/ZQView.h"
#include "ModelManager/StoryListener.h"

class AniLabelButton;
class StoryStage;

// Why a story was started. The listener gets this value when the story ends.
enum STORY_COMPLETE_TYPE : int {
    kBeforeBattle = 1,
    kAfterBattle = 2,
    kFirstMapVisit = 3,
    kOpening = 4, // a new account's first story
    kCharacterStory = 5, // after the player has created a character
    kAffectionChat = 6,
    kDate = 7,
    kJealousy = 8,
    kTowerFloor = 9,
    kNextTowerFloor = 10,
    kWithinBattle = 11,
    kAffectionGame = 12,
};

// Plays one of the game's stories over the current view. Set the story's id and a listener, then open the view:
//
//     StoryScene::setGotoSceneID(2);
//     StoryScene::setStoryListener(this, kCharacterStory);
//     CGame::Instance()->ShowPopup(kStoryView);
//
// When the story ends, the listener is notified once, and must close the view. Without a listener, the home screen
// opens. If a story can't be loaded, the listener is notified before `ShowPopup` returns.
//
// Don't start another story before `onStoryCompleted` has returned. A listener that is set during that call is lost.
class StoryScene : public ZQView {
public:
    static StoryScene* create() { return engine::make<StoryScene>(); }
    static StoryScene* Instance() { return s_pInstance; } // the newest story that still exists, or null
    static bool IsRunning() { return s_bIsRunning; } // true from a story's creation until it leaves the stage

    static void setGotoSceneID(int scene) { s_uGotoSceneID = scene; }
    static void setStoryListener(IStoryListener* listener, STORY_COMPLETE_TYPE type);
    // These settings apply to the next story only.
    static void setCanSkip(bool can) { s_bCanSkip = can; } // if true, the first touch shows a skip button
    static void setShowBlackBg(bool show) { s_bBlackBg = show; } // if false, the view behind isn't dimmed
    // If false, the story's last picture stays visible after the end of the story, until the view closes.
    static void setAutoClean(bool clean) { s_bAutoClean = clean; }

    virtual void setCurStepOver(); // continues the story after the server's reply to the player's choice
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
    engine::Node* m_content = nullptr; // all nodes but the skip button; null after clearStoryScene
    StoryStage* m_stage = nullptr; // a child of m_content
    AniLabelButton* m_skipButton = nullptr;
    bool m_ended = false;
};
