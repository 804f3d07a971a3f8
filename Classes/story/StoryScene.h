#pragma once

#include "Framework/ZQView.h"
#include "story/StoryListener.h"

// Who has asked for a story, and so hears of its end.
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

// Tells one of the game's stories, over whatever is open. Say which one, then show it:
//
//     StoryScene::setGotoSceneID(2);
//     StoryScene::setStoryListener(this, kCharacterStory);
//     CGame::Instance()->ShowPopup(kStoryView);
class StoryScene : public ZQView {
public:
    static StoryScene* create();
    static StoryScene* Instance(); // the one that lives, or null
    static bool IsRunning(); // from its creation until it leaves the stage

    static void setGotoSceneID(int scene);
    static void setCanSkip(bool can); // the next story
    static void setShowBlackBg(bool show); // false: what lies behind stays visible
    static void setAutoClean(bool clean); // false: its last picture stays until the view is closed
    static void setStoryListener(IStoryListener* listener, STORY_COMPLETE_TYPE type); // who closes the view at its end

    virtual void setCurStepOver(); // the server has answered the choice at which the story waits
};
